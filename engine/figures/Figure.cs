namespace Kelvo.Engine;

/// <summary>A figure ready to be shown: its meshes are baked, its movements sampled when first needed, once for all copies.</summary>
public sealed class Figure(string name, FigureRecipe recipe, IReadOnlyList<FigurePiece> pieces) : IResource<Figure>
{
    public const string Folder = "Figures/";
    public const string ShaderName = "Kelvo/Unit";

    private readonly Dictionary<Move, PoseFrames> frames = [];

    public static string[] Extensions { get; } = [".figure"];

    /// <summary>Shared by all figures, so that equal ones are drawn together.</summary>
    public static Material Material => field ??= new Material(ShaderName);

    public string Name { get; } = name;

    public FigureRecipe Recipe { get; } = recipe;

    /// <summary>The body first.</summary>
    public IReadOnlyList<FigurePiece> Pieces { get; } = pieces;

    private Matrix4x4[] BindPoses => field ??= Recipe.Skeleton.BindPoses();

    public static Figure? Load(string name) => Resources.Load<Figure>(Folder + name);

    /// <summary>The resource of a figure file: its text, and the meshes, which take too long to make while a match is loading.</summary>
    public static byte[] Bake(string name, string text) => BinaryLists.ToBytes(writer =>
    {
        writer.Write(text);
        writer.WriteList(FigureMesher.Build(new FigureRecipe(text), name), FigurePiece.Bake);
    });

    public static Figure Read(string path, byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        return new Figure(Path.GetFileName(path), new FigureRecipe(reader.ReadString()), reader.ReadList(FigurePiece.Read));
    }

    /// <summary>One clip for each activity, named like it and paced as authored.</summary>
    public List<AnimationClip> Clips() =>
        [.. Recipe.Activities.Select(entry => new AnimationClip(entry.Activity, entry.Move.Length, FramesOf(entry.Move)))];

    /// <summary>Puts the figure's bones and renderers under an object, and a player for the clips on it.</summary>
    public AnimationPlayer Build(SceneObject root, IEnumerable<AnimationClip> clips)
    {
        var stance = new SceneObject("stance", root);
        stance.Add<FigureLean>();
        var bones = BuildBones(Place(new SceneObject("skeleton", stance)));
        var renderers = Pieces.Select(piece => Place(new SceneObject(piece.Name, root)).Add(new SkinnedMeshRenderer
        {
            Mesh = piece.Mesh,
            Material = Material,
            Bones = bones,
            BindPoses = BindPoses,
            LocalBounds = piece.RestBounds,
        })).ToList();
        return root.Add(new AnimationPlayer(bones, clips) { CulledWith = renderers[0] });
    }

    private PoseFrames FramesOf(Move move) =>
        frames.TryGetValue(move, out var known) ? known : frames[move] = move.Sample(Recipe.Skeleton, Recipe.Height);

    private SceneObject Place(SceneObject part)
    {
        part.LocalPosition = Vector3.UnitY * Recipe.Hover;
        part.LocalScale = new Vector3(Recipe.Scale);
        return part;
    }

    private SceneObject[] BuildBones(SceneObject parent)
    {
        var bones = new SceneObject[Recipe.Skeleton.Bones.Count];
        foreach (var (index, bone) in Recipe.Skeleton.Bones.Index())
        {
            var rest = Recipe.Skeleton.Pose(index);
            bones[index] = new SceneObject(bone.Name, bone.Parent < 0 ? parent : bones[bone.Parent])
            {
                LocalPosition = rest.Position,
                LocalRotation = rest.Rotation,
            };
        }

        return bones;
    }
}
