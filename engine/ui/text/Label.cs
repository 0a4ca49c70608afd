namespace Kelvo.Engine;

/// <summary>A copy of a text drawn behind it: moved for a shadow, grown for an outline, or both.</summary>
public readonly record struct TextBacking(Color Color, Vector2 Offset, float Growth);

/// <summary>Shows text. Its preferred size can be asked at any moment.</summary>
public sealed class Label : Graphic
{
    private const float ItalicSlant = 0.2f;

    /// <summary>Null while <see cref="printed"/> alone holds the text.</summary>
    private string? text = "";
    private char[] printed = [];
    private int printedLength;
    private float? preferredWidth;
    private (float Width, float Height)? wrapped;

    public string Text { get => text ??= new string(Characters); set => SetAndMeasure(ref text, value ?? ""); }

    /// <summary>The text, without making a string of it.</summary>
    public ReadOnlySpan<char> Characters => text is not null ? text : printed.AsSpan(0, printedLength);

    public Font Font { get => field ?? Font.Default; set => SetAndMeasure(ref field!, value); }

    public float Size { get; set => SetAndMeasure(ref field, value); } = 24;

    public TextAlign Align { get; set => SetAndRebuild(ref field, value); }

    /// <summary>Breaks lines at the element's width; otherwise they stick out.</summary>
    public bool Wrap { get; set => SetAndMeasure(ref field, value); } = true;

    /// <summary>Leaves out the lines below the element's height; otherwise they stick out.</summary>
    public bool Truncate { get; set => SetAndRebuild(ref field, value); }

    public float LineSpacing { get; set => SetAndMeasure(ref field, value); } = 1;

    /// <summary>Whether tags are read. Off for anything a player has typed.</summary>
    public bool Rich { get; set => SetAndMeasure(ref field, value); } = true;

    public bool Italic { get; set => SetAndRebuild(ref field, value); }

    /// <summary>When above zero, the text shrinks as far as this size to fit its element.</summary>
    public float MinSize { get; set => SetAndRebuild(ref field, value); }

    public TextBacking? Shadow { get; set => SetAndRebuild(ref field, value); }

    public TextBacking? Outline { get; set => SetAndRebuild(ref field, value); }

    /// <summary>The width of the longest line when nothing is wrapped.</summary>
    public float PreferredWidth => preferredWidth ??= Typeset(Size, float.PositiveInfinity).Width;

    /// <summary>The height of all lines at the element's present width.</summary>
    public float PreferredHeight
    {
        get
        {
            float width = WrapWidth;
            if (wrapped?.Width != width)
                wrapped = (width, Typeset(Size, width).Height);
            return wrapped.Value.Height;
        }
    }

    /// <summary>The size of the text as it is drawn: wrapped, shrunk and truncated.</summary>
    public Vector2 DrawnSize
    {
        get
        {
            var block = TypesetToFit();
            return new Vector2(block.Width, block.Height);
        }
    }

    protected override Texture MainTexture => Font.FaceFor(Size, bold: false).Atlas;

    private float WrapWidth => Wrap ? Rect.Width : float.PositiveInfinity;

    /// <summary>Sets the text without making a string, for numbers that change all the time: <c>Print($"{now} / {most}")</c>.</summary>
    public void Print(ref TextPieces line)
    {
        Print(line.Text);
        line.Clear();
    }

    public void Print(ReadOnlySpan<char> line)
    {
        if (line.SequenceEqual(Characters))
            return;

        Spares<char>.Grow(ref printed, line.Length);
        line.CopyTo(printed);
        text = null;
        printedLength = line.Length;
        Remeasure();
    }

    /// <summary>Takes the largest size between two at which the text fits its element.</summary>
    public void BestFit(float minSize, float maxSize)
    {
        MinSize = minSize;
        Size = maxSize;
    }

    /// <summary>The width of some plain characters in this label's font and size.</summary>
    public float WidthOf(ReadOnlySpan<char> characters)
    {
        var face = Font.FaceFor(Size, bold: false);
        float width = 0f;
        for (int i = 0; i < characters.Length; i++)
            width += face[characters[i]].Advance + (i > 0 ? face.Kerning(characters[i - 1], characters[i]) : 0);
        return width * Size;
    }

    protected override void BuildMesh(UiMesh mesh)
    {
        var area = Rect.Area;
        var block = TypesetToFit();
        if (Shadow is not null)
            AddGlyphs(mesh, area, block, Shadow);
        if (Outline is not null)
            AddGlyphs(mesh, area, block, Outline);
        AddGlyphs(mesh, area, block, null);
    }

    private static void AddGlyph(UiMesh mesh, in TextBlock.Letter letter, Vector2 pen, Color32 color, TextBacking backing)
    {
        var glyph = letter.Face[letter.Character];
        if (glyph.Min == glyph.Max)
            return;
        float size = letter.Style.Size;
        byte texture = mesh.IndexOf(letter.Face.Atlas);
        var origin = pen + backing.Offset;
        mesh.AddQuad(origin + glyph.Min * size, origin + glyph.Max * size, color, glyph.UvMin, glyph.UvMax);
        foreach (ref var vertex in mesh.Vertices[^4..])
        {
            if (letter.Style.Italic)
                vertex.Position.X += (vertex.Position.Y - origin.Y) * ItalicSlant;
            vertex.Texture = texture;
            vertex.DistanceRange = letter.Face.DistanceRange * size;
            vertex.Growth = backing.Growth;
            vertex.Baseline = pen.Y;
        }
    }

    private void AddGlyphs(UiMesh mesh, Rect area, TextBlock block, TextBacking? backing)
    {
        float top = area.Max.Y - (area.Height - block.Height) * Align.Fraction(1);
        foreach (var line in block.Lines)
        {
            var pen = new Vector2(area.X + (area.Width - line.Width) * Align.Fraction(0), top - line.Baseline);
            for (int i = line.Start; i < line.End; i++)
            {
                ref readonly var letter = ref block.Letters[i];
                pen.X += i > line.Start ? letter.Kerning : 0;
                var ink = letter.Style.Color is { } own ? ((Color)own).WithAlpha(((Color)own).A * Color.A) : Color;
                var color = backing is { } behind ? behind.Color.WithAlpha(behind.Color.A * ink.A) : ink;
                AddGlyph(mesh, letter, pen, color, backing ?? default);
                pen.X += letter.Advance;
            }
        }
    }

    private TextBlock TypesetToFit()
    {
        var room = Rect.Size + new Vector2(TextBlock.Tolerance);
        float width = WrapWidth;
        float size = Size;
        var block = Typeset(size, width);
        while (MinSize > 0 && size > MinSize && (block.Width > room.X || block.Height > room.Y || block.SplitsWord))
            block = Typeset(size = Math.Max(MinSize, size - 1), width);
        if (Truncate)
            block.Truncate(room.Y);
        return block;
    }

    private TextBlock Typeset(float size, float width)
    {
        var block = TextBlock.Shared;
        block.Shape(new RichText(Characters, new TextStyle(Size, null, false, Italic), Rich), Font, Size > 0 ? size / Size : 0);
        block.BreakLines(width, LineSpacing);
        return block;
    }

    private void SetAndMeasure<T>(ref T stored, T value)
    {
        if (Change(ref stored, value))
            Remeasure();
    }

    private void Remeasure()
    {
        preferredWidth = null;
        wrapped = null;
        MarkMeshDirty();
        if (Rect is not null)
            Layout.MarkDirty(Rect);
    }
}
