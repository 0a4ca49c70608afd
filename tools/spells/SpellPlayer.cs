/*
 * Drives a match from a routine that OnStart begins: for each hero PlayAll loads a match, builds a
 * range and passes lists of spells to TryEach, which resets the range, casts, takes pictures and
 * then tries whatever new buttons appeared. All input goes through Cast, which taps or drags the
 * HUD and waits for the hero's SpellUsed event to put the spell's name into lastUsed. The HUD and
 * the range belong to the current match, so PlayAll must set both before any other step runs.
 */
using System.Collections;
using static Kelvo.Tools.Script;

namespace Kelvo.Tools;

/// <summary>
/// Plays one hero after the other on a <see cref="SpellRange"/>: casts each spell with the mouse, then those that the scepter and the
/// shard bring or change, and at last teaches every ability from the hero panel. A spell that does not go off is an error.
/// </summary>
internal sealed class SpellPlayer(List<string> heroes, Album album) : Component
{
    /// <summary>How far a drag goes for the whole range, in the HUD's units.</summary>
    private const float FullDrag = 170;

    /// <summary>Game units from the hero to where spells are aimed.</summary>
    private const float AimDistance = 400;

    private const float Settle = 0.7f;
    private const float LongestCastPoint = 3;

    /// <summary>The pauses between a spell's going off and its pictures.</summary>
    private static readonly float[] Pauses = [0.2f, 0.6f, 0.9f, 1];

    private Routine? routine;
    private MobileHud hud = null!;
    private SpellRange range = null!;
    private string? lastUsed;
    private int casts;

    /// <summary>
    /// False before OnStart too, since a null routine does not match the pattern.
    /// </summary>
    public bool Done => routine is { IsRunning: false };

    private List<AbilityDef> OnButtons => [.. hud.AbilityButtons.Where(button => button.Castable).Select(button => button.Slot.Def!)];

    protected override void OnStart() => routine = Routines.Start(this, PlayAll());

    /// <summary>
    /// Goes by the game data: a spell counts once it has a non-empty description for either
    /// upgrade, and a missing text falls back to "".
    /// </summary>
    private static bool IsUpgraded(AbilityDef spell) => ((string[])["scepter", "shard"])
        .Any(upgrade => GameData.Localize($"KELVO_Tooltip_ability_{spell.Name}_{upgrade}_description", "") != "");

    private IEnumerator PlayAll()
    {
        foreach (string hero in heroes)
        {
            AppFlow.StartMatch(new MatchSetup { Mode = MatchMode.BotsSolo, Hero = hero, Team = Team.Radiant });
            // From the second hero on, the previous match's HUD has to be gone first, or its
            // buttons would be taken for the new ones.
            yield return Until(() => !LoadingScreen.Visible && !Exists(hud) && Exists(GameBootstrap.Instance?.Hud), "Матч не загрузился.");
            hud = GameBootstrap.Instance!.Hud!;
            range = new SpellRange();
            range.Hero.Controller!.SpellUsed += slot => lastUsed = slot.Def.Name;
            casts = 0;
            yield return Prepare();

            var plain = Spells();
            yield return TryEach(plain, "");
            range.Upgrade();
            yield return Prepare();
            // Recasts only what the upgrade brought or changes: if A and B were there before, C is
            // new and only B has an upgrade text, this gives B and C.
            yield return TryEach(Spells().FindAll(spell => !plain.Contains(spell) || IsUpgraded(spell)), "-upgraded");
            yield return TeachFromThePanel();
            Console.WriteLine($"{hero}: {casts} casts");
        }
    }

    /// <summary>
    /// Invoker's spells are read from the ability slots, because they reach a button only after
    /// TryEach has invoked them.
    /// </summary>
    private List<AbilityDef> Spells() => InvokerInvoke.Of(range.Hero) is null
        ? OnButtons
        : [.. range.Hero.Abilities.Where(slot => slot.Logic is InvokerSpell).Select(slot => slot.Def)];

    private IEnumerator Prepare()
    {
        range.Reset();
        yield return new WaitRealSeconds(2 * Settle);
    }

    private IEnumerator TryEach(List<AbilityDef> spells, string suffix)
    {
        foreach (var spell in spells)
        {
            yield return Prepare();
            // Has to come before ButtonOf and Cast, which look for the spell among the buttons.
            if (InvokerInvoke.Recipe(spell.Name) is { } recipe)
                yield return Invoke(recipe);
            // A slot without logic matches neither pattern and so is not refused. A refused spell
            // is skipped only if its button takes no aim; an aimed one is still cast.
            bool refused = range.Hero.Ability(spell.Name)!.Logic is { CastFiltered: true } or { CanCast: false };
            if (refused && ButtonOf(spell.Name).Kind == AimKind.None)
                continue;

            // Taken after the invoking, so that the invoked spell does not count as its own
            // companion.
            var before = OnButtons;
            yield return Cast(spell.Name);
            // The pauses add up, so the pictures come about 0.2, 0.8, 1.7 and 2.7 seconds after
            // the cast, numbered 0 to 3.
            foreach (var (moment, pause) in Pauses.Index())
            {
                yield return new WaitRealSeconds(pause);
                album.Take($"{spell.Name}{suffix}-{moment}");
            }
            yield return TryCompanions(before);
        }
    }

