using Kelvo.Sim;

namespace Kelvo.Content;

/// <summary>Every item that the program names is defined. What looks like one in the simulation may also be a sound.</summary>
public sealed class ItemReferences : NameCheck
{
    protected override void Check()
    {
        var sounds = new SoundTable(Context).Rows;
        var simulation = Askers.Simulation.Literals.Where(
            literal => literal.Text.StartsWith(ItemDef.Prefix) && literal.Text != ItemDef.Prefix && !sounds.ContainsKey(literal.Text));
        var client = Askers.Client.Flow.Into([typeof(ItemDef).GetMethod(nameof(ItemDef.Get))!]);
        Require(simulation.Concat(client).Select(Request.Of), ItemDef.All.Keys.ToHashSet(), "item");
    }
}
