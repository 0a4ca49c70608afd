namespace Kelvo.Sim;

// The one gate through which every spell goes: pressing the orbs, invoking, casting.
internal sealed partial class InvokerScript
{
    private const int OrbCount = 3;

    private InvokerInvoke? Hub => field ??= InvokerInvoke.Of(Me);

    /// <summary>Where an enemy will be if it walks straight on.</summary>
    private static Vector3 Lead(Unit enemy, float seconds) =>
        enemy.Orders.IsMoving && !enemy.IsStunned && !enemy.IsRooted ? enemy.Ahead(enemy.MoveSpeed * seconds) : enemy.Position;

    private AbilitySlot? Spell(string name) => Hub?.SpellSlot(name);

    private float ValueOf(string spell, string key) => Spell(spell)?.Value(key) ?? 0;

    private float RangeOf(string spell) => ValueOf(spell, "AbilityCastRange");

    /// <summary>Seconds from the order until a delayed spell lands.</summary>
    private float Delay(string spell, string key) => ValueOf(spell, key) + (Spell(spell)?.Def.CastPoint(1) ?? 0);

    private int EnemiesNear(Vector3 point, float radius, TargetType kinds = Area.Creatures) => Brain.CountEnemies(point, radius, kinds);

    private bool Knows(string name)
    {
        foreach (char letter in InvokerInvoke.Recipe(name)!)
        {
            if (Hub?.OrbSlot(letter) is not { Level: > 0 })
                return false;
        }

        return true;
    }

    private bool CanUse(string name) =>
        Spell(name) is { CooldownLeft: <= 0 } spell && Me.Mana >= spell.ManaCost && !Me.IsStunned && !Me.IsSilenced
        && (Hub!.IsInvoked(spell) || (Knows(name) && Hub.Slot.IsReady));

    private bool Use(string name, Unit? target = null, Vector3? point = null, Vector3 direction = default) =>
        Prepare(name) is { } spell && Cast(new BotOrder(spell, target, point) { Direction = direction });

    /// <summary>The spell, invoked if need be; null when it cannot be cast now.</summary>
    private AbilitySlot? Prepare(string name) => CanUse(name) && Invoke(name) && Spell(name) is { IsReady: true } spell ? spell : null;

    private bool Invoke(string name)
    {
        if (Hub is not { } hub || Spell(name) is not { } spell)
            return false;

        if (!hub.IsInvoked(spell) && Knows(name) && hub.Slot.IsReady && SetOrbs(hub, InvokerInvoke.Recipe(name)))
            Cast(new BotOrder(hub.Slot));

        return hub.IsInvoked(spell);
    }

    /// <summary>Makes the queue hold these orbs with as few presses as possible.</summary>
    private bool SetOrbs(InvokerInvoke hub, ReadOnlySpan<char> wanted)
    {
        Span<char> missing = stackalloc char[OrbCount];
        for (int presses = OrbCount - hub.Orbs.Count; presses <= OrbCount; presses++)
        {
            wanted.CopyTo(missing);
            if (StrikeOutSurvivors(hub.Orbs, OrbCount - presses, missing))
                return Press(hub, missing);
        }

        return false;
    }

    /// <summary>Blanks the letters that the newest orbs supply; false when one of those orbs is not wanted.</summary>
    private static bool StrikeOutSurvivors(IReadOnlyList<char> orbs, int survivors, Span<char> letters)
    {
        for (int i = orbs.Count - survivors; i < orbs.Count; i++)
        {
            int at = letters.IndexOf(orbs[i]);
            if (at < 0)
                return false;

            letters[at] = ' ';
        }

        return true;
    }

    private bool Press(InvokerInvoke hub, ReadOnlySpan<char> letters)
    {
        foreach (char letter in letters)
        {
            if (letter != ' ' && !(hub.OrbSlot(letter) is { } orb && Cast(new BotOrder(orb))))
                return false;
        }

        return true;
    }
}
