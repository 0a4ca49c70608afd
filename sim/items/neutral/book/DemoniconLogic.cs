namespace Kelvo.Sim;

/// <summary>Calls up two warriors and two archers in front of the owner, in place of those it called before.</summary>
[ItemBehaviour("item_demonicon")]
public sealed class DemoniconLogic : ItemLogic
{
    private const int Pairs = 2;
    private const int MinDistance = 100;
    private const int MaxDistance = 300;

    private readonly List<DemoniconUnit> spawned = [];

    public override void OnSpellStart()
    {
        Owner.PlaySound("KELVO_Item.Necronomicon.Activate");
        foreach (var earlier in spawned)
            earlier.Expire();
        spawned.Clear();

        for (int pair = 0; pair < Pairs; pair++)
        {
            var point = InFront(SimRandom.Range(MinDistance, MaxDistance + 1));
            CallUp(DemoniconUnit.Warrior, point);
            CallUp(DemoniconUnit.Archer, point);
        }
    }

    private void CallUp(string unitName, Vector3 point)
    {
        if (DemoniconUnit.Spawn(Owner, Slot, unitName, point, V("summon_duration")) is { } unit)
            spawned.Add(unit);
    }
}
