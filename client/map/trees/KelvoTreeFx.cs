/*
 * Cuts and regrows map trees, with stumps, falling copies, growth and bursts of particles. Cut and
 * Regrow first change the tree through SetState, whether or not it can be seen, and add the show
 * only for a tree in the camera's view. Tick carries falls and growth forward, so it has to be
 * called as time passes. KindOf keeps what was loaded and made for each model. All of this state
 * is static and outlives a scene until Reset clears it.
 */
using Kelvo.Client.Particles;
using static Kelvo.Client.KelvoInstancedRenderer;
using static Kelvo.Client.KelvoTrees;

namespace Kelvo.Client;

/// <summary>Shows trees being cut and growing back: stumps, falls, bursts of leaves and growth.</summary>
public static partial class KelvoTreeFx
{
    /// <summary>Seconds for which a burst of particles counts against <see cref="MaxCutFx"/>.</summary>
    public const float CutFxLife = 2.5f;

    /// <summary>
    /// Keeps a growing tree's scale above zero even if its definition starts at 0.
    /// </summary>
    private const float SmallestScale = 0.001f;
    /// <summary>
    /// A starting capacity for the collections, not a limit on them.
    /// </summary>
    private const int RoomForChanges = 128;

    private static readonly Dictionary<string, Kind> kinds = [];
    /// <summary>
    /// Remembers which cell holds a tree's stump, so that SetState can take it out again.
    /// </summary>
    private static readonly Dictionary<Tree, Cell> stumpOf = new(RoomForChanges);
    private static readonly List<(Tree Tree, KelvoTreeFxDef Def, float Age)> growing = new(RoomForChanges);
    /// <summary>
    /// Each burst lasts equally long, so the end times stand in ascending order and the expired
    /// ones are at the front.
    /// </summary>
    private static readonly List<float> burstEnds = new(RoomForChanges);

    public static int MaxFalls => IsLow ? 2 : 6;

    public static int MaxCutFx => IsLow ? 3 : 8;

    private static bool IsLow => KelvoQuality.Current == KelvoQualityLevel.Low;

    public static void Cut(int index)
    {
        // A tree that is already down is left alone, so a repeated call starts no second fall.
        if (At(index) is not { Alive: true } tree)
            return;
        SetState(index, alive: false);
        // A model without an effects definition still changes state, but has no stump and no show.
        if (KindOf(tree) is not { } kind || !InView(tree))
            return;
        if (kind.Def.Fall is not null && falls.Count < MaxFalls)
            StartFall(tree, kind);
        if (kind.Def.CutParticles.Length > 0)
            Burst(kind.Def.CutParticles, tree);
    }

    public static void Regrow(int index)
    {
        if (At(index) is not { Alive: false } tree)
            return;
        SetState(index, alive: true);
        if (KindOf(tree)?.Def is not { } def || !InView(tree))
            return;
        // An empty span of growth leaves the tree at full size from the start.
        if (def.GrowStartTime < def.GrowEndTime)
        {
            // The small scale is set at once, or the tree could be drawn at full size before the
            // next Tick.
            SetShownScale(tree, Math.Max(def.GrowStartScale, SmallestScale));
            growing.Add((tree, def, 0));
        }

        Burst(def.GrowParticles, tree);
    }

    /// <summary>Makes the stumps and the falling copies of the map's trees ahead of their first use.</summary>
    public static void Prepare()
    {
        foreach (var kind in All.DistinctBy(tree => tree.Model).Select(KindOf).OfType<Kind>())
        {
            // The limit on falls is shared by all models, yet each model gets that many copies,
            // since the falls may all be of one model. A null from NewFall has to end the loop,
            // because the count would never rise.
            while (kind.Def.Fall is not null && kind.IdleFalls.Count < MaxFalls && NewFall(kind) is { } fall)
                kind.IdleFalls.Push(fall);
        }
    }

    /// <summary>Makes a tree stand or leaves its stump, without any show.</summary>
    public static void SetState(int index, bool alive)
    {
        if (At(index) is not { } tree)
            return;
        // Growth ends before the state is compared, so asking for the state that a tree already
        // has still brings it to full size at once.
        StopGrowing(tree);
        if (tree.Alive == alive)
            return;

        // The stump is found by the matrix that AddStump stored, so the tree's matrix must be the
        // same at both times.
        if (stumpOf.Remove(tree, out var stumps))
            stumps.Remove(tree.Matrix);
        SetAlive(index, alive);
        if (!alive && KindOf(tree) is { } kind)
            AddStump(tree, kind);
    }

