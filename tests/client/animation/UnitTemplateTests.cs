namespace Kelvo.Client.Tests;

public sealed class UnitTemplateTests : IDisposable
{
    private const string Lion = "npc_kelvo_hero_lion";

    public UnitTemplateTests() => GameData.Load();

    public void Dispose() => Scenes.Clear();

    [Fact]
    public void Every_figure_that_a_definition_names_exists_and_can_do_what_its_unit_does()
    {
        UnitDef?[] all =
            [.. UnitTemplates.Heroes().Select(GameData.Hero), .. GameData.Units!.Members.Select(entry => GameData.Unit(entry.Key))];
        var named = GameData.Heroes!.Members.Where(entry => entry.Value.Str("Model") is not null).Select(entry => entry.Key);
        Assert.Equal(named, UnitTemplates.Heroes());

        Assert.All(all.OfType<UnitDef>().Where(def => def.Model?.StartsWith("models/figures/") == true), def =>
        {
            var recipe = UnitTemplates.FigureOf(def.Name)?.Recipe;
            Assert.True(recipe is not null, $"{def.Name} has no figure.");
            string[] needed = def.CanAttack ? ["IDLE", "RUN", "DIE", "ATTACK"] : ["IDLE", "RUN", "DIE"];
            Assert.Empty(needed.Except(recipe.Activities.Select(entry => entry.Activity)));
            Assert.Contains(def.CanAttack ? "attach_attack1" : "attach_hitloc", recipe.Attachments.Keys);
        });
    }

    [Theory]
    [InlineData("lion_frog")]
    [InlineData("props_gameplay_pig")]
    [InlineData("props_gameplay_donkey_dire_wings")]
    public void Swapped_models_are_found_by_folder_and_file(string key) =>
        Assert.True(UnitTemplates.Get(key)!.Instantiate().Get<KelvoAnimator>()!.Has(Activities.Run));

    [Fact]
    public void Blows_and_spells_land_when_the_definition_says_and_the_simulation_knows_the_length_of_the_blow()
    {
        var def = GameData.Hero(Lion)!;
        var view = UnitTemplates.Get(Lion)!.Instantiate();
        var player = view.Get<AnimationPlayer>()!;
        var moves = UnitTemplates.FigureOf(Lion)!.Recipe.Activities.ToDictionary();

        Assert.Equal(moves["ATTACK"].Beat!.Value, player["ATTACK"]!.Clip.PhaseAt(def.AttackPoint), 0.001f);
        float release = player["CAST_ABILITY_1"]!.Clip.Beat!.Value.Time * MathF.Sqrt(KelvoRules.HeroModelScale);
        Assert.Equal(GameData.Ability("lion_impale")!.CastPoint(1), release, 0.001f);
        Assert.Equal(
            GameData.SequenceDuration(def.Model, Activities.Attack, null, 0), view.Get<KelvoAnimator>()!.Length(Activities.Attack));
    }

    [Fact]
    public void An_attachment_points_effects_forward_and_up()
    {
        var view = UnitTemplates.Get("npc_kelvo_observer_wards")!.Instantiate(Vector3.Zero, Maths.YawRotation(90));

        var frame = view.Get<KelvoAnimator>()!.Attachment("attach_hitloc")!;

        Assert.True(Maths.Angle(-frame.Right, Vector3.UnitX) < 0.1f && Maths.Angle(frame.Forward, Vector3.UnitY) < 0.1f);
    }
}