    /// <summary>Casts what the last spell has put on the buttons: a stop, toggles, or a borrowed kit.</summary>
    private IEnumerator TryCompanions(List<AbilityDef> before)
    {
        // The switch back ends the borrowed kit, so it comes last.
        foreach (var companion in OnButtons.Except(before).OrderBy(spell => range.Hero.Def.Abilities.Contains(spell.Name)))
        {
            // The loop's list was fixed before its first cast, and each cast can change the
            // buttons, so a companion that has gone meanwhile is passed over.
            if (!OnButtons.Contains(companion) || range.Hero.Ability(companion.Name)!.Logic!.CastFiltered)
                continue;
            range.Hero.RestoreFull();
            yield return Cast(companion.Name);
            yield return new WaitRealSeconds(Settle);
            album.Take(companion.Name);
            yield return Until(() => !range.Hero.Orders.IsCasting, "Заклинание не кончается.");
        }
    }

    /// <summary>
    /// Orbs go through Cast like spells, so a recipe of three letters adds four to casts.
    /// </summary>
    private IEnumerator Invoke(string recipe)
    {
        foreach (char orb in recipe)
            yield return Cast(InvokerInvoke.Of(range.Hero)!.OrbSlot(orb)!.Def.Name);
        yield return Cast("invoker_invoke");
        yield return new WaitRealSeconds(Settle);
    }

    private HudAbilityButton ButtonOf(string spell) => hud.AbilityButtons.First(button => button.Slot.Def!.Name == spell);

    private IEnumerator Cast(string spell)
    {
        // Without this, the same orb twice in a row would pass on the first one's event.
        lastUsed = null;
        var button = ButtonOf(spell);
        var slot = button.Slot;
        // An aim distance of 800 gives 0.5, one of 1600 gives 0.25 and is raised to 0.3, and one
        // of 400 or less gives 1. The inner Max keeps a distance of 0 from dividing by zero.
        float share = Math.Clamp(AimDistance / Math.Max(1, slot.Aim.Distance), 0.3f, 1);
        switch (button.Kind)
        {
            case AimKind.None or AimKind.Area:
                yield return Hand.Tap(button.Rect);
                break;
            case AimKind.Global:
                yield return Hand.Tap(button.Rect);
                var onScreen = Camera.Main!.WorldToScreenPoint(hud.HeroPos + Vector3.UnitX * KelvoUnits.U(AimDistance));
                yield return Hand.Tap(new Vector2(onScreen.X, onScreen.Y));
                break;
            // Takes two drags from the same button; the second runs diagonally for about 0.71 of
            // the full range, whatever the spell's distance.
            case AimKind.Vector:
                yield return Drag(button, Vector2.UnitX * share);
                yield return Drag(button, Vector2.One / 2);
                break;
            default:
                // Friendly spells are dragged the other way because SpellRange puts the friend at
                // negative X and the foes at positive X.
                yield return Drag(button, Vector2.UnitX * (slot.Def!.TeamMask == TargetTeam.Friendly ? -share : share));
                break;
        }

        for (float end = Time.Unscaled + LongestCastPoint; lastUsed != spell && Time.Unscaled < end;)
            yield return null;
        Expect(lastUsed == spell, $"«{spell}» не применяется");
        casts++;
    }

    private IEnumerator Drag(HudAbilityButton button, Vector2 aim) =>
        Hand.Drag(button.Rect, button.Rect.ScreenArea.Center + aim * FullDrag * hud.CanvasScale);

    private IEnumerator TeachFromThePanel()
    {
        yield return Prepare();
        // One point for each ability is enough, as each plus is tapped once.
        range.Hero.GrantSkillPoints(range.Hero.Abilities.Count);
        yield return Hand.Tap(hud.Part("Level")!);
        yield return new WaitRealSeconds(Settle);
        var pluses = Descendants(hud.Overlays).FindAll(element => element.Name == "Plus" && Hand.CanReach(element));
        Expect(pluses.Count > 0, "В панели героя нечему учиться");
        foreach (string shown in pluses.ConvertAll(plus => plus.Object.Parent!.Name))
        {
            var slot = range.Hero.Ability(shown)!;
            int level = slot.Level;
            // Searched for again by name, since learning may have changed the panel since the
            // pluses were collected.
            yield return Hand.Tap(Descendants(hud.Overlays).First(card => card.Name == shown).Find("Plus")!);
            yield return new WaitRealSeconds(Settle);
            Expect(slot.Level == level + 1, $"«+» у «{shown}» учит не его");
        }
    }
}
