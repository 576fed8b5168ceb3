namespace Arena;

/// <summary>A named value of one type that the tasks of a tree share.</summary>
public class SharedVariable<T> : SharedVariable
{
    public T Value { get; set; } = default!;

    internal override object? Boxed { get => Value; set => Value = (T)value!; }
    internal override Type ValueType => typeof(T);
}
