namespace Kelvo.Sim;

/// <summary>One of two gates; a hero who channels at it for some mana steps out of the other.</summary>
public sealed class TwinGate : ChannelledObject
{
    public const string ChannelFx = "particles/base_static/team_portal_chanelling.qpcf";
    public const string ArriveFx = "particles/base_static/team_portal_active.qpcf";

    /// <summary>How far in front of the other gate a hero arrives.</summary>
    public const float ArriveOffset = 200;

    private readonly Dictionary<HeroUnit, (int Effect, float Paid)> channeling = [];
    private float channel = 4;
    private float castRange = 200;
    private float manaCost = 30;

    public override MapObjectKind Kind => MapObjectKind.TwinGate;
    public override float InteractRange => castRange;

    public TwinGate? Other
    {
        get
        {
            foreach (var candidate in All)
            {
                if (candidate is TwinGate gate && gate != this)
                    return gate;
            }

            return null;
        }
    }

    protected override string ChannelSound => "TwinGate.Channel";

    /// <summary>Where those arrive who come out of this gate: on its side that looks to the middle of the map.</summary>
    private Vector3 Exit => Position + Kit.Direction(-Position, Vector3.UnitZ) * KelvoUnits.U(ArriveOffset);

    public float CostFor(HeroUnit hero) => hero.MaxMana > 0 ? manaCost : 0;

    public override float ChannelTime(HeroUnit hero) => channel;

    public override CommandResult CanInteract(HeroUnit hero)
    {
        if (Other is null)
            return CommandResult.Failed;
        return hero.Mana >= CostFor(hero) ? CommandResult.Ok : CommandResult.NoMana;
    }

    public override void ChannelStarted(HeroUnit hero)
    {
        base.ChannelStarted(hero);
        float paid = hero.SpendMana(CostFor(hero)) ? CostFor(hero) : 0;
        channeling[hero] = (hero.Fx.At(ChannelFx, Position), paid);
    }

    public override void InteractInterrupted(HeroUnit hero)
    {
        base.InteractInterrupted(hero);
        if (!channeling.Remove(hero, out var passage))
            return;

        SimFx.Release(passage.Effect);
        hero.GiveMana(passage.Paid);
        SimFx.Sound("TwinGate.Channel.End", Position, hero);
    }

    public override void Interact(HeroUnit hero)
    {
        base.Interact(hero);
        if (channeling.Remove(hero, out var passage))
            SimFx.Release(passage.Effect);
        if (Other is not { } other)
            return;

        hero.Teleport(other.Exit);
        Projectiles.Dodge(hero);
        hero.Fx.At(ArriveFx, other.Position);
        hero.PlaySound("TwinGate.Teleport.Appear");
    }

    protected override void OnStart()
    {
        if (Kind.Use() is not { } def)
            return;

        channel = def.Value("AbilityChannelTime", 1);
        castRange = def.CastRange(1);
        manaCost = def.ManaCost(1);
    }
}
