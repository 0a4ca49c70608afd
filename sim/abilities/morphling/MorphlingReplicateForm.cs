namespace Kelvo.Sim;

/// <summary>The borrowed form: the target's body and copies of its abilities, in place of the hero's own.</summary>
public sealed class MorphlingReplicateForm(HeroUnit morphling, HeroUnit target, Dictionary<string, AbilitySlot> earlierCopies) : KitFixture
{
    private const string ChangeFx = "particles/units/heroes/hero_morphling/morphling_replicate_finish.qpcf";

    // Places on the panel: the ultimate's is never given to a copy, and hidden copies go behind it.
    private const int UltimateOrder = 5;
    private const int FirstHiddenOrder = 6;

    private static readonly string[] OwnKit =
    [
        "morphling_waveform", "morphling_adaptive_strike_agi", MorphlingAttributeShift.ToAgility, MorphlingAttributeShift.ToStrength,
        ReplicateRules.Placeholder,
    ];

    private readonly List<(int Index, AbilitySlot Slot)> putAway = [];
    private readonly List<AbilitySlot> added = [];
    private readonly float strengthBefore = morphling.BaseStrShift;

    public override bool DisallowUpgrading => true;
    public override int ModelPriority => 100;
    public override string? ModelChange => Body?.Name;
    public override float BaselineModelScale => Body?.ModelScale ?? 0;
    public override float AttackRangeBase => Body?.AttackRange ?? 0;
    public override float MoveSpeedBase => Body?.MoveSpeed ?? 0;
    public override HeroAttribute? PrimaryAttribute => Body?.PrimaryAttribute;
    public override string? ProjectileName => Body?.ProjectileModel is { Length: > 0 } projectile ? projectile : null;

    // Who got the form from a lotus may never have shot before.
    public override float ProjectileSpeedBonus => morphling.Def.ProjectileSpeed > 0 ? 0 : Body?.ProjectileSpeed ?? 0;

    public override int AttackCapability => Body switch
    {
        null => 0,
        { IsMelee: true } or { ProjectileSpeed: <= 0 } => 1,
        _ => 2,
    };

    private HeroDef? Body => Exists(target) ? target.Def : null;

    public override void OnCreated()
    {
        PutOwnKitAway();
        HashSet<int> used = [.. morphling.Abilities.Where(slot => slot.Visible || slot.Def.IsUltimate).Select(slot => slot.Order)];
        foreach (var original in ReplicateRules.SlotsToCopy(target, morphling))
        {
            if (morphling.Ability(original.Def.Name) is null)
                Copy(original, used);
        }
        if (InvokerInvoke.Of(target) is { } hub)
            InvokerInvoke.Of(morphling)?.Adopt(hub);
        ShowChange("Hero_Morphling.Replicate");
    }

    public override void OnDestroy()
    {
        try
        {
            foreach (var copy in added)
            {
                earlierCopies[copy.Def.Name] = copy;
                morphling.RemoveAbility(copy);
            }
        }
        finally
        {
            GiveOwnKitBack();
            MorphlingAttributeShift.Pour(morphling, strengthBefore - morphling.BaseStrShift);
        }
        ShowChange(morphling.IsAlive ? "Hero_Morphling.ReplicateEnd" : null);
    }

    private void PutOwnKitAway()
    {
        putAway.AddRange(morphling.Abilities.Index().Where(entry => OwnKit.Contains(entry.Item.Def.Name)));
        foreach (var (_, slot) in putAway)
            morphling.RemoveAbility(slot);
    }

    /// <summary>Each goes back to its old place in the list too, by which commands name it.</summary>
    private void GiveOwnKitBack()
    {
        foreach (var (index, own) in putAway)
        {
            if (morphling.Ability(own.Def.Name) is not null)
                continue;
            var slot = morphling.AddAbility(own.Def, own.Level, own.Order);
            morphling.Abilities.Remove(slot);
            morphling.Abilities.Insert(Math.Min(index, morphling.Abilities.Count), slot);
            slot.ShownOverride = own.ShownOverride;
            slot.Resume(own);
        }
    }

    private void Copy(AbilitySlot original, HashSet<int> used)
    {
        var copy = morphling.AddAbility(original.Def, original.Level, original.Order);
        added.Add(copy);
        if (original.Def.IsUltimate)
            copy.ShownOverride = false;
        else if (original.Logic is InvokerSpell)
            copy.ShownOverride = original.Visible;

        if (!used.Add(copy.Order))
        {
            copy.Order = copy.Visible ? 0 : FirstHiddenOrder;
            while (copy.Order == UltimateOrder || !used.Add(copy.Order))
                copy.Order++;
        }
        if (earlierCopies.TryGetValue(copy.Def.Name, out var earlier))
            copy.Resume(earlier);
    }

    private void ShowChange(string? sound)
    {
        Fx.At(ChangeFx, morphling.Position).Point(0, morphling.Position).Point(1, morphling.Position);
        morphling.PlaySound(sound);
    }
}
