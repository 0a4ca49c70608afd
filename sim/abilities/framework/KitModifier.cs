namespace Kelvo.Sim;

/// <summary>The base of the kits' modifiers.</summary>
public abstract class KitModifier : Modifier
{
    private int sound;

    /// <summary>Starts, or starts over, a sound that follows the parent and stops with the modifier.</summary>
    protected void LoopSound(string name)
    {
        if (sound == 0)
            Listen(() => Fx.Silence(ref sound));
        SimFx.StopSound(sound);
        sound = Parent.PlaySound(name);
    }

    /// <summary>The behaviour of the ability that applied the modifier.</summary>
    protected T Logic<T>() where T : AbilityLogic => (T)Ability!.Logic!;
}

/// <summary>A harmful modifier.</summary>
public abstract class KitDebuff : KitModifier
{
    public override bool IsDebuff => true;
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
