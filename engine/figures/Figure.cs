namespace Kelvo.Engine;

/// <summary>A figure ready to be shown: its baked meshes and its sampled movements, which all copies share.</summary>
public sealed class Figure(string name, FigureRecipe recipe, IReadOnlyList<FigurePiece> pieces) : IResource<Figure>
{
    public const string Folder = "Figures/";
    public const string ShaderName = "Kelvo/Unit";
    public const string ContourShaderName = "Kelvo/Contour";

    /// <summary>A match shows figures and their effects larger than modelled: at that size they are hard to read from its camera.</summary>
    public const float MatchScale = 1.4f;

    /// <summary>Heroes are larger still, so that each can be told in the thick of a fight.</summary>
    public const float HeroMatchScale = MatchScale * 1.3f;

    private readonly Dictionary<Move, PoseFrames> frames =
        recipe.Moves.ToDictionary(move => move, move => move.Sample(recipe.Skeleton, recipe.Height));

    public static string[] Extensions { get; } = [".figure"];

    /// <summary>Shared by all figures, so that equal ones are drawn together.</summary>
    public static Material Material => field ??= new Material(ShaderName);

    /// <summary>The dark line round every figure, which is the second material of its renderers.</summary>
    public static Material Contour => field ??= new Material(ContourShaderName);

    public string Name { get; } = name;

    public FigureRecipe Recipe { get; } = recipe;

    /// <summary>The body first.</summary>
    public IReadOnlyList<FigurePiece> Pieces { get; } = pieces;

    private Matrix4x4[] BindPoses => field ??= Recipe.Skeleton.BindPoses();

    public static Figure? Load(string name) => Resources.Load<Figure>(Folder + name);

    /// <summary>The resource of a figure file: its text, and what takes too long to work out while a match is loading.</summary>
    public static byte[] Bake(string name, string text) => BinaryLists.ToBytes(writer =>
    {
        var recipe = new FigureRecipe(text);
        var pieces = FigureMesher.Build(recipe, name);
        writer.Write(text);
        foreach (var move in recipe.Moves.Where(move => move.Treads))
            writer.Write(Gait.Measure(recipe, pieces[0].Mesh, move).Speed);

        writer.WriteList(pieces, FigurePiece.Bake);
    });

    public static Figure Read(string path, byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        var recipe = new FigureRecipe(reader.ReadString());
        recipe.Parts.Clear(); // The baked meshes take their place.
        foreach (var move in recipe.Moves.Where(move => move.Treads))
            move.Stride = reader.ReadSingle();

        return new Figure(Path.GetFileName(path), recipe, reader.ReadList(FigurePiece.Read));
    }

    /// <summary>One clip for each activity, named like it and paced as authored.</summary>
    public List<AnimationClip> Clips() =>
        [.. Recipe.Activities.Select(entry => new AnimationClip(entry.Activity, entry.Move.Length, frames[entry.Move]))];

    /// <summary>Puts the figure's bones and renderers under an object, and a player for the clips on it.</summary>
    public AnimationPlayer Build(SceneObject root, IEnumerable<AnimationClip> clips)
    {
        var stance = new SceneObject("stance", root);
        stance.Add<FigureLean>();
        var bones = BuildBones(Place(new SceneObject("skeleton", stance)));
        var renderers = Pieces.Select(piece => Place(new SceneObject(piece.Name, root)).Add(new SkinnedMeshRenderer
        {
            Mesh = piece.Mesh,
            Materials = [Material, Contour],
            Bones = bones,
            BindPoses = BindPoses,
            LocalBounds = piece.RestBounds,
        })).ToList();
        return root.Add(new AnimationPlayer(bones, clips) { CulledWith = renderers[0] });
    }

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
