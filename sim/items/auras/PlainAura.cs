namespace Kelvo.Sim;

/// <summary>An item aura that hands out one class of buff within the radius that a value gives. Illusions carry it too.</summary>
public abstract class PlainAura<TSelf, TBuff>(string radiusKey = "aura_radius") : ItemAuraSource
    where TSelf : PlainAura<TSelf, TBuff>, new()
    where TBuff : Modifier, new()
{
    public override Modifier DuplicateForIllusion => new TSelf();

    public override void OnCreated() => Aura.CreateBuff = static () => new TBuff();

    public override void OnThink()
    {
        Aura.Radius = V(radiusKey);
        base.OnThink();
    }
}

/// <summary>An item aura that burdens the enemies who are not immune to magic.</summary>
public abstract class HostileAura<TSelf, TBuff> : PlainAura<TSelf, TBuff>
    where TSelf : HostileAura<TSelf, TBuff>, new()
    where TBuff : Modifier, new()
{
    public override void OnCreated()
    {
        base.OnCreated();
        Aura.TeamFilter = TargetTeam.Enemy;
        Aura.Reject = MagicImmuneEnemyReject;
    }
}
