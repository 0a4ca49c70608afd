using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Kelvo.Engine;

/// <summary>
/// A picture that shaders sample. Row 0 is the bottom row (v = 0). The texels reach the GPU when first drawn with.
/// </summary>
public class Texture : IResource<Texture>, IDisposable, IGpuOnly
{
    private protected readonly GpuHandle handle = new(GpuObjectKind.Texture);

    private byte[]? texels;
    private bool isFinal;
    private int firstChangedRow = int.MaxValue;
    private int endChangedRow;
    private (TextureFilter, TextureWrap, int Anisotropy)? appliedSampling;

    /// <summary>The file's pixels have no colour, so two channels hold them: grey and alpha.</summary>
    private bool isGrey;

    public Texture(int width, int height, TextureFormat format = TextureFormat.Rgba8, bool mipmaps = false)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(width);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(height);
        Width = width;
        Height = height;
        Format = format;
        HasMipmaps = mipmaps;
    }

    public static Texture White { get; } = Solid("White", 255, 255);

    public static Texture Black { get; } = Solid("Black", 0, 255);

    public static Texture Transparent { get; } = Solid("Transparent", 0, 0);

    public static string[] Extensions { get; } = [".png", ".jpg"];

    public string Name { get; set; } = "";

    public int Width { get; }

    public int Height { get; }

    public TextureFormat Format { get; }

    public bool HasMipmaps { get; }

    /// <summary>Whether the colours are already multiplied by their alpha.</summary>
    public bool IsPremultiplied { get; set; }

    /// <summary>Off for pictures that are never seen at a slant.</summary>
    public bool Anisotropic { get; set; } = true;

    public TextureFilter Filter { get; set; } = TextureFilter.Bilinear;

    public TextureWrap Wrap { get; set; }

    /// <summary>The texels as last given to <c>SetPixels</c>, row by row.</summary>
    public ReadOnlySpan<byte> Pixels => Texels;

    private protected PictureFile? Source { get; init; }

    private protected virtual bool StartsWithTopRow => false;

    private protected virtual GLEnum Dimension => GLEnum.Texture2D;

    private protected virtual int RowCount => Height;

    private protected TexelLayout Layout => TexelLayout.Of(isGrey ? TextureFormat.Rg8 : Format);

    private byte[] Texels => texels ??= new byte[Width * RowCount * Layout.Bytes];

    /// <summary>A PNG or JPEG resource: plain 8-bit colour with straight alpha and mipmaps.</summary>
    public static Texture Read(string path, byte[] bytes) => FromFile(path, bytes, premultiply: false);

    /// <summary>Keeps only the file, which is decoded when it is first drawn with.</summary>
    internal static Texture FromFile(string name, byte[] bytes, bool premultiply)
    {
        var file = new PictureFile(bytes, premultiply);
        return new Texture(file.Width, file.Height, mipmaps: true) { Name = name, IsPremultiplied = premultiply, Source = file };
    }

    /// <summary>Sets all texels for good. Their copy in memory goes when the GPU has them.</summary>
    public void SetFinalPixels<T>(ReadOnlySpan<T> pixels) where T : unmanaged
    {
        SetPixels(pixels);
        isFinal = true;
        GpuOnly.Add(this);
    }

    /// <summary>Replaces the texels from the start; <typeparamref name="T"/> is any type whose bytes match the format.</summary>
    public void SetPixels<T>(ReadOnlySpan<T> pixels) where T : unmanaged
    {
        MemoryMarshal.AsBytes(pixels).CopyTo(Texels);
        MarkChanged(0, RowCount);
    }

    /// <summary>Replaces a rectangle of texels with tightly packed rows.</summary>
    public void SetPixels<T>(ReadOnlySpan<T> pixels, int x, int y, int width, int height) where T : unmanaged
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(x + width, Width);
        var source = MemoryMarshal.AsBytes(pixels);
        int size = Layout.Bytes;
        for (int row = 0; row < height; row++)
            source.Slice(row * width * size, width * size).CopyTo(Texels.AsSpan(((y + row) * Width + x) * size));

        MarkChanged(y, y + height);
    }

    /// <summary>Frees the GPU memory now instead of at some garbage collection.</summary>
    public virtual void Dispose()
    {
        handle.Release();
        GC.SuppressFinalize(this);
    }

    public override string ToString() => Name;

    unsafe void IGpuOnly.ReadBack()
    {
        if (texels is not null || !handle.IsLive)
            return;

        GpuState.BindTexture(GpuState.UploadUnit, Dimension, handle.Id);
        fixed (byte* start = Texels)
            Gpu.Api.GetTexImage(Dimension, 0, Layout.Channels, Layout.Type, start);
    }

    internal void Bind(int unit)
    {
        Prepare();
        GpuState.BindTexture(unit, Dimension, handle.Id);
    }

    /// <summary>Brings the GPU's copy up to date.</summary>
    private protected void Prepare()
    {
        var sampling = (Filter, Wrap, RenderSettings.Anisotropy);
        bool created = handle.Create();
        if (!created && endChangedRow == 0 && appliedSampling == sampling)
            return;

        GpuState.BindTexture(GpuState.UploadUnit, Dimension, handle.Id);
        if (created || endChangedRow > 0)
        {
            if (Source is not null)
                UploadFile(Source);
            else
                Upload(texels, created, firstChangedRow, endChangedRow);
            if (isFinal)
                texels = null;

            GenerateMipmaps();
            firstChangedRow = int.MaxValue;
            endChangedRow = 0;
        }

        if (created || appliedSampling != sampling)
        {
            appliedSampling = sampling;
            ApplySampling();
        }
    }

    private protected void GenerateMipmaps()
    {
        if (HasMipmaps)
        {
            GpuState.BindTexture(GpuState.UploadUnit, Dimension, handle.Id);
            Gpu.Api.GenerateMipmap(Dimension);
        }
    }

    private protected virtual unsafe void Upload(ReadOnlySpan<byte> data, bool whole, int firstRow, int endRow)
    {
        var layout = Layout;
        fixed (byte* start = data)
        {
            if (whole)
            {
                Gpu.Api.TexImage2D(Dimension, 0, (int)layout.Storage, (uint)Width, (uint)Height, 0, layout.Channels, layout.Type, start);
                return;
            }

            byte* rows = start + firstRow * Width * layout.Bytes;
            Gpu.Api.TexSubImage2D(Dimension, 0, 0, firstRow, (uint)Width, (uint)(endRow - firstRow), layout.Channels, layout.Type, rows);
        }
    }

    private static Texture Solid(string name, byte grey, byte alpha)
    {
        var texture = new Texture(1, 1) { Name = name };
        texture.SetPixels<byte>([grey, grey, grey, alpha]);
        return texture;
    }

    /// <summary>Moves grey and alpha of colourless pixels together, at the start of their memory. False when there is a colour.</summary>
    private static bool TryPackGrey(Span<Color32> pixels)
    {
        foreach (var pixel in pixels)
        {
            if (pixel.R != pixel.G || pixel.G != pixel.B)
                return false;
        }

        var packed = MemoryMarshal.AsBytes(pixels);
        for (int i = 0; i < pixels.Length; i++)
        {
            var pixel = pixels[i];
            packed[2 * i] = pixel.R;
            packed[2 * i + 1] = pixel.A;
        }

        return true;
    }

    // Through the C heap: megabytes of garbage would bring on a full collection in the middle of a fight.
    private unsafe void UploadFile(PictureFile file)
    {
        int count = file.Width * file.Height;
        void* memory = NativeMemory.AllocZeroed((nuint)count, (nuint)sizeof(Color32));
        var pixels = new Span<Color32>(memory, count);
        try
        {
            file.Decode(pixels, StartsWithTopRow);
        }
        catch (InvalidDataException damage)
        {
            Log.Error($"[Resources] «{Name}» не читается: {damage.Message}");
        }

        isGrey = TryPackGrey(pixels);
        Upload(MemoryMarshal.AsBytes(pixels), whole: true, 0, RowCount);
        NativeMemory.Free(memory);
    }

    private void MarkChanged(int firstRow, int endRow)
    {
        firstChangedRow = Math.Min(firstChangedRow, firstRow);
        endChangedRow = Math.Max(endChangedRow, endRow);
    }

    private void ApplySampling()
    {
        bool smooth = Filter == TextureFilter.Bilinear;
        var near = smooth ? GLEnum.Linear : GLEnum.Nearest;
        var far = smooth ? GLEnum.LinearMipmapLinear : GLEnum.NearestMipmapNearest;
        var edge = Wrap == TextureWrap.Repeat ? GLEnum.Repeat : GLEnum.ClampToEdge;
        Set(GLEnum.TextureMagFilter, near);
        Set(GLEnum.TextureMinFilter, HasMipmaps ? far : near);
        Set(GLEnum.TextureWrapS, edge);
        Set(GLEnum.TextureWrapT, edge);
        Set(GLEnum.TextureWrapR, edge);
        if (Format == TextureFormat.Depth16)
            Set(GLEnum.TextureCompareMode, GLEnum.CompareRefToTexture);

        if (isGrey)
        {
            Set(GLEnum.TextureSwizzleG, GLEnum.Red);
            Set(GLEnum.TextureSwizzleB, GLEnum.Red);
            Set(GLEnum.TextureSwizzleA, GLEnum.Green);
        }

        if (HasMipmaps && Anisotropic && Gpu.MaxAnisotropy > 1)
            Gpu.Api.TexParameter(Dimension, GLEnum.TextureMaxAnisotropy, Math.Clamp(RenderSettings.Anisotropy, 1, Gpu.MaxAnisotropy));
    }

    private void Set(GLEnum parameter, GLEnum value) => Gpu.Api.TexParameter(Dimension, parameter, (int)value);
}
