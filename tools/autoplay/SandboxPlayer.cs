/*
 * Runs the sandbox's controls in a fixed order and checks each against what the client then shows.
 * The steps lean on each other: Fight creates the enemy from which ChangeHero walks away, and
 * Pause lets the clock run again before SpeedUp measures it. The private Tap waits out the
 * server's answer, so that an Expect right after it sees the result; leaving uses Hand.Tap
 * directly, and the caller waits for the menu.
 */
using System.Collections;
using static Kelvo.Tools.Script;

namespace Kelvo.Tools;

/// <summary>Tries a hero out with the mouse alone: spawns an enemy, casts at it, pauses, speeds up, changes the hero and leaves.</summary>
internal sealed class SandboxPlayer(MobileHud hud, Album album)
{
    /// <summary>Seconds in which an answer crosses even the worst of the simulated networks.</summary>
    private const float Answered = 1.5f;

    public IEnumerator Play()
    {
        Expect(GameClient.Mode == MatchMode.Demo && GameClient.Players.Count == 1, "Это не проба героя");
        yield return Tap("HeroDemoButton");
        yield return Fight();
        yield return Pause();
        yield return SpeedUp();
        yield return ChangeHero();
        yield return Hand.Tap(Find("QuitDemo_Button"));
    }

    private IEnumerator Fight()
    {
        yield return Tap("MaxLevelUpSelectedHeroes_Button");
        yield return Tap("Enemy_Button");
        Expect(hud.Hero.Level > 1 && GameClient.DemoUnits.Count == 1, "Уровень не выдан или враг не создан");

        // The list is copied because frames pass between the taps, and a change to the buttons
        // meanwhile would break the loop.
        foreach (var button in hud.AbilityButtons.ToList())
        {
            yield return Hand.Tap(button.Rect);
            yield return new WaitRealSeconds(Answered);
        }

        Expect(hud.Hero.Abilities.Exists(ability => ability.CooldownLeft > 0f), "Герой ничего не применил");
        album.Take("sandbox");
    }

    private IEnumerator Pause()
    {
        yield return Tap("PauseDemo_Button");
        // Tap has already waited for the answer, so the clock should stand by now and can be
        // compared exactly.
        float stoppedAt = GameClient.MatchTime;
        yield return new WaitRealSeconds(Answered);
        Expect(GameClient.MatchTime == stoppedAt, "Пауза не остановила время");
        Expect(Find("PauseDemo_Button").Get<Image>()!.Sprite == MobileUi.S("btn_gold"), "Кнопка паузы не горит");

        yield return Tap("PauseDemo_Button");
        Expect(GameClient.MatchTime > stoppedAt, "После паузы время стоит");
    }

    private IEnumerator SpeedUp()
    {
        const float Seconds = 5f;
        yield return Tap("Global_ButtonCategory/More");
        yield return Tap("TimeScalePlus");
        float before = GameClient.MatchTime;
        yield return new WaitRealSeconds(Seconds);
        // Rounding allows for frames and network delay: a gain of 9.6 seconds in 5 gives 1.92 and
        // passes as 2, while an unchanged speed gives about 1 and fails.
        Expect(MathF.Round((GameClient.MatchTime - before) / Seconds) == 2f, "Время не пошло вдвое быстрее");
        yield return Tap("Global_ButtonCategory/More");
    }

    private IEnumerator ChangeHero()
    {
        string other = GameBootstrap.Playable.First(hero => hero != hud.Hero.Npc);
        yield return Tap("SpawnHero");
        yield return Tap("HeroPicker/" + other);
        yield return Tap("ChangeMyHero_Button");
        // The camera is checked along with the hero, because AwayFromEnemy turns a place in the
        // world into a screen point through it.
        Expect(hud.Hero.Npc == other && hud.Rig.Target == ClientWorld.Me?.View, "Герой не сменился или камера не с ним");

        var start = hud.HeroPos;
        yield return Hand.Tap(AwayFromEnemy());
        yield return new WaitRealSeconds(Answered);
        Expect(Vector3.Distance(start, hud.HeroPos) > 1f, "Новый герой не идёт");
        album.Take("changed");
    }

    /// <summary>A point on the screen where a tap sends the hero off; near the enemy's figure it would be an attack.</summary>
    private Vector2 AwayFromEnemy()
    {
        // With the hero at 2 and the enemy at 5 on one axis, the direction is -1 and the point
        // lies at 2 - 5 = -3, on the far side from the enemy.
        const float Stride = 5f;
        var enemy = ClientWorld.Get(GameClient.DemoUnits[0])!;
        var away = Vector3.Normalize((hud.HeroPos - enemy.ViewPos).Flat());
        return hud.Rig.Cam.WorldToScreenPoint(hud.HeroPos + Stride * away).AsVector2();
    }

    private IEnumerator Tap(string path)
    {
        yield return Hand.Tap(Find(path));
        yield return new WaitRealSeconds(Answered);
    }

    /// <summary>
    /// Tries the path from each shown element in turn, the root included, and takes the first hit.
    /// A path can therefore start at any level, as "HeroPicker/" does, without the names above it.
    /// </summary>
    private UiRect Find(string path) => Descendants(hud.Root).Select(parent => parent.Find(path)).OfType<UiRect>().FirstOrDefault()
        ?? throw new InvalidOperationException($"На экране нет «{path}».");
}
