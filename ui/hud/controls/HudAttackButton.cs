namespace Kelvo.Ui;

/// <summary>Held, it attacks whatever is best again and again; dragged, it picks one target.</summary>
public sealed class HudAttackButton : HudAimControl
{
    private const float Repeat = 0.25f;
    private const float ExtraReach = 400f;
    private const float PickRadius = 300f;
    private const float PressedScale = 0.94f;
    private const float IconScale = 0.6f;

    private readonly UiRect icon;
    private float nextRepeat;
    private bool attacked;
    private ClientEntity? target;

    private HudAttackButton(MobileHud hud, UiRect icon)
    {
        this.hud = hud;
        this.icon = icon;
    }

    public override object? Subject => null;

    protected override float AimRadius => 200f;

    protected override bool CanAim => true;

    public static HudAttackButton Build(MobileHud hud, UiRect parent, float size)
    {
        var ring = MobileUi.Ring(parent, "Attack", size, icon: null);
        return ring.Object.Add(new HudAttackButton(hud, HudWidgets.Disc(ring, "Icon", "ico_sword", size * IconScale).Rect));
    }

    /// <summary>The attackable unit nearest to the point; heroes are found from further away and are preferred.</summary>
    public static ClientEntity? Pick(ClientEntity? me, Vector3 point)
    {
        ClientEntity? best = null;
        float bestScore = float.MaxValue;
        foreach (var unit in ClientWorld.All)
        {
            bool hero = unit.LooksLikeHero;
            float distance = Vector3.Distance(unit.ViewPos, point);
            float score = hero ? distance * ClientWorld.HeroWeight : distance;
            float reach = KelvoUnits.U(PickRadius) * (hero ? ClientWorld.HeroReach : 1f);
            if (score < bestScore && distance <= reach && unit.Owner != ClientWorld.LocalHero && ClientWorld.CanAttack(me, unit))
            {
                best = unit;
                bestScore = score;
            }
        }
        return best;
    }

    protected override void OnPress()
    {
        target = null;
        nextRepeat = 0f;
        attacked = false;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        icon.SetScale(Pressed ? PressedScale : 1f);
        if (Pressed && !Aiming && Time.Now >= nextRepeat)
            AttackAuto();
    }

    protected override void OnAim(Vector2 finger)
    {
        var origin = hud.Orders.Origin;
        var point = origin + hud.AimSpace.AimToWorld(Aim) * KelvoUnits.U(hud.Hero.AttackRange + ExtraReach);
        target = OverCancel ? null : Pick(ClientWorld.Me, point);
        var indicator = hud.Aiming.TakeAim(this);
        if (target is null)
            indicator.Show(point, HudAimIndicator.PointRadius, origin, HudAimIndicator.ColorOf(OverCancel));
        else
            indicator.Show(target.ViewPos, KelvoUnits.U(target.HullRadius + 30f), origin, ColorOf(target));
    }

    protected override void OnAimReleased()
    {
        if (target is not null)
            hud.Orders.Attack(target);
    }

    // A click can begin and end within one frame.
    protected override void OnTap()
    {
        if (!attacked)
            AttackAuto();
    }

    private Color ColorOf(ClientEntity unit)
    {
        if (unit.Health <= hud.Hero.DamageMin * KelvoRules.ArmorMultiplier(unit.Armor))
            return MobileUi.KillGold;
        return unit.Team == hud.Hero.Team ? MobileUi.Deny : MobileUi.Dire;
    }

    private void AttackAuto()
    {
        attacked = true;
        nextRepeat = Time.Now + Repeat;
        hud.Casting.CancelArmed();
        hud.SendOrder(GameCommand.AttackAuto(GameClient.AttackPriority));
    }
}
