namespace Kelvo.Client;

/// <summary>The sounds that the simulation has started, by its ids.</summary>
internal sealed class PresentedSounds
{
    private const int PruneAbove = 64;

    private readonly Dictionary<int, SoundHandle> byId = new(2 * PruneAbove);

    public IReadOnlyDictionary<int, SoundHandle> ById => byId;

    public void Play(in SimEvent e)
    {
        if (WasPredicted(e))
            return;

        var source = LocalPresenter.Anchor(e.Entity, null);
        byId[e.Id] = KelvoSound.Play(e.Name, source?.Position ?? e.Pos, source, true);
        if (byId.Count <= PruneAbove)
            return;

        foreach (var (id, sound) in byId)
        {
            if (!KelvoSound.IsPlaying(sound))
                byId.Remove(id);
        }
    }

    public void Stop(int id)
    {
        if (byId.Remove(id, out var sound))
            KelvoSound.Stop(sound);
    }

    public void Clear()
    {
        foreach (int id in byId.Keys)
            Stop(id);
    }

    private static bool WasPredicted(in SimEvent e) => e.Entity == ClientWorld.LocalHero
        && e.Name?.EndsWith(AttackSounds.PreAttackSuffix, StringComparison.Ordinal) == true
        && GameClient.OwnMove?.Actions.SwallowPreAttack() == true;
}
