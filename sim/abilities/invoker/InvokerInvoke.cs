using System.Runtime.InteropServices;

namespace Kelvo.Sim;

/// <summary>Keeps the queue of three orbs, and turns it into the spell of that recipe. Only invoked spells can be cast.</summary>
[Ability("invoker_invoke")]
public sealed partial class InvokerInvoke : KitAbility
{
    /// <summary>How the names of the slots begin in which no spell is invoked.</summary>
    public const string PlaceholderPrefix = "invoker_empty";

    private const string InvokeFx = "particles/units/heroes/hero_invoker/invoker_invoke.qpcf";
    private const string DeathFx = "particles/units/heroes/hero_invoker/invoker_death.qpcf";

    private readonly List<char> orbs = [];
    private readonly List<InvokerOrbInstance> instances = [];

    /// <summary>Newest first.</summary>
    private readonly List<AbilitySlot> invoked = [];

    /// <summary>The places on the panel that invoked spells take.</summary>
    private readonly List<AbilitySlot> empties = [];

    private readonly List<(AbilitySlot Slot, int HomeOrder)> spells = [];
    private Vector3 lastColor = new(234, 171, 100);

    /// <summary>The queued orbs, oldest first.</summary>
    public IReadOnlyList<char> Orbs => orbs;

    public AbilitySlot? First => invoked.Count > 0 ? invoked[0] : null;

    /// <summary>The spell that the queued orbs would invoke.</summary>
    public AbilitySlot? Pending => SpellSlot(SpellFor(CollectionsMarshal.AsSpan(orbs)));

    public int Capacity => Math.Clamp(Whole("max_invoked_spells"), 1, empties.Count > 0 ? empties.Count : int.MaxValue);

    public override bool PaysCost => Pending is { } spell && !IsInvoked(spell);

    public static InvokerInvoke? Of(Unit? unit) => (unit as HeroUnit)?.Logic<InvokerInvoke>();

    public static InvokerOrb? OrbOf(HeroUnit hero, char letter)
    {
        foreach (var slot in hero.Abilities)
        {
            if (slot.Logic is InvokerOrb orb && orb.Element == char.ToUpperInvariant(letter))
                return orb;
        }
        return null;
    }

    public bool IsInvoked(AbilitySlot? slot) => slot is not null && invoked.Contains(slot);

    public AbilitySlot? OrbSlot(char letter) => OrbOf(Owner, letter)?.Slot;

    public int OrbLevel(char letter) => OrbSlot(letter)?.EffectiveLevel ?? 0;

    public AbilitySlot? SpellSlot(string? name) => Recipe(name) is null ? null : Owner.Ability(name!);

    public override float CooldownOnCast(float standard)
    {
        float reduction = V("cooldown_reduction_per_orb") * (OrbLevel('Q') + OrbLevel('W') + OrbLevel('E'));
        return MathF.Max(0, Def.Cooldown(Slot.ValueLevel, Owner) - reduction) * Owner.CooldownMult;
    }

    /// <summary>Queues an orb; the oldest of three makes room.</summary>
    public void AddOrb(char letter)
    {
        if (OrbOf(Owner, letter) is not { } orb || orb.Apply(Owner, new InvokerOrbInstance(orb), -1) is not { } instance)
            return;
        if (orbs.Count == MaxOrbs)
        {
            instances[0].Destroy();
            instances.RemoveAt(0);
            orbs.RemoveAt(0);
        }
        instances.Add(instance);
        orbs.Add(orb.Element);
        Owner.OrbState = WithOrb(Owner.OrbState, orb.Element);
    }

    /// <summary>For a copy, once all other copies exist: takes over what the original has invoked, and leaves the panel as it is.</summary>
    public void Adopt(InvokerInvoke original)
    {
        FindSlots();
        foreach (var spell in original.invoked)
        {
            if (Owner.Ability(spell.Def.Name) is { } copy)
                invoked.Add(copy);
        }
    }

    public override void OnSpellStart()
    {
        bool put = Put(Pending);
        var query = Talker.Query().Set("abilityname", Def.Name).Set("invokesuccess", put);
        Talker.Speak(Owner, SpeechConcept.CastExecute, query, SpeechTo.Single);
        if (put)
            ShowInvocation();
    }

    public override void OnOwnerDied(DamageInfo killingBlow) => Fx.On(DeathFx, Owner).Value(1, lastColor);

    public override void OnRemoved() => Owner.OrbState = 0;

    protected override void Subscribe()
    {
        FindSlots();
        Layout();
        if (!Owner.Def.Abilities.Contains(Def.Name))
            return;
        Owner.LeveledUp += GrantBonusPoints;
        AtRemoval(() => Owner.LeveledUp -= GrantBonusPoints);
    }

    private static Vector3 ColorOf(char orb) => orb switch
    {
        'Q' => new Vector3(16, 53, 85),
        'W' => new Vector3(66, 31, 68),
        _ => new Vector3(82, 61, 14),
    };

    private void FindSlots()
    {
        spells.Clear();
        empties.Clear();
        foreach (var slot in Owner.Abilities)
        {
            if (slot.Logic is InvokerSpell)
            {
                spells.Add((slot, slot.Order));
                slot.RaiseTo(1);
            }
            else if (slot.Def.Name.StartsWith(PlaceholderPrefix, StringComparison.Ordinal))
            {
                empties.Add(slot);
            }
        }
    }

    /// <summary>Makes the spell the newest invoked one. False when that changes nothing.</summary>
    private bool Put(AbilitySlot? spell)
    {
        if (spell is null || spell == First)
            return false;
        invoked.Remove(spell);
        invoked.Insert(0, spell);
        while (invoked.Count > Capacity)
            invoked.RemoveAt(invoked.Count - 1);
        Layout();
        return true;
    }

    private void Layout()
    {
        foreach (var (spell, homeOrder) in spells)
        {
            spell.ShownOverride = IsInvoked(spell);
            spell.Order = homeOrder;
        }
        for (int i = 0; i < empties.Count; i++)
        {
            bool taken = i < invoked.Count;
            empties[i].ShownOverride = taken ? false : null;
            if (taken)
                invoked[i].Order = empties[i].Order;
        }
    }

    private void ShowInvocation()
    {
        lastColor = Vector3.Zero;
        foreach (char orb in orbs)
            lastColor += ColorOf(orb);
        Fx.On(InvokeFx, Owner).Value(2, lastColor);
        Owner.PlaySound("Hero_Invoker.Invoke");
    }

    private void GrantBonusPoints(int level)
    {
        ReadOnlySpan<int> bonusLevels = [Whole("first_ability_level"), Whole("second_ability_level"), Whole("third_ability_level")];
        Owner.GrantSkillPoints(bonusLevels.Count(level));
    }
}
