/*
 * Every 0.2 seconds a sweep releases the splashes whose effect has ended or whose unit is gone or
 * no longer wading, then creates one for each wading unit that has none in the dictionary, which
 * is keyed by entity id.
 */
namespace Kelvo.Client;

/// <summary>Keeps a splash on every unit that stands in water.</summary>
public sealed class KelvoWaterFx : Component
{
    public const string SplashFx = "particles/generic_gameplay/water_splash.qpcf";
    public const float CheckInterval = 0.2f;

    private readonly Dictionary<int, FxHandle> splashes = new(128);
    private float nextCheck;

    protected override void OnFrame()
    {
        if (Time.Now < nextCheck || !KelvoHeight.Ready)
            return;
        nextCheck = Time.Now + CheckInterval;
        foreach (var (id, splash) in splashes)
        {
            if (splash.Live && ClientWorld.Get(id) is { } entity && IsWading(entity))
                continue;
            splash.Release();
            // Removing the current key while enumerating is allowed for a Dictionary; adding one
            // here would end the loop with an exception.
            splashes.Remove(id);
        }

        foreach (var entity in ClientWorld.All)
        {
            if (IsWading(entity) && !splashes.ContainsKey(entity.Id))
                splashes[entity.Id] = KelvoFx.Create(SplashFx, entity.ViewPos, Quaternion.Identity, entity.View);
        }
    }

    private static bool IsWading(ClientEntity entity) =>
        entity is { Alive: true, Visible: true, Lifted: false, Kind: <= EntityKind.Illusion } && MapWater.InWater(entity.ViewPos);
}
