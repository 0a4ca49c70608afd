namespace Kelvo.Sim;

// How a spell tells the neutral AI that it wants to be cast.
public abstract partial class NeutralAbility
{
    private bool lookingAround;

    public virtual bool CastByNeutralAI => false;

    /// <summary><see cref="AbilityBehavior.NoTarget"/> or <see cref="AbilityBehavior.UnitTarget"/>; anything else is never cast.</summary>
    public virtual AbilityBehavior NeutralAICastType => AbilityBehavior.None;
    public bool NeutralAIWantsCast { get; protected set; }
    public Unit? NeutralAITarget { get; protected set; }

    protected Unit? TargetOrAI => CursorTarget ?? NeutralAITarget;

    /// <summary>Looks at the world now and then, and says whether the spell wants to be cast.</summary>
    public void NeutralAIThink()
    {
        NeutralAIWantsCast = false;
        if (!IsReady || Npc.PlayerOwner is not null || Npc.IsSilenced || Npc.IsStunned)
        {
            BrainSkipped();
            return;
        }

        lookingAround = true;
        try
        {
            Brain();
        }
        finally
        {
            lookingAround = false;
        }
    }

    /// <summary>True when the cast, or the walk towards its target, has begun.</summary>
    public virtual bool NeutralAICast(Unit? target)
    {
        if (NeutralAICastType != AbilityBehavior.UnitTarget || target is null)
            return CastNoTarget();
        if (Def.Is(AbilityBehavior.UnitTarget))
            return CastOnUnit(target);

        return Def.Is(AbilityBehavior.Point) && !ImmediateNow ? CastAtPoint(target.Position) : CastNoTarget();
    }

    protected static bool HasDoNotCast(Unit unit, string name) => FindDoNotCast(unit, name) is not null;

    /// <summary>Looks at the world and calls <see cref="Want"/> when the spell should be cast.</summary>
    protected virtual void Brain()
    {
    }

    protected virtual void BrainSkipped()
    {
    }

    protected void Want(Unit? target)
    {
        NeutralAITarget = target;
        NeutralAIWantsCast = true;
    }

    /// <summary>Keeps this creep and the wild ones around it from casting a family of spells for a while.</summary>
    protected void DoNotCast(string name, float radius)
    {
        using var mates = Friends(Npc.Position, radius, TargetType.Basic, TargetFlags.NoInvis);
        foreach (var mate in mates)
        {
            if (FindDoNotCast(mate, name) is { } marker)
            {
                marker.SetDuration(NeutralDoNotCast.Seconds);
            }
            else if (mate is not CreepUnit { PlayerOwner: not null })
            {
                Apply(mate, new NeutralDoNotCast(name), NeutralDoNotCast.Seconds);
            }
        }
    }

    private static NeutralDoNotCast? FindDoNotCast(Unit unit, string name)
    {
        foreach (var modifier in unit.Modifiers)
        {
            if (modifier is NeutralDoNotCast marker && marker.Name == name)
                return marker;
        }

        return null;
    }
}
