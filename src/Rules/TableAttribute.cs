namespace Rules;

/// <summary>
/// Names the table of `content/rules` that fills a record. Several records may share one table: those in this library have what client and server
/// both need, those of the server what only the server may know.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class TableAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
