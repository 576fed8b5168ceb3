namespace Engine;

/// <summary>A component of a pattern, with its class and the values of its fields.</summary>
sealed class PatternComponent(Type type, PatternNode node)
{
    internal readonly Type Type = type;
    internal readonly PatternNode Node = node;
    internal readonly List<(SettableMember Member, FieldValue Value)> Fields = [];
    /// <summary>Names of the fields that the template sets, including those whose value couldn't be read.</summary>
    internal readonly HashSet<string> Written = [];
    internal bool Enabled = true;

    /// <summary>Index of the component in its <see cref="Pattern"/>.</summary>
    internal int Number;

    internal void Set(SettableMember member, FieldValue value)
    {
        Fields.RemoveAll(field => field.Member.Name == member.Name);
        Fields.Add((member, value));
    }
}
