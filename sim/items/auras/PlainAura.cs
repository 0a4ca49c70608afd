namespace Kelvo.Sim;

/// <summary>An item aura that hands out one class of buff within the radius that a value gives. Illusions carry it too.</summary>
public abstract class PlainAura<TBuff>(string radiusKey = "aura_radius") : ItemAuraSource
    where TBuff : Modifier, new()
{
    public override Modifier DuplicateForIllusion => (Modifier)Activator.CreateInstance(GetType())!;

    public override void OnCreated() => Aura.CreateBuff = static () => new TBuff();

    public override void OnThink()
    {
        Aura.Radius = V(radiusKey);
        base.OnThink();
    }
}

/// <summary>An item aura that burdens the enemies who are not immune to magic.</summary>
public abstract class HostileAura<TBuff> : PlainAura<TBuff>
    where TBuff : Modifier, new()
{
    public override void OnCreated()
    {
        base.OnCreated();
        Aura.TeamFilter = TargetTeam.Enemy;
        Aura.Reject = MagicImmuneEnemyReject;
    }
}
