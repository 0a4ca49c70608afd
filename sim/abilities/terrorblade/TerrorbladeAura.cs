namespace Kelvo.Sim;

/// <summary>Keeps a modifier on the hero and on his illusions near him; theirs lingers a moment when they stray.</summary>
public abstract class TerrorbladeAura<T> : KitModifier where T : Modifier, new()
{
    private const float HeroLinger = 0.2f;
    private const float IllusionLinger = 1.1f;

    public override float ThinkInterval => 0.1f;

    protected abstract float Radius { get; }
    protected abstract bool ReachesReflections { get; }

    public override bool DispellableBy(bool strong) => false;

    public override void OnCreated() => OnThink();

    public override void OnThink()
    {
        Apply<T>(Parent, HeroLinger);
        using var allies = Allies(Parent.Position, Radius);
        foreach (var ally in allies)
        {
            if (Kit.OwnIllusion(ally, Parent) && (ReachesReflections || !TerrorbladeReflection.IsReflection(ally)))
                Apply<T>(ally, IllusionLinger);
        }
    }
}
