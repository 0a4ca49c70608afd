namespace Kelvo.Client;

/// <summary>
/// Keeps the obstacles of the navigation grid as the server has them, in a process that runs no simulation: the predicted hero must
/// walk round the same trees and buildings.
/// </summary>
public sealed class ClientNav : Component
{
    private const string Fountain = "kelvo_fountain";

    private readonly ClientRidges ridges = new();
    private int buildingsSignature;

    public static ClientNav? Instance { get; private set; }

    protected override int FrameOrder => FrameOrders.Presentation;

    public static void BeginMatch()
    {
        Trees.Init(MapData.Trees);

        // Drops the blockers of an earlier match.
        KelvoNav.Load();
        KelvoNav.AddBaseBlockers();
    }

    public static bool Blocks(ClientEntity entity) => entity is { Kind: EntityKind.Building, Alive: true, Npc: not Fountain };

    public static void SyncBuildings(ref int signature)
    {
        int present = 17;
        foreach (var entity in ClientWorld.All)
        {
            if (Blocks(entity))
                present = present * 31 + entity.Id;
        }

        if (present == signature)
            return;

        signature = present;
        KelvoNav.ClientBuildings.Clear();
        foreach (var entity in ClientWorld.All)
        {
            if (Blocks(entity))
                KelvoNav.ClientBuildings.Add((entity.MapBuilding?.Position ?? entity.Position, entity.HullRadius));
        }

        KelvoNav.Invalidate();
    }

    public static void OnEvent(SimEvent e)
    {
        if (e.Kind is SimEventKind.TreeCut or SimEventKind.TreeRegrow)
            Trees.Mirror(e.Id, alive: e.Kind == SimEventKind.TreeRegrow, e.Pos);
    }

    public static void ApplyWorld(WorldStateInfo world)
    {
        if (!Exists(Instance))
            return;

        // Nobody tells a player who returns to the match which ridges have fallen meanwhile.
        KelvoNav.ClearTempBlockers();
        Apply(world);
    }

    public static void Apply(WorldStateInfo world)
    {
        foreach (var tree in Trees.All.ToArray())
        {
            if (tree.IsTemp)
                Trees.Mirror(tree.Index, alive: world.Temp.Exists(planted => planted.Index == tree.Index), default);
            else if (tree.Index < world.TreeCount)
                Trees.Mirror(tree.Index, alive: !world.IsDead(tree.Index), default);
        }

        foreach (var planted in world.Temp)
            Trees.Mirror(planted.Index, alive: true, planted.Pos);
    }

    protected override void OnCreate()
    {
        Instance = this;
        BeginMatch();
        ClientWorld.EventReceived += OnEvent;
        ClientWorld.EventReceived += ridges.OnEvent;
    }

    protected override void OnLateFrame() => SyncBuildings(ref buildingsSignature);

    protected override void OnDestroy()
    {
        ClientWorld.EventReceived -= OnEvent;
        ClientWorld.EventReceived -= ridges.OnEvent;
        if (Instance != this)
            return;

        Instance = null;
        KelvoNav.ClientBuildings.Clear();
        KelvoNav.Invalidate();
    }
}
