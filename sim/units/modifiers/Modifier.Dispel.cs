namespace Kelvo.Sim;

// Which dispels reach the modifier. By default the ability's definition decides.
public partial class Modifier
{
    public virtual bool IsDebuff => false;
    public virtual bool IsStunDebuff => Stunned;
    public virtual bool StrongDispelOnly => Stunned;

    /// <summary>No dispel of any kind removes it.</summary>
    public virtual bool PermanentAttribute => false;

    /// <summary>Any dispel of its side removes it.</summary>
    public virtual bool IsPurgable => IsDebuff
        ? !StrongDispelOnly && DispellableBy(false)
        : DispelType.StartsWith("SPELL_DISPELLABLE_YES", StringComparison.Ordinal) && !NeedsStrongDispel && !IsHidden && !IsPermanent;

    /// <summary>Only a dispel with <see cref="DispelFlags.PurgeException"/> removes it.</summary>
    public virtual bool IsPurgeException =>
        (IsDebuff || !(IsHidden || IsPermanent)) && DispellableBy(true) && (StrongDispelOnly || NeedsStrongDispel);

    private string DispelType => Ability?.Def.Dispellable ?? "";
    private bool NeedsStrongDispel => DispelType.EndsWith("_STRONG", StringComparison.Ordinal);

    public virtual bool DispellableBy(bool strong) =>
        !DispelType.EndsWith("_NO", StringComparison.Ordinal) && (strong || !NeedsStrongDispel);
}
