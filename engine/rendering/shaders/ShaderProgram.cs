using System.Text.RegularExpressions;
using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>One compiled variant of a pass. A variant that does not compile is reported once and draws nothing.</summary>
internal sealed partial class ShaderProgram(string name, string vertexCode, string fragmentCode)
{
    private const string InstanceDataName = "_InstanceData";
    private const string DrawDataName = "_DrawData";

    private readonly GpuHandle handle = new(GpuObjectKind.Program);

    private Uniform[] uniforms = [];
    private int drawDataLocation;
    private bool linked;

    public bool Use()
    {
        if (handle.Create())
            linked = Link();

        if (linked)
            GpuState.UseProgram(handle.Id);

        return linked;
    }

    public void SetValues(MaterialBlock? block, Material material, Vector4 drawData)
    {
        Gpu.Api.Uniform4(drawDataLocation, drawData);
        foreach (var uniform in uniforms)
            uniform.Set(in ShaderValues.Resolve(uniform.Id, block, material));
    }

    [GeneratedRegex(@"0[:(](\d+)")]
    private static partial Regex ErrorLinePattern();

    private static string QuoteFirstError(string log, string code)
    {
        var match = ErrorLinePattern().Match(log);
        return match.Success ? code.Split('\n').ElementAtOrDefault(int.Parse(match.Groups[1].Value) - 1)?.Trim() ?? "" : "";
    }

    private bool Link()
    {
        var gl = Gpu.Api;

        // A software rasteriser keeps shaders in blocks that it hardly fills. In fresh pages the empty parts take no memory: 20 MB in all.
        if (Gpu.IsSoftware)
            NativeHeap.ReturnFreeMemory();

        if (!Attach(ShaderType.VertexShader, vertexCode) || !Attach(ShaderType.FragmentShader, fragmentCode))
            return false;

        gl.LinkProgram(handle.Id);
        if (gl.GetProgram(handle.Id, GLEnum.LinkStatus) == 0)
        {
            Log.Error($"[Shader] {name} does not link: {gl.GetProgramInfoLog(handle.Id)}");
            return false;
        }

        GpuState.UseProgram(handle.Id);
        FindUniforms();
        return true;
    }

    private bool Attach(ShaderType stage, string code)
    {
        var gl = Gpu.Api;
        uint shader = gl.CreateShader(stage);
        gl.ShaderSource(shader, code);
        gl.CompileShader(shader);
        bool compiled = gl.GetShader(shader, GLEnum.CompileStatus) != 0;
        if (compiled)
        {
            gl.AttachShader(handle.Id, shader);
        }
        else
        {
            string log = gl.GetShaderInfoLog(shader);
            Log.Error($"[Shader] {name}, {stage}: {log.Trim()}\n    in: {QuoteFirstError(log, code)}");
        }

        gl.DeleteShader(shader);
        return compiled;
    }

    private void FindUniforms()
    {
        var gl = Gpu.Api;
        var found = new List<Uniform>();
        int nextUnit = DrawList.InstanceUnit + 1;
        drawDataLocation = gl.GetUniformLocation(handle.Id, DrawDataName);
        gl.Uniform1(gl.GetUniformLocation(handle.Id, InstanceDataName), DrawList.InstanceUnit);
        for (uint i = 0u; i < gl.GetProgram(handle.Id, GLEnum.ActiveUniforms); i++)
        {
            string uniformName = gl.GetActiveUniform(handle.Id, i, out int length, out var type).Replace("[0]", "");
            if (uniformName is not (InstanceDataName or DrawDataName))
                found.Add(Uniform.Create(uniformName, gl.GetUniformLocation(handle.Id, uniformName), type, length, ref nextUnit));
        }

        uniforms = [.. found];
    }
}
