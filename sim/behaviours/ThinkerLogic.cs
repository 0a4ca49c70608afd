namespace Kelvo.Sim;

/// <summary>
/// Something that a cast leaves in the world, carried by a <see cref="ModifierThinker"/>: a patch of ground, a wave, a thrown hook.
/// Bots learn of one that implements <see cref="IBotDangerArea"/> or <see cref="IBotLinearThreat"/>.
/// </summary>
public abstract class ThinkerLogic : Behaviour
{
    /// <summary>The <see cref="ThinkInterval"/> of what moves or follows units: it thinks in every step, after they have walked.</summary>
    public const float EveryStep = float.Epsilon;

    public ModifierThinker Thinker = null!;
    public Unit? Caster;
    public AbilitySlot? Ability;

    /// <summary>Released when the thinker ends.</summary>
    public int Effect;

    public Vector3 Position
    {
        get => Thinker.Object.Position;
        set => Thinker.Object.Position = value;
    }

    public Team Team => Thinker.Team;

    public Unit? DangerSource => Caster;

    /// <summary>Seconds between calls of <see cref="OnThink"/>; never when not positive.</summary>
    public virtual float ThinkInterval => -1;

    /// <summary>It stays when its hero loses the ability, and ends only with the hero.</summary>
    public virtual bool OutlivesAbility => false;

    /// <summary>Seconds until its time is up.</summary>
    public float Remaining => MathF.Max(0, Thinker.EndTime - SimTime.Now);

    private protected sealed override Unit? Actor => Caster;
    private protected sealed override AbilitySlot? ActingAbility => Ability;

    public virtual void OnCreated() { }

    public virtual void OnThink() { }

    /// <summary>Does not run when the scene is cleared: what is shared is given back in <see cref="Behaviour.AtRemoval"/>.</summary>
    public virtual void OnDestroy() { }

    public void Destroy() => Thinker.Kill();

    public sealed override float V(string key) => Ability?.Value(key) ?? 0;
}
