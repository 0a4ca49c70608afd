namespace Kelvo.Sim;

/// <summary>Hangs a web in which the hero and her brood run, heal and pass everything. Near another web any distance will do.</summary>
[Ability("broodmother_spin_web")]
public sealed class BroodmotherSpinWeb : KitAbility
{
    public const float Unlimited = 100_000;

    private const string CastFx = "particles/units/heroes/hero_broodmother/broodmother_spin_web_cast.qpcf";
    private const float LinkRange = 2400;

    public BroodmotherWebs? Webs => BroodmotherWebs.Of(Owner);
    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"), TapSelf: true);

    public override float CastRangeAt(Vector3 point, float standard) =>
        KelvoUnits.Flat(Owner.Position, point) > standard && Webs?.Near(point, LinkRange) == true ? Unlimited : standard;

    public override void OnSpellStart()
    {
        var center = AimPoint(CastRangeAt(AimWorld ?? Owner.Position, CastRange));
        if (Webs is null)
            Leave(new BroodmotherWebs(), center);
        Webs!.Add(center, Math.Max(1, (int)V("count")));
        Fx.From(CastFx, Owner, Attachments.Attack1).Point(1, center).Value(2, V("radius"));
        Owner.PlaySound("Hero_Broodmother.SpinWebCast");
    }

    protected override void OnLevelChanged() => Webs?.Reload();
}

/// <summary>All webs of one hero. They stay through her death and the loss of the ability; enemies are shown those they can see.</summary>
public sealed class BroodmotherWebs : ThinkerLogic
{
    private const string WebFx = "particles/units/heroes/hero_broodmother/broodmother_web.qpcf";
    private const float AuraLinger = 0.2f;
    private const int FirstThreadPoint = 10;
    private const int MaxThreads = 8;

    /// <summary>Goes along to the effect, which makes nothing of it so far.</summary>
    private static readonly Vector3 SpareValue = new(5528, 5000, 256);

    private static readonly List<BroodmotherWebs> all = [];

    /// <summary>Oldest first.</summary>
    private readonly List<Web> webs = [];

    private Pulse sighting = new(0.25f);
    private Pulse keepAlive = new(60);
    private float shownRadius;
    private float shownAt;

    public float Radius => V("radius");
    public override float ThinkInterval => EveryStep;
    public override bool OutlivesAbility => true;

    public static BroodmotherWebs? Of(Unit hero)
    {
        foreach (var webs in all)
        {
            if (webs.Caster == hero)
                return webs;
        }
        return null;
    }

    public bool Near(Vector3 point, float distance) => webs.Exists(web => KelvoUnits.Flat(web.Center, point) <= distance);

    /// <summary>Hangs a web; the oldest ones go to keep the limit.</summary>
    public void Add(Vector3 center, int limit)
    {
        while (webs.Count >= limit)
        {
            webs[0].Drop();
            webs.RemoveAt(0);
        }
        var web = new Web(center);
        webs.Add(web);
        web.OwnEffect = Show(web, Team);
        web.Sound = SimFx.Sound("Hero_Broodmother.WebLoop", center, team: Team);
        foreach (var each in webs)
        {
            ShowThreads(each, each.OwnEffect);
            ShowThreads(each, each.FoeEffect);
        }
    }

    /// <summary>Brings the webs and those who stand in them up to the ability's level.</summary>
    public void Reload()
    {
        foreach (var web in webs)
        {
            new Fx(web.OwnEffect).Value(1, Radius);
            new Fx(web.FoeEffect).Value(1, Radius);
        }
        foreach (var unit in Unit.All)
            unit.Find<BroodmotherSpinWebBuff>(Caster)?.OnRefresh();
    }

    public override void OnCreated()
    {
        all.Add(this);
        AtRemoval(() => all.Remove(this));
        shownRadius = Radius;
        shownAt = SimTime.Now;
    }

    public override void OnThink()
    {
        var owner = Caster!;
        float radius = Radius;
        if (radius != shownRadius || MatchServer.LastBoundAt >= shownAt)
            ShowAnew(radius);
        foreach (var unit in Unit.All)
        {
            bool hers = unit == owner || BroodmotherFx.OwnSpider(unit, owner) || Kit.OwnIllusion(unit, owner);
            if (hers && unit.IsAlive && Inside(unit, radius))
                BroodmotherFx.Keep<BroodmotherSpinWebBuff>(unit, owner, Ability, AuraLinger);
        }
        if (sighting.IsDue())
            ShowToFoes();
        if (keepAlive.IsDue())
            KeepEffectsAlive();
    }

