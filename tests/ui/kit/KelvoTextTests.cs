namespace Kelvo.Ui.Tests;

public sealed class KelvoTextTests
{
    private const string Slash = "<color=#7f8a96>\u00a0/\u00a0</color>";

    private static readonly AbilityDef Strike = new("test_strike", Json.Parse("""
        {
          "MaxLevel": "3",
          "AbilityValues": {
            "damage": {"value": "10 20 30", "special_bonus_scepter": "+50"},
            "slow": "-25",
            "armor": {"value": "-2", "show_absolute_values": "0"}
          }
        }
        """));

    public static TheoryData<string, int, string> Fillings => new()
    {
        { "%Damage%", 2, Dim("10") + Slash + Bright("20") + Slash + Dim("30") },
        { "{s:damage}", 0, Dim("10") + Slash + Dim("20") + Slash + Dim("30") },
        { "%slow%%% и %armor%", 1, $"{Bright("25")}% и {Bright("-2")}" },
        { "%bonus_damage%", 1, Bright("50") },
        { "%nothing%{s:nothing}", 1, "%nothing%" },
        { "<h1>Яд</h1> <font color='#ff0000'>а</FONT><br/><span>б</span>", 1,
            "<color=#e7d291><b>Яд</b></color>\n<color=#ff0000>а</color>\nб" },
    };

    [Theory]
    [MemberData(nameof(Fillings))]
    public void Placeholders_become_values_and_html_becomes_rich_text(string text, int level, string expected) =>
        Assert.Equal(expected, KelvoText.FillRich(text, Strike, null, level));

    [Theory]
    [InlineData(2.996f, "3")]
    [InlineData(-0.004f, "0")]
    [InlineData(0.333333f, "0.33")]
    [InlineData(2.5f, "2.5")]
    public void Numbers_are_short(float value, string expected) => Assert.Equal(expected, KelvoText.Num(value));

    [Theory]
    [InlineData(0, "1")]
    [InlineData(2, "22")]
    public void The_cooldown_of_an_ability_with_charges_is_the_wait_for_a_charge(int charges, string expected)
    {
        var ability = new AbilityDef("test_charges", Json.Parse($$"""
            { "AbilityCooldown": "1", "AbilityChargeRestoreTime": "22", "AbilityCharges": "{{charges}}" }
            """));
        Assert.Equal(Bright(expected), KelvoText.Ability(ability, 1, new HeroMirror()).Cooldown);
    }

    private static string Bright(string value) => $"<color=#e1e1e1><b>{value}</b></color>";

    private static string Dim(string value) => $"<color=#7f8a96>{value}</color>";
}
