using System.Collections.Concurrent;

namespace Engine;

/// <summary>The marked fields that a template must set: neither nullable nor with a value of their own.</summary>
static class RequiredFields
{
    static readonly ConcurrentDictionary<Type, SettableMember[]> sKnown = new();

    internal static SettableMember[] Of(Type type) => sKnown.GetOrAdd(type, Find);

    static SettableMember[] Find(Type type)
    {
        var fresh = Activator.CreateInstance(type, nonPublic: true)!;
        return [.. SettableMembers.Of(type).All.Where(member => member is { IsMarked: true, IsNullable: false }
            && !member.Type.IsValueType && member.Get(fresh) is null)];
    }
}
