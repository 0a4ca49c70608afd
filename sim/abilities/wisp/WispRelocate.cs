namespace Kelvo.Sim;

/// <summary>After a wind-up the hero and her partner appear anywhere on the map, and a while later come back.</summary>
[Ability("wisp_relocate")]
public sealed class WispRelocate : KitAbility
{
    private const string LeaveFx = "particles/units/heroes/hero_wisp/wisp_relocate_teleport.qpcf";
    private const string ArriveFx = "particles/units/heroes/hero_wisp/wisp_relocate_teleport_out.qpcf";

    public override AimShape Aim => new(AimKind.Global);

    public override void OnSpellStart()
    {
        Own<WispRelocateDelay>()?.Destroy();
        Apply(Owner, new WispRelocateDelay(AimPoint(0)), V("cast_delay"));
    }

    /// <summary>Moves the hero, and whoever is tied to her at this moment.</summary>
    public void MovePair(Vector3 to)
    {
        Move(Owner, to);
        if (WispTether.PartnerOf(Owner) is { } partner)
            Move(partner, Owner.Position);
    }

    private static void Move(Unit unit, Vector3 to)
    {
        unit.Fx.Witnessed.At(LeaveFx, unit.Position);
        unit.Find<WispTetherLatch>()?.Destroy();
        if (unit is HeroUnit hero)
        {
            hero.Teleport(to);
        }
        else
        {
            unit.Position = Kit.OpenGround(to);
            unit.Orders.Stop();
        }
        unit.FindClearSpace(avoidUnits: false);
        Projectiles.Dodge(unit);
        unit.Fx.On(ArriveFx, unit);
    }
}

/// <summary>The wind-up. The hero may walk meanwhile, but whatever holds her ends it.</summary>
public sealed class WispRelocateDelay(Vector3 point) : KitFixture
{
    private const string MarkerFx = "particles/units/heroes/hero_wisp/wisp_relocate_marker_endpoint.qpcf";
    private const string ChannelFx = "particles/units/heroes/hero_wisp/wisp_relocate_channel.qpcf";

    public override float ThinkInterval => SimTime.Dt;
    public override bool ListensStateChanged => true;

    public override void OnCreated()
    {
        Hold(Fx.Witnessed.At(MarkerFx, point).Point(0, point), immediate: true);
        Hold(Fx.From(ChannelFx, Parent).Bind(1, Parent), immediate: true);
        LoopSound("Hero_Wisp.Relocate");
    }

    /// <summary>A stun may be over before the next think.</summary>
    public override void OnParentStateChanged()
    {
        if (WispTetherLatch.IsHindered(Parent))
            Destroy();
    }

    public override void OnThink()
    {
        // A root changes nothing while the pull already holds her.
        OnParentStateChanged();
        if (IsAttached && Remaining <= SimTime.Dt / 2)
            Teleport();
    }

    private void Teleport()
    {
        var home = Parent.Position;
        Logic<WispRelocate>().MovePair(point);
        Parent.Find<WispRelocateReturn>()?.Destroy();
        Apply(Parent, new WispRelocateReturn(home), V("return_time"));
        Destroy();
    }
}

/// <summary>Counts the whole seconds to the return over the hero's head.</summary>
public sealed class WispRelocateReturn(Vector3 home) : KitModifier
{
    private const string MarkerFx = "particles/units/heroes/hero_wisp/wisp_relocate_marker.qpcf";
    private const string TimerFx = "particles/units/heroes/hero_wisp/wisp_relocate_timer.qpcf";

    private Fx timer;
    private int secondsLeft;

    public override float ThinkInterval => 1;

    public override bool DispellableBy(bool strong) => false;

    public override void OnCreated()
    {
        secondsLeft = (int)V("return_time");
        Hold(Fx.Witnessed.At(MarkerFx, home).Point(0, home), immediate: true);
        timer = Hold(Fx.On(TimerFx, Parent, SimFx.Overhead), immediate: true);
        ShowTime();
    }

    public override void OnThink()
    {
        secondsLeft--;
        if (secondsLeft >= 1)
        {
            ShowTime();
            return;
        }
        Logic<WispRelocate>().MovePair(home);
        Parent.PlaySound("Hero_Wisp.Return");
        Destroy();
    }

    private void ShowTime() => timer.Value(1, secondsLeft > 9 ? 1 : 0, secondsLeft % 10);
}
