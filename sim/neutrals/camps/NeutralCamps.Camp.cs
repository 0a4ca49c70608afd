namespace Kelvo.Sim;

public sealed partial class NeutralCamps
{
    /// <summary>One camp: its settings from the map, its creeps, and what each side last saw of it.</summary>
    public sealed class Camp
    {
        private const float RiverOffset = 1000;

        /// <summary>The living neutral creeps that it has released.</summary>
        public readonly List<Unit> units = [];

        /// <summary>The creeps of the next release, inactive until then.</summary>
        public readonly List<CreepUnit> pending = [];

        /// <summary>The current tier, 0 to 3.</summary>
        public int type;

        public Vector3 position;
        public float yaw;

        /// <summary>The first variant that it draws from, counted from 1.</summary>
        public int minType = 1;

        public int maxType = 1;

        /// <summary>The variant that it always releases, counted from 1; -1 for none.</summary>
        public int forced = -1;

        /// <summary>How many tiers it may grow.</summary>
        public int maxUpgrades;

        /// <summary>Which of <see cref="NeutralAI.LeashTimes"/> its creeps use.</summary>
        public int pullType;

        /// <summary>How often it releases at most; 0 for no limit.</summary>
        public int batchLimit;

        /// <summary>Anybody inside keeps the camp from releasing.</summary>
        public Bounds box;

        /// <summary>The hero that is pulling the camp.</summary>
        public HeroUnit? stacker;

        public bool exhausted;

        internal int baseType;
        internal int nextType = -1;
        internal int previousType = -1;

        /// <summary>Growth in thirds of a tier.</summary>
        internal int progress;

        internal int nextTypeUnitCount;
        internal int batchesLeft;

        /// <summary>The match time at which the next creep is made ahead.</summary>
        internal float internalAt = float.PositiveInfinity;

        private (bool Empty, int Stacks) seenByRadiant = (true, 0);
        private (bool Empty, int Stacks) seenByDire = (true, 0);

        /// <summary>The half of the map that it lies on.</summary>
        public Team Side => position.Z > KelvoUnits.U(position.X > 0 ? -RiverOffset : RiverOffset) ? Team.Dire : Team.Radiant;

        internal int GroupSize => NeutralSpawnTable.Size(type, nextType);
        internal bool OutOfBatches => batchLimit > 0 && batchesLeft <= 0;

        public bool SeenEmpty(Team team) => SeenBy(team).Empty;

        public int SeenStacks(Team team) => SeenBy(team).Stacks;

        internal void See(Team team, bool empty, int stacks) =>
            (team == Team.Radiant ? ref seenByRadiant : ref seenByDire) = (empty, stacks);

        /// <summary>Notes that a creep has left the members or the pending group.</summary>
        internal void Forget(Unit creep)
        {
            if (creep is CreepUnit { UsingNextType: true })
                nextTypeUnitCount = Math.Max(0, nextTypeUnitCount - 1);
        }

        private (bool Empty, int Stacks) SeenBy(Team team) => team switch
        {
            Team.Radiant => seenByRadiant,
            Team.Dire => seenByDire,
            _ => (true, 0),
        };
    }
}
