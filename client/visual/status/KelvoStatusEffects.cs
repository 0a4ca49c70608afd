namespace Kelvo.Client;

/// <summary>Changes how units' bodies are drawn while they are frozen, poisoned, an allied illusion and the like.</summary>
public sealed class KelvoStatusEffects : Component
{
    private const string IllusionFx = "particles/status_fx/status_effect_illusion.qpcf";
    private const string DeadFx = "particles/status_fx/status_effect_dead.qpcf";

    protected override void OnLateFrame()
    {
        foreach (var unit in ClientWorld.All)
        {
            if (unit is not { StatusLook: { } look, Kind: EntityKind.Unit or EntityKind.Hero or EntityKind.Illusion })
                continue;

            bool shown = unit.Visible && unit.Alive;
            string? illusion = shown && unit.Kind == EntityKind.Illusion && unit.Team == ClientWorld.LocalTeam ? IllusionFx : null;
            look.Update(illusion, StatusOf(unit));
        }
    }

    protected override void OnEnable() => ClientWorld.Removed += Forget;

    protected override void OnDisable() => ClientWorld.Removed -= Forget;

    private static string? StatusOf(ClientEntity unit)
    {
        if (!unit.Visible)
            return null;
        if (!unit.Alive)
            return unit.Kind == EntityKind.Hero ? DeadFx : null;

        return string.IsNullOrEmpty(unit.StatusFx) ? null : unit.StatusFx;
    }

    private static void Forget(ClientEntity unit) => unit.StatusLook?.Drop();
}
