namespace Kelvo.Client;

public sealed partial class KelvoInstancedRenderer
{
    /// <summary>All instances of one submesh with one material.</summary>
    public sealed class Batch
    {
        public readonly List<Cell> Cells = [];
        public string Name = "";
        public Mesh? Mesh;
        public int SubMesh;
        public Material? Material;
        public bool CastShadows = true;

        /// <summary>Drawn only while <see cref="DrawDecor"/> is set.</summary>
        public bool Decor;

        /// <summary>Drawn only while <see cref="DrawLowQuality"/> is set.</summary>
        public bool LowQuality;

        /// <summary>Each instance has a tint. This marks the batches of trees.</summary>
        public bool PerInstanceTint;
    }

    /// <summary>The instances of a batch in one box of the map. An instance is known only by its matrix.</summary>
    public sealed class Cell
    {
        public readonly List<Matrix4x4> Matrices = [];
        public readonly List<Vector4> Tints = [];
        public Bounds Bounds;

        public Vector4 TintAt(int index) => index < Tints.Count ? Tints[index] : Vector4.One;

        public void Add(in Matrix4x4 matrix, Vector4 tint)
        {
            Matrices.Add(matrix);
            Tints.Add(tint);
        }

        /// <summary>Removes the first instance with this matrix, if there is one.</summary>
        public void Remove(in Matrix4x4 matrix)
        {
            int index = Matrices.IndexOf(matrix);
            if (index < 0)
                return;
            Matrices.RemoveAt(index);
            if (index < Tints.Count)
                Tints.RemoveAt(index);
        }
    }
}
