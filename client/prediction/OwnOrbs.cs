namespace Kelvo.Client;

/// <summary>Shows the orb hero's presses, and the spell buttons that an invoke brings, before the server has answered.</summary>
public static class OwnOrbs
{
    private const float Timeout = 1.2f;
    private const int OrbsOfSpell = 3;

    /// <summary>Set when a press was never confirmed: the orbs should fall back without their animation.</summary>
    public static bool Quiet;

    /// <summary>By the ability's index; empty while no layout is predicted.</summary>
    private static readonly Dictionary<int, (bool Visible, int Order)> layout = [];

    private static int? orbs;
    private static float orbsAt;
    private static float layoutAt;

    public static void Reset()
    {
        orbs = null;
        layout.Clear();
        Quiet = false;
    }

    public static void OnCommand(in GameCommand command)
    {
        if (command.Type != CommandType.Cast || ClientWorld.Me is not { Alive: true, Activity: not Activities.Disabled } me)
            return;
        if (me.Has(EntityFlags.Hexed) || CastPlanner.AbilityOf(command, me) is not { } ability || !CastPlanner.IsReady(ability))
            return;

        switch (ability.Def?.Name)
        {
            case "invoker_quas":
                Press(me, 'Q');
                break;
            case "invoker_wex":
                Press(me, 'W');
                break;
            case "invoker_exort":
                Press(me, 'E');
                break;
            case "invoker_invoke":
                Invoke(ability, Shown(me.Orbs));
                break;
        }
    }

    /// <summary>The orb state to show in place of the server's.</summary>
    public static int Shown(int server)
    {
        if (orbs is not { } predicted)
            return server;

        bool confirmed = InvokerInvoke.OrbPresses(server) == InvokerInvoke.OrbPresses(predicted);
        if (!confirmed && Time.Now - orbsAt <= Timeout)
            return predicted;

        orbs = null;
        Quiet |= !confirmed;
        return server;
    }

    /// <summary>Drops a predicted layout that the server confirms, or has contradicted for too long.</summary>
    public static void CheckLayout(List<AbilityState> server)
    {
        bool agrees = true;
        foreach (var (index, (visible, order)) in layout)
            agrees &= index < server.Count && server[index].Visible == visible && (!visible || server[index].Order == order);
        if (agrees || Time.Now - layoutAt > Timeout)
            layout.Clear();
    }

    /// <summary>The server's record of an ability, with the button where the prediction has it.</summary>
    public static AbilityState Layout(int index, in AbilityState server) =>
        layout.TryGetValue(index, out var place) ? server with { Visible = place.Visible, Order = place.Order } : server;

    private static void Press(ClientEntity me, char letter)
    {
        orbs = InvokerInvoke.WithOrb(Shown(me.Orbs), letter);
        orbsAt = Time.Now;
    }

    private static void Invoke(AbilityMirror invoke, int state)
    {
        if (InvokerInvoke.OrbCount(state) < OrbsOfSpell)
            return;

        var hero = invoke.Owner;
        string? name = InvokerInvoke.SpellFor(string.Concat(Enumerable.Range(0, OrbsOfSpell).Select(i => InvokerInvoke.OrbAt(state, i))));
        var spells = hero.Abilities.FindAll(ability => InvokerInvoke.Recipe(ability.Def?.Name) is not null);
        var slots = hero.Abilities.FindAll(
            ability => ability.Def?.Name.StartsWith(InvokerInvoke.PlaceholderPrefix, StringComparison.Ordinal) == true);
        slots.Sort((a, b) => string.CompareOrdinal(a.Def!.Name, b.Def!.Name));
        var invoked = slots.SelectMany(slot => spells.Where(spell => spell.Visible && spell.Order == slot.Order).Take(1));
        if (slots.Count == 0 || spells.Find(spell => spell.Def!.Name == name) is not { } wanted || invoked.FirstOrDefault() == wanted)
            return;

        int room = Math.Clamp(Maths.RoundEven(invoke.Def!.Value("max_invoked_spells", invoke.Level, hero)), 1, slots.Count);
        ShowInvoked(hero, [.. invoked.Prepend(wanted).Distinct().Take(room)], spells, slots);
    }

    private static void ShowInvoked(HeroMirror hero, List<AbilityMirror> invoked, List<AbilityMirror> spells, List<AbilityMirror> slots)
    {
        layout.Clear();
        layoutAt = Time.Now;
        foreach (var spell in spells)
            layout[spell.Index] = invoked.IndexOf(spell) is >= 0 and var place ? (true, slots[place].Order) : (false, spell.Order);
        for (int i = 0; i < slots.Count; i++)
            layout[slots[i].Index] = (i >= invoked.Count, slots[i].Order);
        foreach (var (index, place) in layout)
        {
            hero.Abilities[index].Visible = place.Visible;
            hero.Abilities[index].Order = place.Order;
        }

        hero.LayoutPredicted();
    }
}
