using System.Collections.Concurrent;

namespace Engine;

/// <summary>The fields that a template must set, since they start as null but aren't nullable.</summary>
static class RequiredFields
{
    static readonly ConcurrentDictionary<Type, SettableMember[]> sKnown = new();

    internal static SettableMember[] Of(Type type) => sKnown.GetOrAdd(type, Find);

    static SettableMember[] Find(Type type)
    {
        var created = Activator.CreateInstance(type, nonPublic: true)!;
        return [.. SettableMembers.Of(type).All.Where(member => member is { IsMarked: true, IsNullable: false }
            && !member.Type.IsValueType && member.Get(created) is null)];
    }
}
