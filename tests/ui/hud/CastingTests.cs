namespace Kelvo.Ui.Tests;

/// <summary>Gestures on the HUD against the running simulation: what a button sends must be what the simulation accepts.</summary>
public sealed class CastingTests : IDisposable
{
    private const float CastTime = 2f;
    private const float LongestSpell = 4f;

    private readonly int errorsBefore = Log.ErrorCount;
    private readonly List<CommandResult> answers = [];
    private MobileHud hud = null!;
    private HeroUnit hero = null!;
    private HeroUnit enemy = null!;

    public CastingTests() => GameClient.Feedback += Remember;

    public void Dispose()
    {
        GameClient.Feedback -= Remember;
        Scenes.Clear();
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    [Fact]
    public void Every_ability_of_every_hero_is_cast_by_a_drag_towards_an_enemy()
    {
        List<string> refused = [];
        foreach (string name in HeroPool.Ported())
        {
            Begin(name);
            hero.AddXp(KelvoRules.XpTable[11], forced: true);
            foreach (var slot in hero.Abilities.Where(slot => slot.Def.Learnable))
                MatchServer.Submit(MatchServer.Players[0].Id, GameCommand.Learn(hero.Abilities.IndexOf(slot)));
            LineUp();

            bool cast = false;
            hero.AbilityCast += (_, _) => cast = true;
            for (int position = 0; position < hud.AbilityButtons.Count; position++)
            {
                LineUp();
                if (hud.AbilityButtons[position] is not { Slot: { Passive: false } ability } button)
                    continue;

                cast = false;
                Drag(button.Rect);
                if (button.VectorPending)
                    Drag(button.Rect);
                Wait(CastTime);
                cast |= ability is { CooldownLeft: > 0f } or { Active: true } || hero.Mana < hero.MaxMana;
                if (!cast || answers.Count > 0)
                    refused.Add($"{ability.Def!.Name}: {string.Join(", ", answers)}");
                Wait(LongestSpell);
            }
        }

        // The first needs charges, which only kills give, and the second an ally.
        Assert.Equal(["skeleton_king_bone_guard: CastError", "wisp_tether: NoTarget"], refused);
    }

    [Theory]
    [InlineData("axe", "item_blink")]
    [InlineData("antimage", "antimage_blink")]
    [InlineData("morphling", "morphling_waveform")]
    [InlineData("techies", "techies_suicide")]
    public void A_jump_ends_where_its_marker_stood(string name, string jump)
    {
        Begin(HeroDef.NamePrefix + name);
        var item = ItemDef.Get(jump);
        if (item is null)
            hero.Ability(jump)!.SetLevel(1);
        else
            hero.Items.Give(item);
        LineUp();

        var button = item is null ? hud.AbilityButtons.Single(button => button.Slot.Def!.Name == jump).Rect : hud.Part("Items/Slot0")!;
        var end = button.ScreenArea.Center + new Vector2(0f, 60f);
        Input.PostPointer(InputKind.PointerDown, button.ScreenArea.Center);
        Input.PostPointer(InputKind.PointerMove, end);
        Wait(0.1f);
        var marker = hud.Aim.Object.Find("Circle")!.Position;
        Input.PostPointer(InputKind.PointerUp, end);
        Wait(CastTime);

        Assert.InRange(KelvoUnits.Flat(Vector3.Zero, marker), 300f, 1000f);
        Assert.InRange(KelvoUnits.Flat(hero.Position, marker), 0f, 60f);
    }

    [Fact]
    public void An_aim_outlasts_the_button_of_another_ability()
    {
        Begin(HeroDef.NamePrefix + "wisp");
        var spirits = hero.Ability(WispSpirits.In)!;
        spirits.ShownOverride = true;
        hero.Ability("wisp_relocate")!.SetLevel(1);
        string? cast = null;
        hero.AbilityCast += (slot, _) => cast = slot.Def.Name;
        LineUp();

        int buttons = hud.AbilityButtons.Count;
        var from = hud.AbilityButtons.Single(button => button.Slot.Def!.Name == "wisp_relocate").Rect.ScreenArea.Center;
        var to = from + new Vector2(0f, 60f);
        Input.PostPointer(InputKind.PointerDown, from);
        Input.PostPointer(InputKind.PointerMove, to);
        Wait(0.1f);
        spirits.ShownOverride = false;
        Wait(0.3f);
        Input.PostPointer(InputKind.PointerUp, to);
        Wait(CastTime);
        Assert.Equal((buttons - 1, "wisp_relocate"), (hud.AbilityButtons.Count, cast));
    }

    [Fact]
    public void A_companion_moves_no_other_button()
    {
        Begin(HeroDef.NamePrefix + "techies");
        var tazer = hero.Ability("techies_reactive_tazer")!;
        tazer.SetLevel(1);
        LineUp();
        Vector2[] Places() => [.. hud.AbilityButtons.Select(button => button.Rect).Append(hud.Part("Actions/ItemButtons/Tp")!)
            .Select(button => button.ScreenArea.Center)];
        var places = Places();

        Input.PostClick(hud.AbilityButtons.Single(button => button.Slot.Def!.Name == tazer.Def.Name).Rect.ScreenArea.Center);
        Wait(CastTime);

        Assert.DoesNotContain(hud.AbilityButtons, button => button.Slot.Def!.Name == tazer.Def.Name);
        Assert.Equal(places, Places());
    }

    private static void Wait(float seconds)
    {
        for (float time = 0f; time < seconds; time += 0.1f)
        {
            Input.BeginFrame();
            FrameLoop.Run(0.1f);
        }
    }

    private void Remember(GameCommand command, CommandResult result) => answers.Add(result);

    private void Begin(string name)
    {
        Scenes.Clear();
        Screen.SetSize(1280, 720);
        Input.ReleaseAll();
        var rig = new WatchedMatch(seed: 1, player: 0, name).Show(KelvoQualityLevel.Low);
        MobileUi.EnsureEventSystem();
        hud = MobileHud.Create(GameClient.Hero, rig);
        hero = MatchServer.Players[0].Hero!;
        enemy = MatchServer.Players[5].Hero!;
        foreach (var seat in MatchServer.Players)
        {
            seat.Hero!.Object.Get<BotBrain>()!.Enabled = false;
            seat.Hero.Orders.autoAcquire = false;
        }
        enemy.AddXp(KelvoRules.XpTable[^1], forced: true);
    }

    /// <summary>In the river, with the enemy a few steps to the east.</summary>
    private void LineUp()
    {
        foreach (var (unit, x) in (ReadOnlySpan<(HeroUnit, float)>)[(hero, 0f), (enemy, 3f)])
        {
            if (!unit.IsAlive)
                unit.Respawn(buyback: true);
            unit.Orders.Stop();
            unit.RestoreFull();
            unit.Teleport(KelvoHeight.Snap(new Vector3(x, 0f, 0f)));
        }
        Wait(0.5f);
        answers.Clear();
    }

    private void Drag(UiRect button)
    {
        var from = button.ScreenArea.Center;
        var to = from + new Vector2(30f, 0f);
        Input.PostPointer(InputKind.PointerDown, from);
        Input.PostPointer(InputKind.PointerMove, to);
        Wait(0.1f);
        Input.PostPointer(InputKind.PointerUp, to);
        Wait(0.3f);
    }
}
