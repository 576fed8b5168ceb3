namespace Rules;

/// <summary>
/// Names the table of `content/rules` that fills a record. Several records may share one table. Those in this library hold what both client and server need,
/// and those of the server what only the server may know.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class TableAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
