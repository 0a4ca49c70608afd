namespace Kelvo.Sim;

/// <summary>The base of the kits' modifiers.</summary>
public abstract class KitModifier : Modifier
{
    private int sound;

    /// <summary>The latest of the held effects: the one on the body.</summary>
    private int held;

    private protected sealed override bool MayApply => Ability is not { Removed: true };

    internal override bool Shows(int effect) => effect == held || base.Shows(effect);

    /// <summary>Starts, or starts over, a sound that follows the parent and stops with the modifier.</summary>
    protected void LoopSound(string name)
    {
        if (sound == 0)
            AtRemoval(() => Fx.Silence(ref sound));
        SimFx.StopSound(sound);
        sound = Parent.PlaySound(name);
    }

    /// <summary>Releases a further effect with the modifier, also when the parent vanishes.</summary>
    protected Fx Hold(Fx effect, bool immediate = false)
    {
        held = effect;
        AtRemoval(() => SimFx.Release(effect, immediate));
        return effect;
    }

    /// <summary>The behaviour of the ability that applied the modifier.</summary>
    protected T Logic<T>() where T : AbilityLogic => (T)Ability!.Logic!;
}

/// <summary>A harmful modifier.</summary>
public abstract class KitDebuff : KitModifier
{
    public override bool IsDebuff => true;
}

/// <summary>A hidden part of an ability's workings, which no dispel reaches.</summary>
public abstract class KitFixture : KitModifier
{
    public override bool IsHidden => true;

    public override bool DispellableBy(bool strong) => false;
}

/// <summary>A hidden modifier that stays through death.</summary>
public abstract class KitPassive : KitModifier
{
    public override bool IsHidden => true;
    public override bool PersistsThroughDeath => true;
}

/// <summary>A visible tally that stays through death.</summary>
public abstract class KitCounter : KitModifier
{
    public override bool PersistsThroughDeath => true;
}
