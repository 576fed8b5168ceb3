namespace Arena;

/// <summary>A shared value of one type.</summary>
public class SharedVariable<T> : SharedVariable
{
    public T Value { get; set; } = default!;

    internal override object? Boxed { get => Value; set => Value = (T)value!; }
    internal override Type ValueType => typeof(T);
}
