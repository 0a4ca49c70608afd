/*
 * Shows and hides named groups of scene objects. Each layer takes its starting state on creation;
 * while the component is enabled, the destruction of a building of kind Ancient shows that team's
 * destruction layer and then hides its base layer.
 */
namespace Kelvo.Client;

/// <summary>Swaps a base's objects for their ruined forms when its main building falls.</summary>
public sealed class KelvoWorldLayers : Component
{
    public readonly List<Layer> Layers = [];

    public static string LayerName(Team side, bool destroyed) =>
        $"world_layer_{side.Word()}_{(destroyed ? "destruction" : "base")}";

    /// <summary>False when there is no such layer.</summary>
    public bool Show(string name, bool visible)
    {
        var layer = Layers.Find(layer => layer.Name == name);
        layer?.Set(visible);
        // Only a change away from the starting state disables the painted ground; hiding a layer
        // that began hidden leaves it alone.
        if (layer is not null && visible != layer.VisibleAtStart)
            KelvoPaintedGround.DisableForMatch();
        return layer is not null;
    }

    protected override void OnCreate() => Layers.ForEach(layer => layer.Set(layer.VisibleAtStart));

    protected override void OnEnable() => GameClient.MatchEvent += OnMatchEvent;

    protected override void OnDisable() => GameClient.MatchEvent -= OnMatchEvent;

    private void OnMatchEvent(GameEvent happened)
    {
        if (happened.Kind != GameEventKind.BuildingDestroyed || (BuildingKind)happened.Type != BuildingKind.Ancient)
            return;
        Show(LayerName(happened.Team, destroyed: true), visible: true);
        Show(LayerName(happened.Team, destroyed: false), visible: false);
    }

    /// <summary>Objects that are shown and hidden together.</summary>
    public sealed record Layer(string Name, bool VisibleAtStart, List<SceneObject> Objects)
    {
        /// <summary>
        /// Objects destroyed since the list was filled are skipped, as they can no longer be
        /// switched.
        /// </summary>
        public void Set(bool visible) => Objects.FindAll(member => Exists(member)).ForEach(member => member.SetActive(visible));
    }
}
