namespace Kelvo.Content;

/// <summary>A line of an effect script and where it stands.</summary>
internal sealed record ScriptLine(string File, int Number, string Text)
{
    /// <summary>Does the work for this line, and reports here whatever turns out to be written wrongly.</summary>
    public void Checked(ContentContext context, Action work)
    {
        try
        {
            work();
        }
        catch (FormatException fault)
        {
            context.Error(File, Number, fault.Message);
        }
    }
}

/// <summary>A heading such as "effect" or "recipe" with the indented lines below it.</summary>
internal sealed record ScriptBlock(ScriptLine Heading, string Folder, List<ScriptLine> Lines);
