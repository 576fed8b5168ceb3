namespace Client;

/// <summary>Names the entry of the skin that has the look of this element.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class LookAttribute(string entry) : FieldAttribute
{
    public string Entry { get; } = entry;
}
