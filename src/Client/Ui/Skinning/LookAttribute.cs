namespace Client;

/// <summary>Names the entry of the skin that this element wears.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class LookAttribute(string entry) : FieldAttribute
{
    public string Entry { get; } = entry;
}