    public static void Tick(float dt)
    {
        TickFalls(dt);
        for (int i = growing.Count - 1; i >= 0; i--)
        {
            // The entries are value tuples, so the new age has to be written back into the list.
            var (tree, def, age) = growing[i] = growing[i] with { Age = growing[i].Age + dt };
            // A tree cut in the middle of its growth also ends here. The final scale is 1,
            // whatever the definition gives as its end scale.
            bool isOver = age >= def.GrowEndTime || !tree.Alive;
            float share = Bias(Strength(age, def.GrowStartTime, def.GrowEndTime), def.GrowBias);
            // With growth from 0.5 to 2.5 seconds, scales from 0.2 to 1 and no bias, an age of 1.5
            // gives a share of 0.5 and a scale of 0.6.
            SetShownScale(tree, isOver ? 1 : Math.Max(float.Lerp(def.GrowStartScale, def.GrowEndScale, share), SmallestScale));
            if (isOver)
                growing.RemoveAt(i);
        }
    }

    /// <summary>Forgets everything; the objects go with their scene.</summary>
    public static void Reset()
    {
        // The kinds hold idle copies and stump batches of the old scene, so they have to go as
        // well.
        kinds.Clear();
        stumpOf.Clear();
        growing.Clear();
        burstEnds.Clear();
        falls.Clear();
        root = null;
    }

    private static void StopGrowing(Tree tree)
    {
        for (int i = growing.Count - 1; i >= 0; i--)
        {
            if (growing[i].Tree != tree)
                continue;
            growing.RemoveAt(i);
            SetShownScale(tree, 1);
        }
    }

    private static float Strength(float time, float start, float end)
    {
        // A span that is empty or reversed acts as a switch, which avoids dividing by zero: with
        // start and end both 1, the result is 0 before 1 and 1 from then on. Fall phases use this
        // as their weight too.
        if (start < end)
            return Maths.InverseLerp(start, end, time);
        return time >= start ? 1 : 0;
    }

    /// <summary>
    /// A bias of 0 or less, or of 1 or more, means no curve, and 0.5 leaves x as it is.
    /// </summary>
    private static float Bias(float x, float bias) => bias is > 0 and < 1 ? PMath.SchlickBias(x, bias) : x;

    private static Kind? KindOf(Tree tree)
    {
        if (tree.Model is not { } model)
            return null;
        // A missing definition gives null and is not remembered, so the next call tries to load it
        // again.
        if (!kinds.TryGetValue(model, out var kind) && Resources.Load<KelvoTreeFxDef>(KelvoTreeFxDef.Folder + model) is { } def)
            kinds[model] = kind = new Kind(def);
        return kind;
    }

    private static bool InView(Tree tree)
    {
        // The box stands on the tree's foot and is at least 2 high and 2 wide, so a very small
        // tree is not missed. Without a main camera nothing counts as in view.
        float height = Math.Max(tree.Height, 2);
        float width = 2 * Math.Max(tree.Radius, 1);
        return Camera.Main?.Frustum.Intersects(
            new Bounds(tree.Position + Vector3.UnitY * (height / 2), new Vector3(width, height, width))) ?? false;
    }

    private static void Burst(string[] effects, Tree tree)
    {
        while (burstEnds.Count > 0 && burstEnds[0] <= Time.Now)
            burstEnds.RemoveAt(0);
        // The limit counts bursts, not effects: one burst starts every effect in its array. A
        // burst over the limit is dropped, not put off.
        if (burstEnds.Count >= MaxCutFx)
            return;
        burstEnds.Add(Time.Now + CutFxLife);
        foreach (string effect in effects)
            KelvoFx.Create(effect, tree.Position, Quaternion.Identity);
    }

    private static void AddStump(Tree tree, Kind kind)
    {
        if (kind.Def.Stump is null || KelvoTrees.Renderer is not { } renderer
            || tree is not { Cell: { } cell, Batch.Material: { } material })
            return;
        // A batch draws with one material, so trees of one model with different materials need
        // separate stump batches. Each is added to the renderer when its first stump appears.
        if (!kind.StumpBatches.TryGetValue(material, out var batch))
        {
            batch = new Batch
            {
                Name = tree.Model + "/stump",
                Mesh = kind.Def.Stump,
                Material = material,
                CastShadows = false,
                PerInstanceTint = true,
            };
            renderer.Batches.Add(kind.StumpBatches[material] = batch);
        }

        // Stumps are grouped by the cell of their tree and start with its bounds, so the bounds
        // need not grow with each stump.
        if (!kind.StumpCells.TryGetValue(cell, out var stumps))
            batch.Cells.Add(kind.StumpCells[cell] = stumps = new Cell { Bounds = cell.Bounds });
        stumps.Add(tree.Matrix, tree.Tint);
        stumpOf[tree] = stumps;
    }

    /// <summary>What has been made for one model of tree.</summary>
    private sealed class Kind(KelvoTreeFxDef def)
    {
        public readonly KelvoTreeFxDef Def = def;
        public readonly Dictionary<Material, Batch> StumpBatches = [];
        public readonly Dictionary<Cell, Cell> StumpCells = [];
        /// <summary>
        /// Holds only hidden copies; StartFall takes them out, and Prepare and TickFalls put them
        /// in.
        /// </summary>
        public readonly Stack<Fall> IdleFalls = [];
    }
}
