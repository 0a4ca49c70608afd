namespace Kelvo.Sim;

public sealed partial class NeutralCamps
{
    /// <summary>One camp: its settings from the map, its creeps, and what each side last saw of it.</summary>
    public sealed class Camp
    {
        private const float RiverOffset = 1000;

        /// <summary>The living neutral creeps that it has released.</summary>
        public readonly List<Unit> Units = [];

        /// <summary>The creeps of the next release, inactive until then.</summary>
        public readonly List<CreepUnit> Pending = [];

        /// <summary>The current tier, 0 to 3.</summary>
        public int Tier;

        public Vector3 Position;
        public float Yaw;

        /// <summary>The first variant that it draws from, counted from 1.</summary>
        public int MinVariant = 1;

        public int MaxVariant = 1;

        /// <summary>The variant that it always releases, counted from 1; -1 for none.</summary>
        public int Forced = -1;

        /// <summary>How many tiers it may grow.</summary>
        public int MaxUpgrades;

        /// <summary>Which of <see cref="NeutralAI.LeashTimes"/> its creeps use.</summary>
        public int PullType;

        /// <summary>How often it releases at most; 0 for no limit.</summary>
        public int BatchLimit;

        /// <summary>Anybody inside keeps the camp from releasing.</summary>
        public Bounds Box;

        /// <summary>The hero that is pulling the camp.</summary>
        public HeroUnit? Stacker;

        public bool Exhausted;

        internal int BaseTier;
        internal int NextVariant = -1;
        internal int PreviousVariant = -1;

        /// <summary>Growth in thirds of a tier.</summary>
        internal int Progress;

        internal int NextTypeUnitCount;
        internal int BatchesLeft;

        /// <summary>The match time at which the next creep is made ahead.</summary>
        internal float NextMadeAt = float.PositiveInfinity;

        private (bool Empty, int Stacks) seenByRadiant = (true, 0);
        private (bool Empty, int Stacks) seenByDire = (true, 0);

        /// <summary>The half of the map that it lies on.</summary>
        public Team Side => Position.Z > KelvoUnits.U(Position.X > 0 ? -RiverOffset : RiverOffset) ? Team.Dire : Team.Radiant;

        internal int GroupSize => NeutralSpawnTable.Size(Tier, NextVariant);
        internal bool OutOfBatches => BatchLimit > 0 && BatchesLeft <= 0;

        public bool SeenEmpty(Team team) => SeenBy(team).Empty;

        public int SeenStacks(Team team) => SeenBy(team).Stacks;

        internal void See(Team team, bool empty, int stacks) =>
            (team == Team.Radiant ? ref seenByRadiant : ref seenByDire) = (empty, stacks);

        /// <summary>Notes that a creep has left the members or the pending group.</summary>
        internal void Forget(Unit creep)
        {
            if (creep is CreepUnit { UsingNextType: true })
                NextTypeUnitCount = Math.Max(0, NextTypeUnitCount - 1);
        }

        private (bool Empty, int Stacks) SeenBy(Team team) => team switch
        {
            Team.Radiant => seenByRadiant,
            Team.Dire => seenByDire,
            _ => (true, 0),
        };
    }
}
