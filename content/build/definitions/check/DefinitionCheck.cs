namespace Kelvo.Content;

/// <summary>One kind of mistake that the program would read past in silence. Checks are found by themselves.</summary>
public abstract class DefinitionCheck
{
    private ContentContext context = null!;

    protected Definitions All { get; private set; } = null!;

    public void Run(Definitions definitions, ContentContext report)
    {
        All = definitions;
        context = report;
        Check();
    }

    protected abstract void Check();

    /// <summary>Reports the message at the node's file and line unless the condition holds, and gives the condition back.</summary>
    protected bool Require(bool condition, Json node, string message)
    {
        if (!condition)
            context.Error(node, message);

        return condition;
    }
}
