namespace Kelvo.Sim;

/// <summary>What a creep's aura puts on a unit. It keeps the values that it read first for as long as it lasts.</summary>
public abstract class NeutralAuraBuff : Modifier
{
    private (string? Key, float Value) first;
    private (string? Key, float Value) second;

    public override bool IsHidden => Parent == Caster;
    public override bool IsPurgable => false;

    /// <summary>The carrier of the aura is there, and its passives work.</summary>
    protected bool On => Exists(Caster) && Ability is NeutralAbility { BrokenNow: false };

    /// <summary>A value while the aura is <see cref="On"/>, else 0.</summary>
    protected float Granted(string key) => On ? Remembered(key) : 0;

    protected float GrantedWhole(string key) => MathF.Floor(Granted(key));

    private float Remembered(string key)
    {
        ref var slot = ref first.Key is null || first.Key == key ? ref first : ref second;
        if (slot.Key != key)
            slot = (key, V(key));
        return slot.Value;
    }
}
