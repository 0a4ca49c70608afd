using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>
/// Draws in a fixed order, outside any camera. Matrices and blocks are copied when recorded; meshes and materials are read when the list
/// is executed. A list can be executed any number of times, and leaves target and matrices as it found them.
/// </summary>
public sealed class CommandList
{
    private static readonly PropertyId MainTexId = "_MainTex";

    private readonly List<Command> commands = [];
    private readonly DrawArguments arguments = new();
    private readonly MaterialBlock blitBlock = new();

    private enum Verb
    {
        Draw,
        SetTarget,
        Clear,
        SetMatrices,
        SetScissor,
        SetDepthBias,
    }

    /// <summary>Forgets the recorded commands.</summary>
    public void Reset()
    {
        commands.Clear();
        arguments.Clear();
    }

    /// <summary>Null is the screen. Until this is called, the list draws into the target that is current when it is executed.</summary>
    public void SetTarget(RenderTarget? target) => commands.Add(new Command(Verb.SetTarget) { Target = target });

    /// <summary>Fills the target with a colour, unless that is null, and resets its depth.</summary>
    public void Clear(Color? color, bool depth = true) => commands.Add(new Command(Verb.Clear) { Color = color, Flag = depth });

    public void SetViewProjection(in Matrix4x4 view, in Matrix4x4 projection) =>
        commands.Add(new Command(Verb.SetMatrices) { Matrices = arguments.Keep([view, projection]) });

    /// <summary>Limits drawing to a rectangle in pixels from the lower left corner; null lifts the limit.</summary>
    public void SetScissor(Rect? area) => commands.Add(new Command(Verb.SetScissor) { Area = area });

    public void SetDepthBias(float slopeFactor, float units) =>
        commands.Add(new Command(Verb.SetDepthBias) { Vector = new Vector4(slopeFactor, units, 0, 0) });

    public void Draw(Mesh mesh, in Matrix4x4 matrix, Material material, int subMesh = 0, int pass = 0, MaterialBlock? block = null) =>
        DrawInstanced(mesh, new ReadOnlySpan<Matrix4x4>(in matrix), material, subMesh, pass, block);

    public void DrawInstanced(
        Mesh mesh, ReadOnlySpan<Matrix4x4> matrices, Material material, int subMesh = 0, int pass = 0, MaterialBlock? block = null) =>
        Record(new Drawable(mesh, subMesh, material, arguments.Keep(block), true), pass, matrices, default);

    /// <summary>Draws a renderer where and as it stands now, with any material.</summary>
    public void Draw(Renderer renderer, Material material, int subMesh = 0, int pass = 0)
    {
        if (renderer.Mesh is { } mesh)
        {
            var what = new Drawable(mesh, subMesh, material, arguments.Keep(renderer.Block), renderer.ReceiveShadows);
            Record(what, pass, [renderer.Object.LocalToWorld], renderer.PoseBones());
        }
    }

    /// <summary>Covers a target with one pass of a material that reads the source as <c>_MainTex</c>.</summary>
    public void Blit(Texture? source, RenderTarget? target, Material material, int pass = 0)
    {
        blitBlock.SetTexture(MainTexId, source);
        SetTarget(target);
        SetViewProjection(Matrix4x4.Identity, Matrix4x4.Identity);
        Draw(Primitives.FullScreen, Matrix4x4.Identity, material, 0, pass, blitBlock);
    }

    /// <summary>Runs the commands now. Without a GPU nothing happens.</summary>
    public void Execute()
    {
        if (!Gpu.Available || commands.Count == 0)
            return;

        var target = Viewport.Target;
        var view = Viewport.View;
        var projection = Viewport.Projection;
        foreach (ref readonly var command in CollectionsMarshal.AsSpan(commands))
        {
            if (command.Verb == Verb.Draw)
            {
                DrawList.Add(command.What, command.Pass!, arguments[command.Matrices], arguments[command.Bones]);
            }
            else
            {
                DrawList.Flush();
                ChangeState(command);
            }
        }

        Viewport.SetTarget(target);
        Viewport.SetMatrices(view, projection);
        DrawList.DepthBias = Vector2.Zero;
    }

    private void Record(in Drawable what, int pass, ReadOnlySpan<Matrix4x4> matrices, ReadOnlySpan<Matrix4x4> bones) =>
        commands.Add(new Command(Verb.Draw)
        {
            What = what,
            Pass = what.Material.Shader.Pass(pass),
            Matrices = arguments.Keep(matrices),
            Bones = arguments.Keep(bones),
        });

    private void ChangeState(in Command command)
    {
        switch (command.Verb)
        {
            case Verb.SetTarget:
                Viewport.SetTarget(command.Target);
                break;
            case Verb.Clear:
                GpuState.Clear(command.Color, command.Flag);
                break;
            case Verb.SetMatrices:
                Viewport.SetMatrices(arguments[command.Matrices][0], arguments[command.Matrices][1]);
                break;
            case Verb.SetScissor:
                GpuState.SetScissor(command.Area);
                break;
            case Verb.SetDepthBias:
                DrawList.DepthBias = command.Vector.AsVector2();
                break;
        }
    }

    private struct Command(Verb verb)
    {
        public readonly Verb Verb = verb;
        public Drawable What;
        public ShaderPass? Pass;
        public Range Matrices;
        public Range Bones;
        public RenderTarget? Target;
        public Color? Color;
        public Rect? Area;
        public Vector4 Vector;
        public bool Flag;
    }
}
