namespace Kelvo.Platform;

/// <summary>A kind of resource that is read from a file. One path may hold several kinds, told apart by their extensions.</summary>
public interface IResource<TSelf> where TSelf : class, IResource<TSelf>
{
    /// <summary>The file extensions to try, in order, each with its dot.</summary>
    static abstract string[] Extensions { get; }

    /// <summary>May throw on damaged data: the loader logs that and answers "missing".</summary>
    static abstract TSelf? Read(string path, byte[] bytes);
}
