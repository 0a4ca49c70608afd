namespace Kelvo.Sim;

/// <summary>The borrowed form: the target's body and copies of its abilities, in place of the hero's own.</summary>
public sealed class MorphlingReplicateForm(HeroUnit morphling, HeroUnit target, Dictionary<string, float> cooldowns) : KitFixture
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

    private readonly List<Saved> putAway = [];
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
                cooldowns[copy.Def.Name] = copy.CooldownEndsAt;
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

    private static void ResumeCooldown(AbilitySlot slot, float end)
    {
        if (end > SimTime.Now)
            slot.CooldownEndsAt = end;
    }

    private void PutOwnKitAway()
    {
        var slots = morphling.Abilities.Index().Where(entry => OwnKit.Contains(entry.Item.Def.Name)).ToList();
        foreach (var (index, slot) in slots)
        {
            putAway.Add(new Saved(slot.Def, index, slot.Level, slot.Order, slot.ShownOverride, slot.CooldownEndsAt));
            morphling.RemoveAbility(slot);
        }
    }

    /// <summary>Each goes back to its old place in the list too, by which commands name it.</summary>
    private void GiveOwnKitBack()
    {
        foreach (var saved in putAway)
        {
            if (morphling.Ability(saved.Def.Name) is not null)
                continue;
            var slot = morphling.AddAbility(saved.Def, saved.Level, saved.Order);
            morphling.Abilities.Remove(slot);
            morphling.Abilities.Insert(Math.Min(saved.Index, morphling.Abilities.Count), slot);
            slot.ShownOverride = saved.Shown;
            ResumeCooldown(slot, saved.CooldownEnd);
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
        ResumeCooldown(copy, cooldowns.GetValueOrDefault(copy.Def.Name));
    }

    private void ShowChange(string? sound)
    {
        Fx.At(ChangeFx, morphling.Position).Point(0, morphling.Position).Point(1, morphling.Position);
        morphling.PlaySound(sound);
    }

    private readonly record struct Saved(AbilityDef Def, int Index, int Level, int Order, bool? Shown, float CooldownEnd);
}
