namespace Kelvo.Sim;

/// <summary>Burns the enemies around its owner; the toggle puts the fire out.</summary>
[ItemBehaviour("item_radiance")]
public sealed class RadianceLogic : ItemLogic
{
    public override bool ResetToggleOnRespawn => false;

    public override Modifier CreateIntrinsic() => new RadianceAura();
}

/// <summary>The fire around the owner, which bots keep away from.</summary>
public sealed class RadianceAura : AuraModifier, IBotDangerArea
{
    private const float DangerMargin = 100;

    public override bool AllowMultiple => true;
    public override bool PersistsThroughDeath => true;
    public override bool AuraActive => base.AuraActive && Ability is { Toggled: false };
    public override Modifier DuplicateForIllusion => new RadianceAura();

    public Unit DangerSource => Parent;
    public int DangerZones => AuraActive ? 1 : 0;
    public bool DangerBlockedByMagicImmune => true;

    public Vector3 DangerCenter(int zone) => Parent.Position;

    public float DangerRadius(int zone) => Aura.Radius + DangerMargin;

    public float DangerScore(HeroUnit hero) => BotDanger.HpF(hero, 100, 700, 0.5f);

    /// <summary>It never goes out, so a bot that wants a fight bears it: or its owner would put everybody to flight.</summary>
    public bool DangerAppliesTo(HeroUnit hero) => hero != Parent && !(hero.Brain?.DesireOf(BotMode.Attack) > 0);

    public override void OnCreated()
    {
        Aura.Radius = V("aura_radius");
        Aura.TeamFilter = TargetTeam.Enemy;
        Aura.TypeFilter = TargetType.Hero | TargetType.Creep;
        Aura.CreateBuff = static () => new RadianceBurn();
    }

    public override void OnThink()
    {
        ShowFire();
        Aura.Radius = V("aura_radius");
        base.OnThink();
    }

    /// <summary>A dead parent does not think, so its fire is put out here.</summary>
    public override void OnUnitDied(Unit victim, DamageInfo killingBlow) => ShowFire();

    private void ShowFire()
    {
        if (!AuraActive)
            Fx.Release(ref Effect);
        else if (Effect == 0)
            Effect = Fx.On("particles/items2_fx/radiance_owner.qpcf", Parent, Attachments.HitLocation);
    }
}

/// <summary>Damage every second, and a chance to miss.</summary>
public sealed class RadianceBurn : ItemDebuff
{
    private int loop;

    public override float ThinkInterval => 1;
    public override float MissPct => V("blind_pct");

    public override void OnCreated() => loop = Parent.PlaySound("KELVO_Item.Radiance.Target.Loop");

    public override void OnDestroy() => SimFx.StopSound(loop);

    public override void OnThink()
    {
        if (Caster is { IsAlive: true } && Parent.IsEnemy(Caster))
        {
            Damage(Parent, V(Caster is IllusionUnit ? "aura_damage_illusions" : "aura_damage"), DamageType.Magical);
        }
        else
        {
            Destroy();
        }
    }
}
