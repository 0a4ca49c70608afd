namespace Kelvo.Client;

/// <summary>Changes how units' bodies are drawn while they are frozen, poisoned, an allied illusion and the like.</summary>
public sealed class KelvoStatusEffects : Component
{
    private const string IllusionFx = "particles/status_fx/status_effect_illusion.qpcf";

    private readonly Dictionary<int, StatusLook> looks = [];

    protected override void OnLateFrame()
    {
        foreach (var unit in ClientWorld.All)
        {
            if (unit is not { View: { } view, Kind: EntityKind.Unit or EntityKind.Hero or EntityKind.Illusion })
                continue;

            bool shown = unit.Visible && unit.Alive;
            string? status = shown && !string.IsNullOrEmpty(unit.StatusFx) ? unit.StatusFx : null;
            string? illusion = shown && unit.Kind == EntityKind.Illusion && unit.Team == ClientWorld.LocalTeam ? IllusionFx : null;
            if (!looks.TryGetValue(unit.Id, out var look) && (status ?? illusion) != null)
                looks[unit.Id] = look = new StatusLook(view);
            look?.Update(illusion, status);
        }
    }

    protected override void OnEnable() => ClientWorld.Removed += Forget;

    protected override void OnDisable() => ClientWorld.Removed -= Forget;

    private void Forget(ClientEntity unit)
    {
        if (looks.Remove(unit.Id, out var look))
            look.Drop();
    }
}
