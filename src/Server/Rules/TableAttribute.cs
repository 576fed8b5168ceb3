namespace Server;

/// <summary>Names the file of `rules` that fills a record: no other keys than the record's, and those that it requires.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class TableAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
