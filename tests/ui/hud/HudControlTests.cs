namespace Kelvo.Ui.Tests;

public sealed class HudControlTests : HudInputTest
{
    private const int Finger = 0;
    private const int SecondFinger = 1;
    private const float FullDrag = 170f;

    private static readonly Vector2 OpenGround = new(700, 450);

    [Theory]
    [InlineData(0.1f, true)]
    [InlineData(0.3f, false)]
    public void Only_a_quick_second_finger_takes_a_move_back(float delay, bool stops)
    {
        Post(InputKind.PointerDown, OpenGround, Finger);
        Wait(delay);
        Post(InputKind.PointerDown, OpenGround + new Vector2(80, 0), SecondFinger);

        Assert.Equal(stops ? [CommandType.Move, CommandType.Stop] : [CommandType.Move], SentTypes);
    }

    [Fact]
    public void Two_fingers_that_tremble_and_drift_apart_pan_the_camera()
    {
        Hud.CameraFollows = false;
        Hud.Rig.SetZoomAmount(1, immediate: true);
        Click(CentreOf("Minimap"));
        var place = Hud.Rig.Focus;
        foreach (var (way, apart) in ((int, int)[])[(0, 200), (0, 202), (50, 210), (100, 235)])
        {
            var kind = apart == 200 ? InputKind.PointerDown : InputKind.PointerMove;
            Post(kind, OpenGround + new Vector2(0, way), Finger);
            Post(kind, OpenGround + new Vector2(apart, way), SecondFinger);
        }

        Assert.InRange(Vector3.Distance(place, Hud.Rig.Focus), 1, 20);
    }

    [Fact]
    public void A_held_move_follows_the_pointer_and_a_right_click_stops_it()
    {
        Post(InputKind.PointerDown, OpenGround);
        Wait(0.5f);
        Assert.Single(Sent);

        Post(InputKind.PointerMove, OpenGround + new Vector2(100, 0));
        Wait(0.5f);
        Post(InputKind.PointerDown, OpenGround, Input.RightMouse);

        Assert.Equal([CommandType.Move, CommandType.Move, CommandType.Stop], SentTypes);
        Assert.True(Sent[1].V.X > Sent[0].V.X);
    }

    [Fact]
    public void Clicks_in_a_pause_leave_no_markers_for_its_end()
    {
        Time.Scale = 0f;
        Click(OpenGround);
        Time.Scale = 1f;

        Assert.DoesNotContain(Scenes.FindAll<ParticleEffect>(), effect => effect.Def.Path == KelvoFxNames.Move);
    }

    [Fact]
    public void The_stick_sends_a_direction_only_when_it_turns_and_leaves_the_ground_beside_it_to_the_mouse()
    {
        var stick = Hud.Joystick.BaseRect.ScreenArea;
        Post(InputKind.PointerDown, stick.Center + new Vector2(0, 50));
        Post(InputKind.PointerMove, stick.Center + new Vector2(2, 70));
        Post(InputKind.PointerMove, stick.Center + new Vector2(50, 0));
        Post(InputKind.PointerUp, stick.Center + new Vector2(50, 0));
        Click(stick.Max + new Vector2(20, 20));

        Assert.Equal([CommandType.MoveDir, CommandType.MoveDir, CommandType.MoveDir, CommandType.Move], SentTypes);
        Assert.True(Sent[0].V.Z > 0.99f && Sent[1].V.X > 0.99f && Sent[2].V == Vector3.Zero);
    }

    [Fact]
    public void The_stick_stays_with_the_finger_that_took_it()
    {
        var stick = Hud.Joystick.BaseRect.ScreenArea.Center;
        Post(InputKind.PointerDown, stick, Finger);
        Post(InputKind.PointerMove, stick + new Vector2(0, 50), Finger);
        Post(InputKind.PointerDown, stick + new Vector2(40, 0), SecondFinger);
        Post(InputKind.PointerUp, stick + new Vector2(40, 0), SecondFinger);

        Assert.True(Assert.Single(Sent).V.Z > 0.99f);
    }

