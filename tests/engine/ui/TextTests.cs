namespace Kelvo.Engine.Tests;

public sealed class TextTests : CanvasTest
{
    [Theory]
    [InlineData("<color=#ff000080><i>Яд</i></color>", "Яд")]
    [InlineData("<color=#f00>Я</color>д</b>", "Яд")]
    [InlineData("2 < 3 <u> <color=#12> <size=-1>", "2 < 3 <u> <color=#12> <size=-1>")]
    public void Tags_take_no_room_and_anything_else_stays_visible(string text, string visible)
    {
        var label = Text(Box(Root, 0, 0, 900, 50), text);
        Assert.Equal(label.WidthOf(visible), label.PreferredWidth, 0.01f);
    }

    [Fact]
    public void Printed_and_assigned_texts_replace_each_other()
    {
        var label = Text(Box(Root, 0, 0, 900, 50), "1");
        _ = label.PreferredWidth;
        label.Print($"{12} / {345}");
        Assert.Equal(label.WidthOf("12 / 345"), label.PreferredWidth, 0.01f);

        label.Text = "1";
        Assert.Equal(label.WidthOf("1"), label.PreferredWidth, 0.01f);
        label.Print($"{12} / {345}");
        Assert.Equal("12 / 345", label.Text);
    }

    [Fact]
    public void Nested_tags_restore_the_outer_style()
    {
        var label = Text(Box(Root, 0, 0, 900, 100), "Н<color=#ff0000><size=40>Н<color=#00ff00>Н</color></size>Н</color>Н");
        var glyphs = label.Mesh.Vertices.ToArray().Chunk(4).ToList();
        Color32 white = Color.White, red = new(255, 0, 0), green = new(0, 255, 0);
        float small = Height(glyphs[0]);

        Assert.Equal([white, red, green, red, white], glyphs.Select(glyph => glyph[0].Color));
        Assert.Equal([1, 2, 2, 1, 1], glyphs.Select(glyph => MathF.Round(Height(glyph) / small)));

        static float Height(UiVertex[] quad) => quad[2].Position.Y - quad[0].Position.Y;
    }

    [Fact]
    public void Text_wraps_only_when_it_must_and_truncates_by_whole_lines()
    {
        var label = Text(Box(Root, 0, 0, 900, 30), "Клинок рассвета");
        float line = label.PreferredHeight;
        label.Rect.SetLength(0, label.PreferredWidth);
        Assert.Equal(line, label.PreferredHeight);

        label.Rect.SetLength(0, label.PreferredWidth - 1);
        Assert.Equal(2 * line, label.PreferredHeight, 0.01f);
        label.Truncate = true;
        Assert.Equal(label.WidthOf("Клинок"), label.DrawnSize.X, 0.01f);

        label.Rect.SetLength(0, 0);
        Assert.Equal(14 * line, label.PreferredHeight, 0.01f);
    }

    [Fact]
    public void A_dash_does_not_begin_a_line()
    {
        var label = Text(Box(Root, 0, 0, 900, 100), "Сторона и сложность — тут");
        label.Rect.SetLength(0, label.WidthOf("Сторона и сложность"));
        Assert.Equal(label.WidthOf("сложность — тут"), label.DrawnSize.X, 0.01f);
    }

    [Theory]
    [InlineData("ГА")]
    [InlineData("AV")]
    [InlineData("Т.")]
    public void A_kerned_pair_is_measured_and_drawn_closer_but_not_across_a_break(string pair)
    {
        var label = Text(Box(Root, 0, 0, 900, 300), pair, 100);
        float LeftOfSecond() => label.Mesh.Vertices[4].Position.X - label.Rect.Area.X - label.Font[pair[1]].Min.X * label.Size;
        float first = label.WidthOf(pair.AsSpan(0, 1));
        float second = label.WidthOf(pair.AsSpan(1));

        Assert.InRange(first + second - label.PreferredWidth, 3, 20);
        Assert.Equal(label.PreferredWidth - second, LeftOfSecond(), 0.01f);

        label.Rect.SetLength(0, first);
        Assert.Equal(0, LeftOfSecond(), 0.01f);
    }

    [Fact]
    public void Best_fit_shrinks_rather_than_splitting_a_word()
    {
        var label = Text(Box(Root, 0, 0, 150, 400), "Недостаточно");
        label.BestFit(10, 40);

        Assert.InRange(label.DrawnSize.X, 140, 150);
        Assert.True(label.DrawnSize.Y < 40);
    }

    [Theory]
    [InlineData("Regular")]
    [InlineData("Semi")]
    [InlineData("Bold")]
    [InlineData("Black")]
    [InlineData("Heading")]
    public void Every_face_holds_the_characters_that_the_interface_and_players_names_are_written_with(string face)
    {
        const string Symbols = "АЁЯаёяAz09★✓♛▾▸•→↓↑×·—–−…«»≤№";
        const string Neighbours = "ӘәҒғҚқҢңӨөҰұҮүҺһІіҐґЇїЎўĄąĆćĘęŁłŃńŚśŹźŻżČčĎďĚěŇňŘřŤťŮůĞğİıŞşƏəȘșȚțĀāĖėŐőŲų";
        var font = Resources.Load<Font>("Fonts/" + face)!;
        var texts = Resources.Json("GameData/localization/kelvo_russian")!.Members.SelectMany(member => member.Value.AsString());
        Assert.DoesNotContain(texts.Union(Symbols).Union(Neighbours).Except(" \u00a0\n"), character =>
            !font.Has(character) || font[character].Min == font[character].Max);
    }
}
