namespace Kelvo.Sim;

/// <summary>Binds a class to the name of a definition. The arguments are passed to its constructor.</summary>
public abstract class BehaviourAttribute(string name, object[] arguments) : Attribute
{
    public string Name { get; } = name;

    public IReadOnlyList<object> Arguments => arguments;

    /// <summary>Creates a new instance of the class that carries this attribute.</summary>
    public T Construct<T>(Type carrier) => (T)Activator.CreateInstance(carrier, arguments)!;
}

/// <summary>Registers an <see cref="AbilityLogic"/> as the behaviour of the named ability.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class AbilityAttribute(string name, params object[] arguments) : BehaviourAttribute(name, arguments);
