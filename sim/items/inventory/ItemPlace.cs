namespace Kelvo.Sim;

/// <summary>One slot of a bag, a stash or a courier.</summary>
internal readonly record struct ItemPlace(Item?[] Slots, int Index)
{
    public ref Item? Item => ref Slots[Index];

    /// <summary>Every slot of the containers, in their order.</summary>
    public static RentedList<ItemPlace> Of(params ReadOnlySpan<Item?[]?> containers)
    {
        var places = RentedList<ItemPlace>.Rent();
        foreach (var slots in containers)
        {
            for (int i = 0; i < slots?.Length; i++)
                places.Add(new ItemPlace(slots, i));
        }

        return places;
    }
}
