namespace Kelvo.Sim;

/// <summary>A passive that decides about an attack when it starts and acts when it lands, however long it is in the air.</summary>
public abstract class ProcPassive : ItemPassive
{
    /// <summary>The attacks that it has decided to affect.</summary>
    public RecordSet Procs { get; } = new();

    public override void OnAttackRecordDestroy(AttackRecord r) => Procs.Take(r.Id);
}
