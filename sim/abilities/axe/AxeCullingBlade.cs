namespace Kelvo.Sim;

/// <summary>Executes a weakened enemy and rallies the allies. Executing a hero renews the ability and adds armour.</summary>
[Ability("axe_culling_blade")]
public sealed class AxeCullingBlade : UnitTargetAbility
{
    private const string KillFx = "particles/units/heroes/hero_axe/axe_culling_blade_kill.qpcf";
    private const string FailFx = "particles/units/heroes/hero_axe/axe_culling_blade.qpcf";
    private const string BoostFx = "particles/units/heroes/hero_axe/axe_culling_blade_boost.qpcf";
    private const string TriumphFx = "particles/units/heroes/hero_axe/axe_cullingblade_sprint_axe.qpcf";

    public override int Counter => Own<CullingBladeStacks>()?.Stacks ?? -1;

    public override float LeastPickRange => 600;

    protected override void Subscribe() => ListenDied(OnAnyDied);

    protected override void CastOn(Unit target)
    {
        var (victim, source) = Reflect(target);
        int damage = (int)V("damage");
        bool doomed = (int)victim.Health < damage;
        if (!doomed)
            Damage(victim, damage, DamageType.Pure, source);
        if (doomed || !victim.IsAlive)
        {
            Execute(victim, source);
            return;
        }
        victim.PlaySound("Hero_Axe.Culling_Blade_Fail");
        Fx.On(FailFx, victim);
    }

    private void Execute(Unit victim, Unit source)
    {
        Rally(source);
        victim.TakeDamage(DamageInfo.Fatal(source, Slot));
        Fx.From(TriumphFx, source, null)
            .Bind(1, source, Attachments.HitLocation).Bind(2, source, "attach_eye_l").Bind(3, source, "attach_eye_r");
        Fx.At(KillFx, victim.Position).Bind(0, source).Bind(3, source).Bind(4, victim);
        victim.PlaySound("Hero_Axe.Culling_Blade_Success");
    }

    /// <summary>Death may come later than the blow: a king makes a last stand first.</summary>
    private void OnAnyDied(Unit victim, DamageInfo blow)
    {
        if (victim is not HeroUnit || blow.Ability != Slot || blow.Attacker != Owner)
            return;
        Slot.EndCooldown();
        Keep<CullingBladeStacks>()?.Stacks += 1;
        Owner.PlaySound("Hero_Axe.Armor");
    }

    private void Rally(Unit source)
    {
        float radius = V("speed_aoe");
        using var allies = Area.Allies(source, source.Position, radius);
        foreach (var ally in allies)
        {
            if (!Kit.IsCreature(ally))
                continue;
            Apply<CullingBladeBoost>(ally, V("speed_duration"), source);
            Fx.From(BoostFx, ally).Bind(1, ally).Size(2, radius);
        }
    }
}

/// <summary>Speed and armour after an execution.</summary>
public sealed class CullingBladeBoost : Modifier
{
    public override float Armor => V("armor_bonus");
    public override float MoveSpeedPct => V("speed_bonus");

    public override string EffectName => Parent.LooksLikeHero
        ? "particles/units/heroes/hero_axe/axe_cullingblade_sprint.qpcf"
        : "particles/units/heroes/hero_axe/axe_cullingblade_sprint_creep.qpcf";
}

/// <summary>Armour for every hero executed.</summary>
public sealed class CullingBladeStacks : KitCounter
{
    public override float Armor => V("armor_per_stack") * Stacks;
}
