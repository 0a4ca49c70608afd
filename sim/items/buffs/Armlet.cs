namespace Kelvo.Sim;

/// <summary>A toggle that trades health over time for strength, damage and armour.</summary>
[ItemBehaviour("item_armlet")]
public sealed class ArmletLogic : ItemLogic
{
    private SoundThrottle onSound;
    private SoundThrottle offSound;
    private ArmletUnholyStrength? strength;

    public override float CooldownOnCast(float standard) => Item.Hastened(V("toggle_cooldown"));

    public override void OnToggle(bool on)
    {
        if (on)
        {
            onSound.Play("KELVO_Item.Armlet.Activate", Owner);
            strength = Apply<ArmletUnholyStrength>(Owner, -1);
        }
        else
        {
            offSound.Play("KELVO_Item.Armlet.DeActivate", Owner);
            strength?.Destroy();
        }
    }

    public override void OnUnequip() => Item.SwitchOff();
}

/// <summary>The strength comes in steps and brings its health with it; all of that health is taken back at the end.</summary>
public sealed class ArmletUnholyStrength : UndispellableModifier
{
    private const int Steps = 6;

    private int step;
    private float drainOwed;

    public override string EffectName => "particles/items_fx/armlet.qpcf";
    public override bool PermanentAttribute => true;
    public override bool AllowMultiple => true;
    public override float ThinkInterval => 0.1f;
    public override float Str => V("unholy_bonus_strength") * step / Steps;
    public override float Armor => step == Steps ? V("unholy_bonus_armor") : 0;
    public override float AttackSpeed => V("unholy_bonus_attack_speed");
    public override float BonusDamage => V("unholy_bonus_damage");
    public override float SlowResistancePct => V("unholy_bonus_slow_resistance");

    public override void OnThink()
    {
        if (step < Steps)
        {
            step++;
            ShiftHealth(Parent.HealthRestoration > 0 ? V("unholy_bonus_strength") / Steps : 0);
        }

        if (!Parent.Invulnerable)
        {
            drainOwed += V("unholy_health_drain_per_second") * ThinkInterval;
            Parent.SetHealthNonLethal(Parent.Health - (int)drainOwed);
            drainOwed %= 1;
        }
    }

    public override void OnDestroy() => ShiftHealth(-Str);

    /// <summary>Changes health by the amount, not the fraction, that the strength is worth.</summary>
    private void ShiftHealth(float strength)
    {
        Parent.SetHealthNonLethal(Parent.Health + MathF.Floor(strength * KelvoRules.HpPerStr));
        Parent.SyncFractionBase();
    }
}
