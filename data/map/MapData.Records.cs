namespace Kelvo.Data;

public static partial class MapData
{
    /// <summary>A building, its place in the chain of protection, and how it looks when damaged.</summary>
    public struct Building
    {
        public string Group;
        public string Name;
        public Vector3 Position;
        public float Yaw;
        public int InvulnCount;
        public bool VulnOnCreepSpawn;
        public string[] ReduceInvuln;
        public string? DestroyFx;
        public string? DestroySound;
        public string? AmbientFx;
        public Vector3 SourceAngles;
        public string? DamageModel1;
        public string? DamageModel2;
        public string? DamageFx1;
        public string? DamageFx2;
        public string? DamageSound1;
        public string? DamageSound2;
        public float Threshold1;
        public float Threshold2;
        public Color32 Tint;
        public Vector3 HitLoc;
        public Vector3 FxLoc;
        public float ModelHalfX;
    }

    /// <summary>One team's way down one lane.</summary>
    public struct Lane
    {
        public string Name;
        public Team Team;
        public Vector3 Spawn;
        public Vector3[] Path;
    }

    /// <summary>A kind of lane creep.</summary>
    public struct Creep
    {
        public string Npc;
        public Team Team;
        public bool Ranged;
    }

    /// <summary>A neutral camp. Stack and pull times are seconds of the minute, arrows are degrees; -1 means none.</summary>
    public struct Camp
    {
        public string Name;
        public int Type;
        public Vector3 Position;
        public float Yaw;
        public int MinType;
        public int MaxType;
        public int Forced;
        public int MaxUpgrades;
        public int AggroType;
        public int PullType;
        public int BatchLimit;
        public int Upgradable;
        public Bounds Box;
        public int StackStart;
        public int StackEnd;
        public int StackArrow;
        public bool Flip;
        public int RadiantPull1Start;
        public int RadiantPull1End;
        public int RadiantPull2Start;
        public int RadiantPull2End;
        public int RadiantPullArrow;
        public int DirePull1Start;
        public int DirePull1End;
        public int DirePull2Start;
        public int DirePull2End;
        public int DirePullArrow;
    }

    /// <summary>Where an interactive object stands.</summary>
    public struct MapObject
    {
        public string Group;
        public string Name;
        public Vector3 Position;
        public float Yaw;
        public Team Team;
    }

    /// <summary>A river current, node by node.</summary>
    public struct RiverPath
    {
        public Vector3[] Nodes;
        public float[] Radius;
        public int[] Types;
    }

    /// <summary>An area made of convex hulls, each a set of planes with outward normals.</summary>
    public sealed class Zone
    {
        private const float SteepestWall = 0.7f;

        public int ShopType;
        public Vector3 Keeper;
        public List<Vector4[]> Hulls = [];

        /// <summary>
        /// Whether a point lies inside, or at most <paramref name="pad"/> metres outside. Floors and ceilings do not count.
        /// </summary>
        public bool Contains(Vector3 point, float pad = 0)
        {
            foreach (var hull in Hulls)
            {
                if (HullContains(hull, point, pad))
                    return true;
            }

            return false;
        }

        private static bool HullContains(Vector4[] hull, Vector3 point, float pad)
        {
            foreach (var plane in hull)
            {
                if (MathF.Abs(plane.Y) <= SteepestWall && Vector3.Dot(plane.AsVector3(), point) - plane.W > pad)
                    return false;
            }

            return true;
        }
    }
}
