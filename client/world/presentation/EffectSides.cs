namespace Kelvo.Client;

/// <summary>
/// Works out whose an effect is, which its rim then shows. Events do not name the caster, but all allies are always known:
/// whatever cannot be traced to one of them counts as the enemy's.
/// </summary>
internal static class EffectSides
{
    /// <summary>An effect that begins this close to a hero, in metres, is taken to be that hero's.</summary>
    private const float CasterReach = 1;

    /// <summary>For this many seconds a spell may bring further effects after its cast.</summary>
    private const float LongestDelay = 5;

    private static readonly Dictionary<string, string?> folderByNpc = [];

    /// <summary>Who last cast one of the spells that a hero and the wearer of its form share.</summary>
    private static (string? Folder, bool Hostile, float Time) lastSharedCast;

    public static bool IsAlly(int entity) => ClientWorld.Get(entity)?.Team == ClientWorld.LocalTeam;

    public static bool IsHostile(in SimEvent created)
    {
        if (created.Audience == ClientWorld.LocalTeam)
            return false;

        // By the players and not by the figures: an enemy's image of an ally passes for an enemy hero of that kind.
        bool allyCanCast = false;
        bool enemyCanCast = false;
        bool allyCasts = false;
        bool enemyCasts = false;
        string? folder = null;
        foreach (var player in GameClient.Players)
        {
            bool ally = player.Team == ClientWorld.LocalTeam;
            var hero = ClientWorld.Get(player.Hero);
            if ((FolderWith(created.Name!, player.Npc) ?? FolderWith(created.Name!, hero?.WornModel)) is not { } found)
                continue;

            folder = found;
            bool casts = hero?.IsCasting == true;
            allyCanCast |= ally;
            enemyCanCast |= !ally;
            allyCasts |= ally && casts;
            enemyCasts |= !ally && casts;
        }

        if (allyCanCast != enemyCanCast)
            return enemyCanCast;

        // A hero and who wears its form have the same spells, but seldom cast at once.
        if (allyCasts != enemyCasts)
        {
            lastSharedCast = (folder, enemyCasts, Time.Now);
            return enemyCasts;
        }

        if (folder is not null && folder == lastSharedCast.Folder && Time.Now - lastSharedCast.Time < LongestDelay)
            return lastSharedCast.Hostile;
        return created.Entity != 0 ? !IsAlly(created.Entity) : !AllyStandsAt(created.Pos);
    }

    /// <summary>
    /// The goal of a teleport lies far from the traveller, whom a control point names later; a traveller who isn't seen goes unnamed.
    /// </summary>
    public static bool NamesTraveller(FxHandle effect, in SimEvent point) =>
        (int)point.Value == SimFx.CpEntity && effect.Effect?.Def.Path == TeleportLogic.EndFx;

    /// <summary>The folder of that hero's effects, if this is one of them.</summary>
    private static string? FolderWith(string effect, string? npc) =>
        FolderOf(npc) is { } folder && effect.StartsWith(folder, StringComparison.Ordinal) ? folder : null;

    private static bool AllyStandsAt(Vector3 place)
    {
        foreach (var hero in ClientWorld.All)
        {
            if (hero.Kind == EntityKind.Hero && hero.Team == ClientWorld.LocalTeam && Vector3.Distance(hero.Position, place) < CasterReach)
                return true;
        }

        return false;
    }

    private static string? FolderOf(string? npc)
    {
        if (npc is null)
            return null;

        if (!folderByNpc.TryGetValue(npc, out string? folder))
            folderByNpc[npc] = folder = ParticleWorld.FolderOf(npc);
        return folder;
    }
}
