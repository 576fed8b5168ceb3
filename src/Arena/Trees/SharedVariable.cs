namespace Arena;

/// <summary>Base class for named values that the tasks of a tree share.</summary>
public abstract class SharedVariable
{
    public string Name { get; internal set; } = "";

    /// <summary>The value as an object. Setting a value of another type throws an exception.</summary>
    internal abstract object? Boxed { get; set; }
    internal abstract Type ValueType { get; }
}
