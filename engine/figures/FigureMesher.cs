namespace Kelvo.Engine;

/// <summary>Turns the parts of a figure into skinned meshes, with the light of its rest pose painted on.</summary>
internal static class FigureMesher
{
    private const float OcclusionReach = 0.28f;
    private const float GlowLimit = 0.5f;
    private const float HeadOcclusion = 0.7f;
    private const float SoleHeight = 0.15f;
    private const float SoleOcclusion = 0.6f;
    private const float VioletHeight = 0.6f;
    private const float CornersPerMetre = 2000;

    private static readonly Vector3 FootViolet = Color.Hex(0xC8C4F0).Linear.Rgb;

    public static List<FigurePiece> Build(FigureRecipe recipe, string name)
    {
        var pieces = recipe.Parts.GroupBy(part => part.Piece)
            .OrderBy(parts => parts.Key != FigureRecipe.BodyPiece)
            .Select(parts => (parts.Key, Builder: Assemble(parts)))
            .ToList();
        var skinning = recipe.Skeleton.RestSkinning();
        MeshVertex[] atRest = [.. pieces.SelectMany(piece => SkinnedMeshRenderer.Skin(piece.Builder.Vertices, skinning))];
        Occlusion.Bake(atRest, new OcclusionOptions(OcclusionReach * recipe.Height, Falloff: 0.7f, Strength: 0.95f, Gain: 1, Floor: 0.15f)
        {
            GroundHeight = recipe.Activities.Any() ? -recipe.Hover : null,
            Lift = 0.01f,
            GlowLimit = GlowLimit,
        });

        int next = 0;
        return pieces.ConvertAll(piece =>
        {
            var box = BoxBuilder.Empty;
            foreach (ref var vertex in piece.Builder.Vertices)
            {
                box.Add(atRest[next].Position);
                Shade(ref vertex, atRest[next++], recipe);
            }

            return new FigurePiece(piece.Key, piece.Builder.ToMesh($"{name} {piece.Key}"), box.ToBounds());
        });
    }

    private static MeshBuilder Assemble(IEnumerable<FigurePart> parts)
    {
        var builder = new MeshBuilder();
        foreach (var part in parts)
        {
            var added = builder.Add(part.Shape, part.Placement * Skeleton.Mirror, part.Paint);
            AddSwelling(added);
            for (int i = 0; i < added.Length; i++)
            {
                ref var vertex = ref added[i];
                vertex.Bone = part.Bone;
                vertex.SecondBone = part.SecondBone;
                if (part.SkinHeights is { } heights)
                    vertex.SecondBoneWeight = Maths.SmoothStep(0, 1, Maths.InverseLerp(heights.X, heights.Y, vertex.Position.Y));

                if (part.Split is var (left, right))
                {
                    var triangle = added.Slice(i - i % 3, 3);
                    vertex.Color *= triangle[0].Position.X + triangle[1].Position.X + triangle[2].Position.X < 0 ? left : right;
                }
            }
        }

        return builder;
    }

    /// <summary>
    /// Gives all vertices of one corner the same outward direction, so that the contour stays closed at sharp edges. Figures have no
    /// textures, so it is kept in their coordinates, as heading and elevation.
    /// </summary>
    private static void AddSwelling(Span<MeshVertex> triangles)
    {
        var outward = new Dictionary<Vector3, Vector3>();
        for (int i = 0; i < triangles.Length; i++)
        {
            var corner = triangles[i].Position;
            var next = (triangles[i - i % 3 + (i + 1) % 3].Position - corner).Normalized();
            var previous = (triangles[i - i % 3 + (i + 2) % 3].Position - corner).Normalized();
            float angle = MathF.Acos(Math.Clamp(Vector3.Dot(next, previous), -1, 1));
            outward[CornerOf(corner)] = outward.GetValueOrDefault(CornerOf(corner)) + triangles[i].Normal.Normalized() * angle;
        }

        foreach (ref var vertex in triangles)
        {
            var sum = outward[CornerOf(vertex.Position)];
            vertex.Uv = new Vector2(MathF.Atan2(sum.X, sum.Z), MathF.Atan2(sum.Y, sum.Flat().Length()));
        }

        static Vector3 CornerOf(Vector3 position) => Vector3.Round(position * CornersPerMetre);
    }

    /// <summary>Light heads and dark, violet feet; faces under hats and soles that show in a fall stay readable.</summary>
    private static void Shade(ref MeshVertex vertex, in MeshVertex atRest, FigureRecipe recipe)
    {
        float height = Maths.Clamp01(atRest.Position.Y / recipe.Height);
        if (vertex.Emissive <= GlowLimit)
        {
            var tone = Vector3.Lerp(FootViolet, Vector3.One, Maths.Clamp01(height / VioletHeight)) * (0.84f + 0.24f * height);
            vertex.Color *= new Color(tone.X, tone.Y, tone.Z);
        }

        bool isHead = recipe.Skeleton.Bones[(int)vertex.Bone].Name == "head";
        bool isSole = height < SoleHeight && atRest.Normal.Y < -0.5f;
        vertex.Occlusion = isHead ? float.Lerp(1, atRest.Occlusion, HeadOcclusion) : Math.Max(atRest.Occlusion, isSole ? SoleOcclusion : 0);
    }
}
