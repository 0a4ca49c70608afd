namespace Kelvo.Sim;

/// <summary>An enemy that has taken enough of the carrier's spell damage in quick succession explodes among its friends.</summary>
[PassiveItem("item_conjurers_catalyst")]
public sealed class ConjurersCatalystPassive : ItemPassive
{
    private readonly Dictionary<Unit, Heat> heats = [];

    public override float ThinkInterval => 1;

    public override void OnCreated() => ListenDamaged(OnAnyDamaged);

    public override void OnThink()
    {
        foreach (var (victim, heat) in heats)
        {
            if (!victim.IsAlive || SimTime.Now >= MathF.Max(heat.ResetAt, heat.ReadyAt))
                heats.Remove(victim);
        }
    }

    private void OnAnyDamaged(Unit victim, DamageInfo damage, float amount)
    {
        if (damage.Attacker != Parent || damage.IsAttack || amount <= 0 || victim is IllusionUnit || !Parent.IsEnemy(victim))
            return;
        if (damage.Ability == Ability || damage.Ability?.Logic is HandOfMidasLogic)
            return;

        var heat = heats.GetValueOrDefault(victim);
        float sum = amount + (SimTime.Now < heat.ResetAt ? heat.Sum : 0);
        float resetAt = SimTime.Now + V("duration");
        if (sum < V("damage_threshold") || SimTime.Now < heat.ReadyAt)
        {
            heats[victim] = new Heat(sum, resetAt, heat.ReadyAt);
            return;
        }

        heats[victim] = new Heat(0, resetAt, SimTime.Now + V("cooldown"));
        Overheat(victim);
    }

    private void Overheat(Unit victim)
    {
        using var burnt = Area.Find(victim, victim.Position, V("damage_aoe"), TargetTeam.Friendly);
        foreach (var unit in burnt)
            Damage(unit, V(unit.LooksLikeHero ? "damage" : "damage_creep"), DamageType.Magical);
        Fx.On("particles/items7_fx/misrule_focus.qpcf", victim, Attachments.HitLocation);
        Fx.At("particles/items7_fx/misrule_focusbase_attack_ground_burnhit_minor.qpcf", victim.Position);
        victim.PlaySound("Hero_Lina.Overheat.Explosion");
    }

    /// <summary>The damage counted on one enemy, when it is forgotten, and when that enemy may explode again.</summary>
    private readonly record struct Heat(float Sum, float ResetAt, float ReadyAt);
}
