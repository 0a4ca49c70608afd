/*
 * Gathers instanced draws in memory and hands them to OpenGL in one go. Add appends the texels of
 * each instance and records a call, which AddCall merges into the one before when both agree;
 * Flush uploads the texels once and runs the calls in the order they were added. Viewport flushes
 * before it changes the target or the matrices, because pending calls have to be drawn with the
 * old ones. The arrays and counters are shared without a lock, so all of this belongs on one
 * thread.
 */
using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>What is drawn, apart from where: one part of a mesh with one material.</summary>
internal readonly record struct Drawable(Mesh Mesh, int SubMesh, Material Material, MaterialBlock? Block, bool ReceiveShadows);

/// <summary>
/// The one road to the GPU. Every draw is an instanced draw: the matrix, the per-instance values and the bones of each instance go into
/// one buffer texture that is uploaded once per flush, so neighbours with the same mesh and material merge into one call by themselves.
/// </summary>
internal static class DrawList
{
    public const int InstanceUnit = 0;

    private const int TexelsPerMatrix = 3;

    private static readonly GpuHandle Buffer = new(GpuObjectKind.Buffer);
    private static readonly GpuHandle BufferTexture = new(GpuObjectKind.Texture);

    private static Call[] calls = new Call[256];
    private static Vector4[] texels = new Vector4[4096];
    private static int callCount;
    private static int texelCount;

    /// <summary>Slope factor and units added to the depth offset of every pass.</summary>
    public static Vector2 DepthBias { get; set; }

    public static void Add(in Drawable what, ShaderPass pass, ReadOnlySpan<Matrix4x4> matrices, ReadOnlySpan<Matrix4x4> bones = default)
    {
        if (matrices.IsEmpty || what.SubMesh >= what.Mesh.SubMeshCount)
            return;

        var instanceValues = what.Material.Shader.InstanceProperties;
        // Texels per instance: 2 instance values and no bones make 3 * 1 + 2 = 5, so 10 instances
        // take 50; with 20 bones it is 3 * 21 + 2 = 65.
        int stride = TexelsPerMatrix * (1 + bones.Length) + instanceValues.Length;
        int first = texelCount;
        Reserve(stride * matrices.Length);
        for (int i = 0; i < matrices.Length; i++)
        {
            Write(matrices[i]);
            foreach (var id in instanceValues)
                texels[texelCount++] = ShaderValues.Resolve(id, what.Block, what.Material).Element(i);

            foreach (ref readonly var bone in bones)
                Write(bone);
        }

        AddCall(new Call(what, pass, !bones.IsEmpty, first, stride, matrices.Length));
    }

    public static void Flush()
    {
        if (callCount == 0)
            return;

        var pending = calls.AsSpan(0, callCount);
        UploadInstances();
        callCount = 0;
        texelCount = 0;
        foreach (ref readonly var call in pending)
            Execute(call);

        // Lets go of the meshes and materials, which the array would otherwise keep from being
        // collected.
        pending.Clear();
    }

    private static void AddCall(in Call call)
    {
        if (callCount > 0)
        {
            ref var last = ref calls[callCount - 1];
            // Skinned needs no comparison: with the same material, an equal stride means an equal
            // number of bones. The texels of both calls adjoin, so raising the count is enough.
            if (last.What == call.What && last.Pass == call.Pass && last.Stride == call.Stride)
            {
                last.Instances += call.Instances;
                return;
            }
        }

        if (callCount == calls.Length)
            Array.Resize(ref calls, callCount * 2);

        calls[callCount++] = call;
    }

    private static void Reserve(int count)
    {
        if (texelCount + count > texels.Length)
            Array.Resize(ref texels, Math.Max(texelCount + count, texels.Length * 2));
    }

    private static void Write(in Matrix4x4 m)
    {
        // Stores columns, so the translation in M41 to M43 lands in the w components. The fourth
        // column of an affine matrix is constant and left out.
        texels[texelCount++] = new Vector4(m.M11, m.M21, m.M31, m.M41);
        texels[texelCount++] = new Vector4(m.M12, m.M22, m.M32, m.M42);
        texels[texelCount++] = new Vector4(m.M13, m.M23, m.M33, m.M43);
    }

    private static void UploadInstances()
    {
        var gl = Gpu.Api;
        Buffer.Create();
        BufferTexture.Create();
        gl.BindBuffer(GLEnum.TextureBuffer, Buffer.Id);
        gl.BufferData<Vector4>(GLEnum.TextureBuffer, texels.AsSpan(0, texelCount), GLEnum.StreamDraw);
        // Needed although BindTexture selects the unit too: it skips that when the texture is
        // still bound, and TexBuffer works on the active unit.
        gl.ActiveTexture(TextureUnit.Texture0 + InstanceUnit);
        GpuState.BindTexture(InstanceUnit, GLEnum.TextureBuffer, BufferTexture.Id);
        gl.TexBuffer(GLEnum.TextureBuffer, GLEnum.Rgba32f, Buffer.Id);
    }

    private static void Execute(in Call call)
    {
        var (mesh, subMesh, material, block, receiveShadows) = call.What;
        var program = call.Pass.Program(material.KeywordMask, call.Skinned);
        if (!program.Use())
            return;

        // Instance n of the call starts at FirstTexel + n * Stride: with 50 and 5, instance 2
        // begins at texel 60.
        program.SetValues(block, material, new Vector4(call.FirstTexel, call.Stride, receiveShadows ? 1 : 0, 0));
        GpuState.Apply(call.Pass.State.Resolve(block, material, DepthBias));
        mesh.Draw(subMesh, call.Instances);
    }

    private record struct Call(Drawable What, ShaderPass Pass, bool Skinned, int FirstTexel, int Stride, int Instances);
}
