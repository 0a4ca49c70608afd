namespace Kelvo.Client;

/// <summary>Changes how units' bodies are drawn while they are frozen, poisoned, an allied illusion and the like.</summary>
public sealed class KelvoStatusEffects : Component
{
    private const string IllusionFx = "particles/status_fx/status_effect_illusion.qpcf";

    protected override void OnLateFrame()
    {
        foreach (var unit in ClientWorld.All)
        {
            if (unit is not { StatusLook: { } look, Kind: EntityKind.Unit or EntityKind.Hero or EntityKind.Illusion })
                continue;

            bool shown = unit.Visible && unit.Alive;
            string? status = shown && !string.IsNullOrEmpty(unit.StatusFx) ? unit.StatusFx : null;
            string? illusion = shown && unit.Kind == EntityKind.Illusion && unit.Team == ClientWorld.LocalTeam ? IllusionFx : null;
            look.Update(illusion, status);
        }
    }

    protected override void OnEnable() => ClientWorld.Removed += Forget;

    protected override void OnDisable() => ClientWorld.Removed -= Forget;

    private static void Forget(ClientEntity unit) => unit.StatusLook?.Drop();
}
