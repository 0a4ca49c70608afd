namespace Kelvo.Sim;

/// <summary>Hands the damage that the second boss takes to its barrier, and shows the barrier while much of it is left.</summary>
public sealed class TormentorBarrier(TormentorUnit owner) : Modifier
{
    private const float ShownFromShare = 0.1f;

    private int radiantEffect;
    private int direEffect;

    public override bool IsHidden => true;
    public override float ThinkInterval => KelvoVision.Interval;

    public override float Absorb(DamageInfo d, float amount) => owner.OnIncoming(d, amount);

    public override void OnThink()
    {
        ShowTo(Team.Radiant, ref radiantEffect);
        ShowTo(Team.Dire, ref direEffect);
    }

    public override void OnDestroy()
    {
        Fx.Release(ref radiantEffect);
        Fx.Release(ref direEffect);
    }

    // The boss rises in the fog, and a side is told only of effects that it sees start.
    private void ShowTo(Team side, ref int effect)
    {
        if (owner.Barrier < ShownFromShare * owner.MaxBarrier || !KelvoVision.Visible(owner, side))
            Fx.Release(ref effect);
        else if (effect == 0)
            effect = Fx.On(TormentorUnit.ShieldFx, owner, onlyTeam: side);
    }
}
