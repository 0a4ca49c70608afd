namespace Kelvo.Sim;

/// <summary>The logic of an area effect at a point, carried by a <see cref="ModifierThinker"/>.</summary>
public abstract class ThinkerLogic
{
    public ModifierThinker Thinker = null!;
    public Unit? Caster;
    public AbilitySlot? Ability;

    public Vector3 Position => Thinker.Object.Position;

    public Team Team => Thinker.Team;

    /// <summary>Seconds between calls of <see cref="OnThink"/>; never when not positive.</summary>
    public virtual float ThinkInterval => -1;

    public virtual void OnCreated() { }

    public virtual void OnThink() { }

    public virtual void OnDestroy() { }

    public void Destroy() => Thinker.Kill();

    public float V(string key) => Ability?.Value(key) ?? 0;
}
