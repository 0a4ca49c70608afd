namespace Kelvo.Sim;

/// <summary>An active that does something for every ally around its owner.</summary>
public abstract class TeamActiveLogic(string radiusKey, string sound, string? effect) : ItemLogic
{
    protected virtual TargetType Types => Area.Creatures;

    protected virtual TargetFlags Flags => Area.Unsparing;

    public override void OnSpellStart()
    {
        using var allies = Area.Find(Owner, Owner.Position, V(radiusKey), TargetTeam.Friendly, Types, Flags);
        foreach (var ally in allies)
            Help(ally);

        Fx.On(effect, Owner);
        Owner.PlaySound(sound);
    }

    protected abstract void Help(Unit ally);

    /// <summary>Shuts an ally out of this help, from anybody, until just before the item is ready again.</summary>
    protected void ShutOut(Unit ally, ItemMarker marker)
    {
        if (Item.CooldownTotal - 1 is > 0 and var duration)
            Apply(ally, marker, duration);
    }
}
