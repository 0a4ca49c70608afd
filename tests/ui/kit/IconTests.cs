namespace Kelvo.Ui.Tests;

public sealed class IconTests
{
    [Fact]
    public void Every_item_and_every_ability_but_talents_has_a_picture_of_its_own()
    {
        GameData.Load("russian");
        var abilities = Resources.Json("GameData/abilities")!.Members.Select(member => GameData.Ability(member.Key)!)
            .Where(ability => !ability.Name.StartsWith(HeroDef.TalentPrefix) && ability.Name != "generic_hidden")
            .Select(ability => "SpellIcons/" + ability.Texture);
        var items = ItemDef.All.Values.Select(item => "Items/" + item.Icon);

        Assert.Empty(abilities.Concat(items).Except([.. Resources.List("SpellIcons"), .. Resources.List("Items")]));
    }
}
