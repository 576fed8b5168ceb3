namespace Client;

/// <summary>Marks a field that the template sets to one of its elements, and names the entry of the skin with the look of that element.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class LookAttribute(string entry) : FieldAttribute
{
    public string Entry { get; } = entry;
}
