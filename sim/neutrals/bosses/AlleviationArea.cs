namespace Kelvo.Sim;

/// <summary>The ground where the second boss fell heals the creatures of every side for a while.</summary>
public sealed class AlleviationArea(float radius, float pctPerSecond, float until, int effect) : SimComponent
{
    public const string AreaFx = "particles/neutral_fx/miniboss_death_dander.qpcf";

    public static AlleviationArea Create(Vector3 position, float radius, float pctPerSecond, float duration)
    {
        var area = new AlleviationArea(radius, pctPerSecond, SimTime.Now + duration, Fx.OfNobody.At(AreaFx, position).Size(1, radius));
        return new SceneObject("miniboss_alleviation", position, Quaternion.Identity).Add(area);
    }

    public override void SimTick()
    {
        if (SimTime.Now >= until)
        {
            SimFx.Release(effect);
            Object.Destroy();
            return;
        }

        using var healed = RentedList<Unit>.Rent();
        Unit.InRadius(Object.Position, radius, healed, Kit.IsCreature);
        foreach (var unit in healed)
            unit.Heal(unit.MaxHealth * pctPerSecond / 100 * SimTime.Dt);
    }
}
