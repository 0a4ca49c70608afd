namespace Kelvo.Sim;

/// <summary>Experience; every tome that a team has read makes its next one worth more.</summary>
[ItemBehaviour("item_tome_of_knowledge")]
public sealed class TomeLogic : ItemLogic
{
    private static readonly Dictionary<Team, int> used = [];

    [ClearAtWorldStart]
    public static void Reset() => used.Clear();

    public override void OnSpellStart()
    {
        int earlier = used.GetValueOrDefault(Owner.Team);
        used[Owner.Team] = earlier + 1;
        Owner.AddXp(V("xp_bonus") + V("xp_per_use") * earlier);
        Fx.On(HeroEffects.LevelUp, Owner);
        Owner.PlaySound("Item.TomeOfKnowledge");
        SpendCharge();
    }
}
