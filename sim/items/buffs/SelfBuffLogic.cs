namespace Kelvo.Sim;

/// <summary>An active that puts one buff on its owner.</summary>
public abstract class SelfBuffLogic<TBuff>(string durationKey, string sound) : ItemLogic
    where TBuff : Modifier, new()
{
    public override void OnSpellStart()
    {
        Apply<TBuff>(Owner, V(durationKey));
        Owner.PlaySound(sound);
    }
}
