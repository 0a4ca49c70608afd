namespace Kelvo.Sim;

/// <summary>An active that puts one buff on its owner.</summary>
public abstract class SelfBuffLogic<TBuff>(string durationKey, string sound) : ItemLogic
    where TBuff : Modifier, new()
{
    public override void OnSpellStart()
    {
        Apply(Owner, new TBuff(), V(durationKey));
        Owner.PlaySound(sound);
    }
}
