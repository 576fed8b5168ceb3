namespace Arena;

/// <summary>Something that the tasks of a tree share by name.</summary>
public abstract class SharedVariable
{
    public string Name { get; internal set; } = "";

    /// <summary>The value as anything; setting one of another type is an error.</summary>
    internal abstract object? Boxed { get; set; }
    internal abstract Type ValueType { get; }
}