    [Fact]
    public void A_thumb_that_rests_after_a_push_may_tremble()
    {
        var stick = Hud.Joystick.BaseRect.ScreenArea.Center;
        Post(InputKind.PointerDown, stick, Finger);
        foreach (int push in (int[])[12, 80, 3, 8, -8, 80])
            Post(InputKind.PointerMove, stick + new Vector2(0, push), Finger);

        Assert.Equal([1, 0, 1], Sent.Select(command => MathF.Round(command.V.Z)));
    }

    [Fact]
    public void A_stick_that_is_held_when_the_hero_lives_again_moves_him_at_once()
    {
        Hud.Hero.IsAlive = false;
        Post(InputKind.PointerDown, Hud.Joystick.BaseRect.ScreenArea.Center + new Vector2(0, 50));
        Wait(0.1f);
        Assert.Empty(Sent);

        Hud.Hero.IsAlive = true;
        Wait(0.1f);
        Assert.True(Assert.Single(Sent).V.Z > 0.99f);
    }

    [Theory]
    [InlineData(50, CommandType.MoveDir)]
    [InlineData(3, CommandType.Move)]
    public void A_palm_leads_the_hero_away_only_while_the_stick_rests(float push, CommandType sent)
    {
        var stick = Hud.Joystick.BaseRect.ScreenArea.Center;
        Post(InputKind.PointerDown, stick, Finger);
        Post(InputKind.PointerMove, stick + new Vector2(0, push), Finger);
        Post(InputKind.PointerDown, new Vector2(Screen.Width - 5, 5), SecondFinger);
        Wait(0.5f);

        Assert.Equal([sent], SentTypes);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_a_free_camera_stays_where_a_click_on_the_small_map_sends_it(bool follows)
    {
        Hud.CameraFollows = follows;

        Click(CentreOf("Minimap"));

        Assert.Equal(follows, Hud.Rig.Locked);
    }

    [Fact]
    public void The_small_map_can_be_held_while_the_stick_is_pushed()
    {
        var stick = Hud.Joystick.BaseRect.ScreenArea.Center;
        Post(InputKind.PointerDown, stick, Finger);
        Post(InputKind.PointerMove, stick + new Vector2(0, 50), Finger);
        Post(InputKind.PointerDown, CentreOf("Minimap"), SecondFinger);
        Wait(0.1f);
        Assert.False(Hud.Rig.Locked);

        Post(InputKind.PointerUp, CentreOf("Minimap"), SecondFinger);
        Assert.True(Hud.Rig.Locked);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_small_map_that_is_held_in_the_close_view_does_not_turn_a_walking_hero(bool follows)
    {
        Hud.CameraFollows = follows;
        Hud.Rig.SetZoomAmount(1, immediate: true);
        Wait(0.1f);
        var stick = Hud.Joystick.BaseRect.ScreenArea.Center;
        Post(InputKind.PointerDown, stick, Finger);
        Post(InputKind.PointerMove, stick + new Vector2(0, 50), Finger);
        Post(InputKind.PointerDown, CentreOf("Minimap"), SecondFinger);
        Wait(0.1f);

        Assert.Single(Sent);
    }

    [Fact]
    public void A_global_spell_aimed_on_the_small_map_from_the_close_view_does_not_turn_a_walking_hero()
    {
        Hero.AddAbility(GameData.Ability("wisp_relocate")!, level: 1, order: 90);
        Sync();
        Hud.Rig.SetZoomAmount(1, immediate: true);
        Wait(0.1f);
        var stick = Hud.Joystick.BaseRect.ScreenArea.Center;
        Post(InputKind.PointerDown, stick, Finger);
        Post(InputKind.PointerMove, stick + new Vector2(0, 50), Finger);
        var relocate = Hud.AbilityButtons.Single(button => button.Slot.Def!.Name == "wisp_relocate");
        Post(InputKind.PointerDown, relocate.Rect.ScreenArea.Center, SecondFinger);
        Post(InputKind.PointerMove, CentreOf("Minimap"), SecondFinger);
        Wait(0.1f);

        Assert.Single(Sent);
    }

    [Fact]
    public void An_item_for_trees_waits_for_a_click_and_finds_the_tree_beside_it()
    {
        GiveItem("item_quelling_blade");
        var tree = Trees.All.MinBy(tree => Vector3.Distance(tree.Position, Hero.Position))!;
        Hud.Rig.LookAt(tree.Position);
        Click(Hud.Part("Items/Slot0")!.ScreenArea.Center);
        Assert.Empty(Sent);

        Click(Hud.Rig.Cam.WorldToScreenPoint(tree.Position + new Vector3(0.5f, 0f, 0f)).AsVector2());

        Assert.Equal(GameCommand.UseItemOnTree(0, tree.Index), Assert.Single(Sent));
    }

    [Theory]
    [InlineData("item_blink", "золота")]
    [InlineData("item_branches", "места")]
    public void A_refused_purchase_names_its_reason(string item, string reason)
    {
        GameClient.RaiseFeedback(GameCommand.Buy(item), CommandResult.CantBuy);

        Assert.Contains(reason, TextOf(At("Toasts")));
    }

    [Fact]
    public void A_press_on_a_tower_under_the_fog_walks_towards_it()
    {
        var tower = ClientWorld.All.First(unit => unit.Kind == EntityKind.Building && unit.Team != Hero.Team);
        Hud.Rig.LookAt(tower.Position);
        Wait(1f);

        Click(Hud.Rig.Cam.WorldToScreenPoint(tower.Position).AsVector2());

        Assert.Equal([CommandType.Move], SentTypes);
    }

    [Fact]
    public void Quick_buy_does_not_buy_again_what_the_courier_carries()
    {
        var goal = ItemDef.Get("item_magic_wand")!;
        Hero.SpendGold(Hero.Gold - ItemDef.Get(goal.Components[0])!.Cost);
        Sync();
        Hud.QuickItem = goal.Name;
        Assert.EndsWith(goal.LocalizedName, TextOf(Hud.Part("QuickBuy/Info")!));

        Hud.Hero.Items.CourierItems[0] = goal.Components[0];
        Click(Hud.Part("QuickBuy")!.ScreenArea.Center);
        Assert.Empty(Sent);
        Assert.Equal(goal.LocalizedName, TextOf(At("Overlays/Shop/Sheet/Body/Detail/List/Content/Head/Name")));

        Hud.Hero.Items.CourierItems[0] = goal.Name;
        Assert.NotEqual(goal.Name, new QuickBuyPlan(Hud.Hero) { QuickItem = goal.Name }.NextRecommended());
    }

    [Theory]
    [InlineData(null, 0, true)]
    [InlineData(null, Inventory.FullRefundTime + 1, false)]
    [InlineData("item_blink", Inventory.FullRefundTime + 1, false)]
    public void Quick_buy_offers_again_what_was_given_back_but_not_what_was_sold(string? pinned, float kept, bool again)
    {
        Hero.AddGold(10000);
        Sync();
        Hud.QuickItem = pinned;
        var goal = ItemDef.Get(pinned ?? new QuickBuyPlan(Hud.Hero).NextRecommended())!;
        GiveItem(goal.Name);
        var item = Hero.Items.Bag.First(item => item?.Def == goal)!;
        item.BoughtAt -= kept;
        Hero.AddGold(1);
        Sync();

        Hero.Items.Sell(item);
        Sync();

        Assert.Equal(again, TextOf(Hud.Part("QuickBuy/Name")!) == goal.LocalizedName);
    }

    [Fact]
    public void Quick_buy_offers_no_second_pair_of_boots()
    {
        var build = QuickBuyPlan.Recommended(Hud.Hero.Def);
        int boots = build.FindIndex(name => ItemDef.Get(name)!.IsBoots);
        build.GetRange(0, boots).ForEach(name => GiveItem(name));
        var plan = new QuickBuyPlan(Hud.Hero);
        Assert.Equal(build[boots], plan.NextRecommended());

        GiveItem("item_recipe_arcane_boots");
        Assert.Equal(build[boots], plan.NextRecommended());

        Hud.Hero.Items.CourierItems[0] = "item_guardian_greaves";

        Assert.Equal(build[boots + 1], plan.NextRecommended());
    }

    [Fact]
    public void Quick_buy_offers_no_ward_that_the_case_holds()
    {
        GiveItem(ItemNames.ObserverWard);
        GiveItem(ItemNames.SentryWard);
        WardDispenserLogic.Merge(Hero.Items);
        Sync();

        var plan = new QuickBuyPlan(Hud.Hero) { QuickItem = ItemNames.SentryWard };
        plan.NextRecommended();
        Assert.Null(plan.QuickItem);
    }

    [Fact]
    public void Quick_buy_says_what_keeps_a_part_with_the_courier()
    {
        var goal = ItemDef.Get("item_magic_wand")!;
        Hud.Hero.Items.CourierItems[0] = goal.Components[0];
        Hud.QuickItem = goal.Name;
        Assert.Equal("Часть у курьера", TextOf(Hud.Part("QuickBuy/Info")!));

        foreach (var _ in Hero.Items.Bag)
            GiveItem("item_mitten");
        Hud.Hero.Items.CourierItems[0] = goal.Components[0];
        Hud.QuickItem = goal.Name;
        Assert.Equal("Сумка полна", TextOf(Hud.Part("QuickBuy/Info")!));
    }

    [Fact]
    public void Quick_buy_names_a_part_that_only_the_secret_shop_sells_and_leads_to_it()
    {
        var goal = ItemDef.Get("item_shivas_guard")!;
        var part = ItemDef.Get(goal.Components[0])!;
        Hero.AddGold(part.Cost);
        Sync();
        Hud.QuickItem = goal.Name;
        Assert.Equal("В потайной лавке", TextOf(Hud.Part("QuickBuy/Info")!));

        Click(Hud.Part("QuickBuy")!.ScreenArea.Center);

        Assert.Empty(Sent);
        Assert.Equal(part.LocalizedName, TextOf(At("Overlays/Shop/Sheet/Body/Detail/List/Content/Head/Name")));

        Hud.QuickItem = ItemNames.Shard;
        Assert.Equal("Пока нет в лавке", TextOf(Hud.Part("QuickBuy/Info")!));
    }

    [Fact]
    public void Who_clicks_while_he_dies_does_not_buy_himself_back()
    {
        Hud.Hero.IsAlive = false;
        Hud.Hero.CanBuyback = true;
        Wait(0.1f);
        var button = At("Death/Card/Buyback").ScreenArea.Center;
        Click(button);
        Assert.Empty(Sent);

        Wait(1f);
        Click(button);
        Assert.Equal([CommandType.Buyback], SentTypes);
    }

    [Fact]
    public void Quick_buy_goes_on_to_the_next_item_once_all_parts_are_bought_but_lie_apart()
    {
        var goal = ItemDef.Get("item_magic_wand")!;
        foreach (string part in goal.Components)
            GiveItem(part);
        Hero.SpendGold(Hero.Gold);
        Hud.QuickItem = goal.Name;
        Sync();
        Assert.Equal("Рецепт", TextOf(Hud.Part("QuickBuy/Name")!));
        var plan = new QuickBuyPlan(Hud.Hero) { QuickItem = goal.Name };
        Assert.Equal(goal.Name, plan.NextRecommended());

        Hud.Hero.Items.CourierItems[0] = goal.Recipe!.Name;

        Assert.NotEqual(goal.Name, plan.NextRecommended());
    }

    [Fact]
    public void A_hud_built_while_a_craft_is_waiting_lights_its_counter()
    {
        Hud.Object.DestroyNow();
        Hud.Hero.Neutral.CanCraft = true;

        var rejoined = MobileHud.Create(Hud.Hero, Hud.Rig);

        Assert.True(rejoined.Part("Madstone/Glow")!.Get<Image>()!.IsActiveAndEnabled);
    }

    [Fact]
    public void After_the_end_nothing_is_told_and_no_health_bar_is_drawn()
    {
        GameClient.RaiseGameEvent(new GameEvent { Kind = GameEventKind.GameOver, Team = Team.Dire });
        GameClient.RaiseGameEvent(new GameEvent { Kind = GameEventKind.HeroKilled, Name = Hud.Hero.Npc, Team = Team.Dire });

        Assert.Empty(Toasts);
        Assert.False(Hud.Rig.Object.Get<KelvoHealthBars>()!.Enabled);
    }

    [Fact]
    public void The_button_after_a_match_can_be_clicked_even_when_one_long_frame_covers_its_fading_in()
    {
        Hud.ShowGameOver(Team.Dire);
        Frame(5f);
        Frame(1f);
        Frame(1f);

        Assert.True(At("GameOver/ContinueButton").Get<OpacityGroup>() is { Interactable: true, Alpha: 1f });
    }

    [Fact]
    public void The_attack_button_answers_a_click_within_one_frame_and_repeats_while_held()
    {
        var button = Hud.Part("Actions/Attack")!.ScreenArea.Center;
        Click(button);
        Assert.Single(Sent);

        Post(InputKind.PointerDown, button);
        Wait(0.6f);
        Post(InputKind.PointerUp, button);

        Assert.Equal(Enumerable.Repeat(CommandType.AttackAuto, 4), SentTypes);
    }

    [Fact]
    public void An_unlearned_ability_says_so_and_its_plus_learns_it()
    {
        var button = Hud.AbilityButtons[0];
        Click(button.Rect.ScreenArea.Center);
        Assert.Empty(Sent);
        Assert.Contains("изучите", TextOf(At("Toasts")));

        Click(button.Rect.Find("Learn")!.ScreenArea.Center);
        Assert.Equal(GameCommand.Learn(button.Slot.Index), Assert.Single(Sent));
    }

    [Fact]
    public void An_ability_can_be_learned_while_a_companion_takes_its_place()
    {
        var slot = Hero.Abilities[Hud.AbilityButtons[0].Slot.Index];
        slot.ShowCompanion(Hero.AddAbility(GameData.Ability("wisp_tether_break")!, level: 1, order: 90), true);
        Sync();
        Click(Hud.AbilityButtons[0].Rect.Find("Learn")!.ScreenArea.Center);
        Hud.OpenScreen("hero");
        Tap(At($"Overlays/Hero/Sheet/Body/Content/{slot.Def.Name}/Plus"));

        Assert.Equal(Enumerable.Repeat(GameCommand.Learn(Hero.Abilities.IndexOf(slot)), 2), Sent);
    }

    [Fact]
    public void An_ability_that_comes_during_the_match_moves_no_item_under_the_thumb()
    {
        Screen.SetSize(2340, 1080);
        Vector2[] Places() => [.. Hud.Part("Actions/ItemButtons")!.Children.Where(button => button.ActiveSelf)
            .Select(button => button.ScreenArea.Center)];
        foreach (string item in (string[])["blink", "black_king_bar", "force_staff", "cyclone"])
        {
            GiveItem("item_" + item);
            var places = Places();
            var guest = Hero.AddAbility(GameData.Ability("lina_dragon_slave")!, level: 1, order: 90);
            Sync();

            Assert.Contains(Hud.AbilityButtons, button => button.Slot.Def!.Name == "lina_dragon_slave");
            Assert.Equal(places, Places());
            Hero.RemoveAbility(guest);
            Sync();
        }
    }

    [Theory]
    [InlineData(0.1f, 1)]
    [InlineData(0.6f, 2)]
    public void A_toggle_goes_back_when_its_press_showed_the_tooltip(float held, int casts)
    {
        Hero.AddAbility(GameData.Ability("morphling_morph_agi")!, level: 1, order: 0);
        Sync();
        var button = Hud.AbilityButtons.Single(button => button.Slot.Def!.Name == "morphling_morph_agi");
        var point = button.Rect.ScreenArea.Center;

        Post(InputKind.PointerDown, point);
        button.Slot.Active = true;
        Wait(held);
        Post(InputKind.PointerUp, point);

        Assert.Equal(Enumerable.Repeat(GameCommand.Cast(button.Slot.Index), casts), Sent);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_dock_item_is_aimed_by_dragging_and_called_off_over_the_cancel_zone(bool cancel)
    {
        GiveItem("item_blink");
        var slot = Hud.Part("Items/Slot0")!.ScreenArea.Center;
        var end = cancel ? Hud.Part("AimCancel")!.ScreenArea.Center : slot + new Vector2(0, 200);

        Post(InputKind.PointerDown, slot);
        Post(InputKind.PointerMove, end);
        Assert.True(Hud.Aim.Object.ActiveSelf && Hud.Part("AimCancel")!.ActiveSelf);
        Post(InputKind.PointerUp, end);

        Assert.False(Hud.Aim.Object.ActiveSelf || Hud.Part("AimCancel")!.ActiveSelf);
        Assert.Equal(cancel ? [] : [CommandType.UseItem], SentTypes);
        Assert.All(Sent, use => Assert.True(use.V.Z > Hud.HeroPos.Z + 10f));
    }

    [Fact]
    public void An_aim_at_a_point_without_an_area_can_still_be_seen()
    {
        GiveItem("item_branches");
        Post(InputKind.PointerDown, CentreOf("Items/Slot0"));
        Post(InputKind.PointerMove, CentreOf("Items/Slot0") + new Vector2(0, 200));

        Assert.True(Hud.Aim.Object.Find("Circle")!.LocalScale.X > 1f);
    }

    [Theory]
    [InlineData(InputKind.PointerCancel, Input.LeftMouse, 0f)]
    [InlineData(InputKind.PointerCancel, Input.LeftMouse, 200f)]
    [InlineData(InputKind.PointerDown, Input.RightMouse, 200f)]
    public void A_press_that_is_taken_away_or_called_off_sends_nothing(InputKind ending, int pointer, float dragged)
    {
        GiveItem("item_blink");
        var end = CentreOf("Items/Slot0") + new Vector2(0, dragged);
        Post(InputKind.PointerDown, CentreOf("Items/Slot0"));
        Post(InputKind.PointerMove, end);

        Post(ending, end, pointer);
        Assert.False(Hud.Aim.Object.ActiveSelf || Hud.Part("AimCancel")!.ActiveSelf);
        Post(InputKind.PointerUp, end);

        Assert.Empty(Sent);
    }

    [Theory]
    [InlineData("item_tango")]
    [InlineData("item_ward_observer")]
    public void An_item_aimed_at_an_ally_is_sent_with_that_ally(string name)
    {
        GiveItem(name);
        var ally = MatchServer.Players[1].Hero!;
        ally.Teleport(Hero.Position + Vector3.UnitZ * KelvoUnits.U(150));
        GameWorld.Instance!.Step();
        Sync();
        Wait(0.5f);

        float drag = FullDrag * Screen.Width / MobileUi.W * 150 / Hud.Hero.Items.Bag[0]!.Aim.Distance;
        Drag(CentreOf("Items/Slot0"), CentreOf("Items/Slot0") + new Vector2(0, drag));

        Assert.Equal(ally.Id, Assert.Single(Sent).B);
    }

    [Theory]
    [InlineData("Actions/ItemButtons/Item0")]
    [InlineData("Items/Slot0")]
    public void An_item_that_waits_for_a_tree_is_lit_until_the_next_click_on_the_ground(string button)
    {
        GiveItem("item_tango");
        var ring = Hud.Part(button + "/State")!.Get<Graphic>()!;
        Click(CentreOf("Items/Slot0"));
        Wait(0.1f);
        Assert.True(ring.Enabled);

        Click(OpenGround);
        Wait(0.1f);
        Assert.False(ring.Enabled);
    }

    [Fact]
    public void An_item_that_is_sold_while_it_waits_for_a_tree_takes_no_click()
    {
        GiveItem("item_tango");
        Click(CentreOf("Items/Slot0"));
        Wait(0.1f);
        Hero.Items.Sell(Hero.Items.Bag[0]);
        Sync();

        Click(OpenGround);
        Assert.Equal([CommandType.Move], SentTypes);
    }

    [Fact]
    public void The_harpoon_aimed_at_a_tree_with_no_enemy_near_pulls_its_owner_there()
    {
        const float Share = 0.6f;
        Hero.Object.Get<BotBrain>()!.Enabled = false;
        GiveItem("item_harpoon");
        var reach = Vector3.UnitZ * KelvoUnits.U(Share * Hud.Hero.Items.Bag[0]!.Aim.Distance);
        var tree = Trees.All.Where(tree => KelvoNav.Walkable(tree.Position - reach))
            .MinBy(tree => Vector3.Distance(tree.Position, Hero.Position))!;
        Hero.Teleport(tree.Position - reach);
        Hero.Object.Get<BotBrain>()!.Enabled = false;
        GameWorld.Instance!.Step();
        Sync();
        Wait(0.5f);

        Drag(CentreOf("Items/Slot0"), CentreOf("Items/Slot0") + new Vector2(0, Share * FullDrag * Screen.Width / MobileUi.W));
        MatchServer.Submit(MatchServer.Players[0].Id, Assert.Single(Sent));
        for (int step = 0; step < 60; step++)
            GameWorld.Instance.Step();

        Assert.Equal(GameCommand.UseItemOnTree(0, tree.Index), Sent[0]);
        Assert.InRange(KelvoUnits.Flat(Hero.Position, tree.Position), 0, 250);
    }

    [Fact]
    public void A_tap_of_the_distiller_heals_its_owner()
    {
        GiveItem("item_essence_distiller");
        Hero.Items.Bag[0]!.Charges = 1;
        Click(CentreOf("Items/Slot0"));

        MatchServer.Submit(MatchServer.Players[0].Id, Assert.Single(Sent));
        for (int step = 0; step < 10; step++)
            GameWorld.Instance!.Step();

        Assert.NotNull(Hero.Find<DistillerHeal>());
    }

    [Fact]
    public void A_right_click_on_the_large_map_does_nothing()
    {
        Hud.OpenScreen("map");
        var middle = At("Overlays/Map/MapFrame").ScreenArea.Center;
        Post(InputKind.PointerDown, middle, Input.RightMouse);
        Post(InputKind.PointerUp, middle, Input.RightMouse);
        Assert.Empty(Sent);

        Click(middle);
        Assert.Equal([CommandType.Ping], SentTypes);
    }

    [Fact]
    public void Quick_buy_opens_the_shop_for_an_item_that_is_not_sold_here()
    {
        var secret = ItemDef.All.Values.First(item => item.SecretShop && item.Components.Count == 0);
        Hero.AddGold(secret.Cost);
        Hud.QuickItem = secret.Name;
        Sync();

        Click(CentreOf("QuickBuy"));

        Assert.Empty(Sent);
        Assert.True(Hud.PanelOpen);
    }

    [Theory]
    [InlineData("Enchantment")]
    [InlineData("AimCancel")]
    public void Six_item_buttons_leave_room_for(string part)
    {
        Screen.SetSize(2340, 1080);
        foreach (string item in (string[])["blink", "black_king_bar", "force_staff", "cyclone", "phase_boots", "flask"])
            GiveItem("item_" + item);

        var area = Hud.Part(part)!.ScreenArea;
        Assert.All(Hud.Part("Actions/ItemButtons")!.Children.Where(button => button.ActiveSelf), button =>
        {
            var centre = button.ScreenArea.Center;
            float gap = Vector2.Distance(Vector2.Clamp(centre, area.Min, area.Max), centre) - button.ScreenArea.Width / 2;
            Assert.True(gap > 15f, button.Name);
        });
    }

    [Fact]
    public void What_the_more_button_brings_out_lies_above_the_other_buttons()
    {
        Screen.SetSize(3440, 1440);
        foreach (string item in (string[])["blink", "black_king_bar", "force_staff", "cyclone", "phase_boots", "flask"])
            GiveItem("item_" + item);
        Hero.AddAbility(GameData.Ability("lina_dragon_slave")!, level: 1, order: 90);
        Sync();

        Click(CentreOf("Actions/ItemButtons/More"));

        Assert.True(Hand.CanReach(Hud.Part("Actions/Arc/lina_dragon_slave")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_item_menu_sells_only_the_item_it_was_opened_for(bool replaced)
    {
        GiveItem("item_blink");
        var slot = Hud.Part("Items/Slot0")!.ScreenArea.Center;
        Post(InputKind.PointerDown, slot);
        Wait(0.6f);
        Post(InputKind.PointerUp, slot);
        var sell = At("ItemMenu/Panel/Row0").ScreenArea.Center;
        if (replaced)
        {
            Hero.Items.Sell(Hero.Items.Bag[0]);
            GiveItem("item_blink");
        }

        Click(sell);

        Assert.Equal(!replaced, Sent.Contains(GameCommand.Sell(0)));
    }

    [Fact]
    public void The_item_menu_offers_no_sale_of_what_a_teammate_bought()
    {
        Hero.Items.Receive(new Item(ItemDef.Get("item_blink")!, MatchServer.Players[1].Hero!));
        Sync();
        var slot = CentreOf("Items/Slot0");
        Post(InputKind.PointerDown, slot);
        Wait(0.6f);
        Post(InputKind.PointerUp, slot);

        Assert.Equal("Выложить", TextOf(At("ItemMenu/Panel/Row0")));
    }

    [Fact]
    public void Leaving_the_scene_with_a_finger_on_a_slot_builds_and_sends_nothing()
    {
        GiveItem("item_blink");
        Post(InputKind.PointerDown, Hud.Part("Items/Slot0")!.ScreenArea.Center);
        Wait(0.6f);

        Hud.Object.Destroy();
        Post(InputKind.PointerUp, OpenGround);

        Assert.Null(Hud.Root.Find("ItemMenu"));
        Assert.Empty(Sent);
    }

    [Fact]
    public void Quick_buy_offers_the_next_missing_part_of_a_pinned_item_that_is_too_dear()
    {
        var goal = ItemDef.Get("item_magic_wand")!;
        GiveItem(goal.Components[0]);
        Hero.SpendGold(Hero.Gold - ItemDef.Get(goal.Components[1])!.Cost);
        Hud.QuickItem = goal.Name;
        Sync();

        Click(Hud.Part("QuickBuy")!.ScreenArea.Center);

        Assert.StartsWith("2/", TextOf(Hud.Part("QuickBuy/Info")!));
        Assert.Equal(GameCommand.Buy(goal.Components[1]), Assert.Single(Sent));
    }

    [Theory]
    [InlineData(1280, 720, 1f)]
    [InlineData(1920, 1080, 1.25f)]
    [InlineData(2340, 1080, 1f)]
    [InlineData(2340, 1080, 1.25f)]
    [InlineData(3440, 1440, 0.8f)]
    [InlineData(1024, 768, 1f)]
    public void After_a_resize_every_button_of_a_full_hud_is_on_screen_and_uncovered(int width, int height, float scale)
    {
        foreach (string item in (string[])["blink", "black_king_bar", "force_staff", "cyclone", "phase_boots", "flask"])
            GiveItem("item_" + item);
        Screen.SetSize(width, height);
        Hud.SetScale(scale);
        Sync();

        List<UiComponent> controls = [];
        Hud.Controls.Object.GetAllInChildren(controls);
        Assert.All(controls.Where(control => control is HudAimControl or HudHoldButton or Button), control =>
        {
            var area = control.Rect.ScreenArea;
            Assert.True(Screen.SafeArea.Contains(area.Min) && Screen.SafeArea.Contains(area.Max), $"{control.Object.Name} is off screen");
            Assert.True(Hand.CanReach(control.Rect), $"{control.Object.Name} is covered");
        });
    }

    [Fact]
    public void A_hud_with_nothing_new_to_show_makes_no_garbage()
    {
        GiveItem("item_blink");
        Hud.Toast("тост");
        for (int i = 0; i < 20; i++)
            RunUnchangedFrame();

        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 50; i++)
            RunUnchangedFrame();

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void Equal_refusals_are_one_toast_and_equal_events_are_two_and_the_oldest_makes_room()
    {
        Hud.Toast("1");
        Hud.Refuse("2");
        Hud.Refuse("2");
        Hud.Toast("3");
        Hud.Toast("4");
        Hud.Toast("4");
        Assert.Equal(["2", "3", "4", "4"], Toasts);

        Wait(4f);
        Assert.Empty(Toasts);
    }

    [Fact]
    public void Over_a_sheet_lies_only_the_latest_toast()
    {
        Hud.Refuse("1");
        Hud.Toast("2");
        Hud.OpenScreen("score");
        Frame(0f);
        Assert.Equal(["2"], Toasts);

        Hud.Refuse("1");
        Frame(0f);
        Assert.Equal(["1"], Toasts);

        Hud.Close(At("Overlays/Score").Get<MobilePanel>()!);
        Frame(0f);
        Assert.Equal(["1", "2"], Toasts);
    }

    private static void RunUnchangedFrame()
    {
        FrameLoop.Run(0f);
        Canvases.Refresh();
    }
}
