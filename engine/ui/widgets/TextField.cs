namespace Kelvo.Engine;

/// <summary>A single line that the player types into, with a caret, a selection and the clipboard.</summary>
public sealed partial class TextField : Control, IPointerDrag
{
    private string text = "";
    private int caret;

    /// <summary>The other end of the selection; equal to the caret when nothing is selected.</summary>
    private int mark;

    public TextField() => TintsWhenPressed = false;

    public event Action<string>? Changed;

    /// <summary>Raised with the text when the field loses the caret.</summary>
    public event Action<string>? EditEnded;

    /// <summary>The field that has the caret.</summary>
    public static TextField? Focused { get; private set; }

    /// <summary>The most characters that can be typed; 0 for any number.</summary>
    public int Limit { get; set; }

    /// <summary>Turns each typed character into the one to insert, or into none.</summary>
    public Func<char, char?>? Filter { get; set; }

    /// <summary>Finds in a pasted text what is meant for this field.</summary>
    public Func<string, string>? ReadPasted { get; set; }

    public string Text
    {
        get => text;
        set
        {
            bool differs = text != value;
            SetQuietly(value);
            if (differs)
                Changed?.Invoke(text);
        }
    }

    private Range Selection => Math.Min(caret, mark)..Math.Max(caret, mark);

    /// <summary>A <see cref="Filter"/> for Latin letters and digits.</summary>
    public static char? LatinAndDigits(char typed) => char.IsAsciiLetterOrDigit(typed) ? typed : null;

    /// <summary>Sets the text without raising <see cref="Changed"/>.</summary>
    public void SetQuietly(string newText)
    {
        text = newText;
        MoveCaret(text.Length, select: false);
    }

    public void Focus()
    {
        if (Focused == this)
            return;
        Focused?.Blur();
        Focused = this;
        Input.WantsText = true;
        UpdateView();
    }

    public void Blur()
    {
        if (Focused != this)
            return;
        Focused = null;
        Input.WantsText = false;
        UpdateView();
        EditEnded?.Invoke(text);
    }

    /// <summary>Replaces the selection by as much of the characters as filter and limit allow.</summary>
    public void Type(string characters)
    {
        var allowed = characters.Where(typed => !char.IsControl(typed) && !char.IsSurrogate(typed))
            .Select(typed => Filter is null ? typed : Filter(typed))
            .OfType<char>();
        int room = Limit > 0 ? Limit - text.Length + Math.Abs(caret - mark) : int.MaxValue;
        if (string.Concat(allowed.Take(room)) is { Length: > 0 } inserted)
            ReplaceSelection(inserted);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (Accepts(pointer))
            MoveCaret(IndexAt(pointer.Position), select: true);
    }

    /// <summary>A press on anything else takes the caret away.</summary>
    internal static void PressedOn(UiRect? pressed)
    {
        if (Focused?.Rect != pressed)
            Focused?.Blur();
    }

    internal void Press(Key key)
    {
        switch (key)
        {
            case Key.Left or Key.Right:
                MoveCaret(caret + (key == Key.Left ? -1 : 1), Input.Shift);
                break;
            case Key.Home or Key.End:
                MoveCaret(key == Key.Home ? 0 : text.Length, Input.Shift);
                break;
            case Key.Backspace or Key.Delete:
                if (caret == mark)
                    MoveCaret(caret + (key == Key.Backspace ? -1 : 1), select: true);
                ReplaceSelection("");
                break;
            case Key.Enter or Key.KeypadEnter or Key.Escape:
                Blur();
                break;
            case Key.A when Input.Control:
                mark = 0;
                MoveCaret(text.Length, select: true);
                break;
            case Key.C or Key.X when Input.Control && caret != mark:
                if (Input.SetClipboard(text[Selection]) && key == Key.X)
                    ReplaceSelection("");
                break;
            case Key.V when Input.Control:
                Type(ReadPasted?.Invoke(Input.Clipboard) ?? Input.Clipboard);
                break;
        }
    }

    protected override void OnPress(PointerEvent pointer)
    {
        Focus();
        MoveCaret(IndexAt(pointer.Position), Input.Shift);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Blur();
    }

    private void ReplaceSelection(string inserted)
    {
        int start = Selection.Start.Value;
        int end = Selection.End.Value;
        string before = text;
        text = text[..start] + inserted + text[end..];
        MoveCaret(start + inserted.Length, select: false);
        if (text != before)
            Changed?.Invoke(text);
    }

    private void MoveCaret(int index, bool select)
    {
        caret = Math.Clamp(index, 0, text.Length);
        mark = select ? mark : caret;
        UpdateView();
    }
}
