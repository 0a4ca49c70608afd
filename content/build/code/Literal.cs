namespace Kelvo.Content;

/// <summary>A string as it is written in the code of a type.</summary>
public sealed record Literal(string Text, Type Owner)
{
    /// <summary>The class that its author would name: lambdas and iterators are compiled into nested ones.</summary>
    public string Asker
    {
        get
        {
            var type = Owner;
            while (type is { Name: ['<', ..], DeclaringType: { } outer })
                type = outer;
            return type.Name.Split('`')[0];
        }
    }
}
