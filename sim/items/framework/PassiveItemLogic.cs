namespace Kelvo.Sim;

/// <summary>The behaviour of an item whose only job is to give its owner a permanent modifier.</summary>
public sealed class PassiveItemLogic(Func<Modifier> make) : ItemLogic
{
    public override Modifier CreateIntrinsic() => make();
}