    public override void OnDestroy()
    {
        foreach (var web in webs)
            web.Drop();
    }

    [ClearAtWorldStart]
    private static void Reset() => all.Clear();

    /// <summary>The effect reads a zero as "no thread", so no coordinate of a real one may be near it.</summary>
    private static Vector3 ThreadEnd(Vector3 center)
    {
        var end = SimFx.SourceVector(center);
        return new Vector3(NonZero(end.X), NonZero(end.Y), NonZero(end.Z));

        static float NonZero(float value) => MathF.Abs(value) < 1 ? 1 : value;
    }

    private bool Inside(Unit unit, float radius)
    {
        foreach (var web in webs)
        {
            if (unit.WithinRadius(web.Center, radius))
                return true;
        }
        return false;
    }

    private Fx Show(Web web, Team audience) => Fx.At(WebFx, web.Center, onlyTeam: audience)
        .Point(0, web.Center).Value(1, Radius).Value(2, SpareValue).Bind(3, Caster!, Attachments.HitLocation);

    /// <summary>
    /// The rim of a web that hangs already cannot grow, and who returns to the match has been shown none. Enemies get theirs with the
    /// next sighting.
    /// </summary>
    private void ShowAnew(float radius)
    {
        shownRadius = radius;
        shownAt = SimTime.Now;
        foreach (var web in webs)
        {
            Fx.Release(ref web.OwnEffect);
            Fx.Release(ref web.FoeEffect);
            web.OwnEffect = Show(web, Team);
            ShowThreads(web, web.OwnEffect);
        }
    }

    /// <summary>Tells a web's effect where the webs before it hang.</summary>
    private void ShowThreads(Web web, int effect)
    {
        int older = webs.IndexOf(web);
        for (int i = 0; i < MaxThreads; i++)
            new Fx(effect).Value(FirstThreadPoint + i, i < older ? ThreadEnd(webs[i].Center) : Vector3.Zero);
    }

    private void ShowToFoes()
    {
        foreach (var web in webs)
        {
            if (!KelvoVision.VisibleAt(web.Center, Team.Other()))
            {
                Fx.Release(ref web.FoeEffect);
            }
            else if (web.FoeEffect == 0)
            {
                web.FoeEffect = Show(web, Team.Other());
                ShowThreads(web, web.FoeEffect);
            }
        }
    }

    /// <summary>The server forgets having sent an effect of which nothing is heard for long.</summary>
    private void KeepEffectsAlive()
    {
        foreach (var web in webs)
        {
            new Fx(web.OwnEffect).Point(0, web.Center);
            new Fx(web.FoeEffect).Point(0, web.Center);
        }
    }

    private sealed class Web(Vector3 center)
    {
        public int OwnEffect;
        public int FoeEffect;
        public int Sound;

        public Vector3 Center => center;

        public void Drop()
        {
            Fx.Release(ref OwnEffect);
            Fx.Release(ref FoeEffect);
            Fx.Silence(ref Sound);
        }
    }
}

/// <summary>Being at home in a web. Whoever leaves it over a cliff or a tree is put on open ground.</summary>
public sealed class BroodmotherSpinWebBuff : KitModifier
{
    private float regen;
    private float speedPct;
    private bool noCap;

    public override float HealthRegen => regen;
    public override float MoveSpeedPct => speedPct;
    public override bool IgnoreMoveSpeedLimit => noCap;
    public override bool NoUnitCollision => true;
    public override bool FlyingPathing => true;
    public override string ActivityModifier => "web";

    public override bool DispellableBy(bool strong) => false;

    public override void OnCreated() => OnRefresh();

    public override void OnRefresh()
    {
        regen = V("health_regen");
        speedPct = V("bonus_movespeed");
        noCap = V("break_move_cap") > 0;
    }

    public override void OnDestroy()
    {
        if (Parent.IsAlive)
            Parent.FindClearSpace(avoidUnits: false);
    }
}
