namespace Kelvo.Sim;

/// <summary>A map object that a hero walks up to and channels at. Its sound lasts no longer than the channel.</summary>
public abstract class ChannelledObject : MapObject
{
    private readonly Dictionary<HeroUnit, int> sounds = [];

    protected abstract string ChannelSound { get; }

    public bool IsUsedBy(HeroUnit hero) => sounds.ContainsKey(hero);

    public override void ChannelStarted(HeroUnit hero) => sounds[hero] = SimFx.Sound(ChannelSound, Position, hero);

    public override void Interact(HeroUnit hero) => StopSound(hero);

    public override void InteractInterrupted(HeroUnit hero) => StopSound(hero);

    private void StopSound(HeroUnit hero)
    {
        if (sounds.Remove(hero, out int sound))
            SimFx.StopSound(sound);
    }
}
