namespace Kelvo.Ui;

// From a finished gesture on an ability's button to the command.
public sealed partial class MobileHud
{
    private const float GlobalAimRange = 2500f;

    /// <summary>The ability that waits for a point on the ground or the map.</summary>
    public HudAbilityButton? Armed { get; private set; }

    public static bool AltCast(AbilityMirror ability) => ValueOf(ability, "cataclysm_count") > 0f;

    public void CastAbility(AbilityMirror ability, AbilityAim aim)
    {
        CancelArmed();
        SetFan(open: false);
        if (CastCommand(ability, aim) is { } command)
            GameClient.Send(command);
    }

    public void CancelArmed()
    {
        Armed = null;
        armedTree = null;
    }

    internal void OnArm(HudAbilityButton button)
    {
        CancelArmed();
        Armed = button;
        Toast("Укажите точку на земле или на мини-карте");
    }

    internal void NotReady(AbilityMirror ability) =>
        OnFeedback(GameCommand.Cast(ability.Index), ability.CooldownLeft > 0f ? CommandResult.Cooldown : CommandResult.NoMana);

    internal void NotLearned(AbilityMirror ability)
    {
        if (!ability.Passive)
            Refuse(ability.CanLearn ? "Сначала изучите способность: нажмите «+»" : "Способность ещё не изучена");
    }

    internal Vector3 VectorPoint(AbilityMirror ability, Vector2 aim) =>
        Reach(new AbilityAim(aim).Dragged ? AimToWorld(aim) : HeroForward * TapDistance, ability.Aim.Distance);

    private static float ValueOf(AbilityMirror ability, string key) =>
        ability.Def!.Has(key) ? ability.Def.Value(key, Math.Max(ability.Level, 1), ability.Owner) : 0f;

    /// <summary>The unit an aimed cast goes to. The caster competes with it when the ability may be cast on oneself.</summary>
    private static ClientEntity? AbilityTarget(AbilityMirror ability, Vector3 way)
    {
        var self = ability.AllowSelfTarget ? ClientWorld.Me : null;
        if (self is not null && way.LengthSquared() <= 1e-4f)
            return self;

        var other = ClientWorld.PickAbilityTarget(ability, way);
        if (self is null || other is null)
            return other ?? self;

        var point = self.ViewPos + way * KelvoUnits.U(ValueOf(ability, "AbilityCastRange"));
        return KelvoUnits.Flat(self.ViewPos, point) < KelvoUnits.Flat(other.ViewPos, point) ? self : other;
    }

    private GameCommand? CastCommand(AbilityMirror ability, AbilityAim aim)
    {
        int slot = ability.Index;
        if (aim.Alt)
            return GameCommand.CastAt(slot, KelvoHeight.Snap(HeroPos), alt: true);

        switch (ability.Aim.Kind)
        {
            case AimKind.Global:
                return aim.World is not null || aim.Dragged ? GameCommand.CastAt(slot, aim.World ?? GlobalPoint(aim.Aim)) : null;
            case AimKind.Vector:
                return aim is { Vector: true, World: { } start }
                    ? GameCommand.CastAt(slot, start, vectorDir: VectorDir(start, aim))
                    : GameCommand.Cast(slot);
            default:
                var way = aim.Dragged && ability.Aim.Kind is not (AimKind.None or AimKind.Area) ? AimToWorld(aim.Aim) : Vector3.Zero;
                return GameCommand.Cast(slot, way, ability.NeedsTarget ? AbilityTarget(ability, way)?.Id ?? 0 : 0);
        }
    }

    private Vector3 GlobalPoint(Vector2 aim) => Reach(AimToWorld(aim), GlobalAimRange);

    /// <summary>The dragged direction; without a drag, across the line from the hero to the start.</summary>
    private Vector3 VectorDir(Vector3 start, AbilityAim aim)
    {
        if (aim.Dragged)
            return AimedDirection(aim);

        var away = (start - HeroPos).Flat();
        return (away.LengthSquared() > 0.25f ? away.Normalized() : HeroForward).RotatedY(90f);
    }
}
