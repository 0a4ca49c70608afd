namespace Kelvo.Ui;

/// <summary>The voice over one hero selection. Each of its lines is said once.</summary>
internal sealed class PickAnnouncer
{
    private readonly Queue<(float SecondsLeft, string Line)> countdown = new([(10, MenuAudio.AnnPick10), (5, MenuAudio.AnnPick5)]);
    private SoundHandle? opening;

    public static void Confirm(HeroDef? hero)
    {
        MenuAudio.Ui(MenuAudio.LockIn);
        MenuAudio.Voice(hero?.S("HeroSelectSoundEffect"));
        MenuAudio.Voice(hero?.S("PickSound"));
    }

    public void Begin() => opening = MenuAudio.Voice(MenuAudio.AnnAllPick);

    public void Follow(RulesView view, bool locked)
    {
        if (opening is { } line && !KelvoSound.IsPlaying(line))
        {
            opening = null;
            MenuAudio.Voice(MenuAudio.AnnSelectHero[Dice.Range(0, MenuAudio.AnnSelectHero.Length)]);
        }

        bool isUrged = !locked && view is { State: GameState.HeroSelection, Pick: HeroPickState.ApSelect };
        if (isUrged && countdown.TryPeek(out var next) && view.StateLeft <= next.SecondsLeft)
            MenuAudio.Voice(countdown.Dequeue().Line);
    }
}
