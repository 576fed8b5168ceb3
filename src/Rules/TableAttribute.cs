namespace Rules;

/// <summary>
/// Names the file of `content/rules` that fills a record. Several records may share one table: what both sides play by stands in this library,
/// what only the server may know in a record of its own.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class TableAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
