using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>
/// The members of a class that a template may set: those with a <see cref="FieldAttribute"/>, public properties of components that belong to the engine or the
/// arena, and public members of data records.
/// </summary>
sealed class SettableMembers
{
    const BindingFlags kDeclared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, SettableMembers> sKnown = new();

    readonly Dictionary<string, SettableMember> mByName = [];

    /// <summary>All members, those of the base classes first.</summary>
    internal readonly List<SettableMember> All = [];

    SettableMembers(Type type)
    {
        var isRecord = !typeof(Component).IsAssignableFrom(type);
        var types = new List<Type>();
        for (var at = type; at is not null && !IsRoot(at); at = at.BaseType) types.Insert(0, at);
        foreach (var at in types)
        {
            var takesPublic = isRecord || IsEngine(at);
            // Not GetMembers, since the runtime would then keep a description of every method.
            var members = at.GetFields(kDeclared).Concat<MemberInfo>(at.GetProperties(kDeclared));
            // Tokens follow the order of declaration, which reflection itself doesn't promise.
            foreach (var member in members.OrderBy(member => member.MetadataToken))
            {
                var isMarked = member.IsDefined(typeof(FieldAttribute), inherit: true);
                if (isMarked || (takesPublic && IsPublic(member, isRecord))) Add(new SettableMember(member));
            }
        }
    }

    /// <summary>Whether all code can read and set the member. Fields count only in data records.</summary>
    static bool IsPublic(MemberInfo member, bool isRecord) => member switch
    {
        PropertyInfo property =>
            property.GetIndexParameters().Length == 0 && property.SetMethod is { IsPublic: true } && property.GetMethod is { IsPublic: true },
        FieldInfo field => isRecord && field is { IsPublic: true, IsInitOnly: false },
        _ => false,
    };

    internal static SettableMembers Of(Type type) => sKnown.GetOrAdd(type, static t => new SettableMembers(t));

    static bool IsRoot(Type type) => type == typeof(object) || type == typeof(ValueType) || type == typeof(Component);

    /// <summary>True for classes of the engine and of the arena, whose public properties a template may set without a <see cref="FieldAttribute"/>.</summary>
    internal static bool IsEngine(Type type) => type.Assembly == typeof(App).Assembly || type.Namespace == "Arena";

    /// <summary>Finds a member by its name. The case of the first letter doesn't matter.</summary>
    internal SettableMember? Find(string name) => name == "" ? null : mByName.GetValueOrDefault(Key(name));

    void Add(SettableMember member)
    {
        // An overriding property replaces the one that it overrides.
        if (mByName.Remove(Key(member.Name), out var hidden)) All.Remove(hidden);
        mByName.Add(Key(member.Name), member);
        All.Add(member);
    }

    static string Key(string name) => char.ToLowerInvariant(name[0]) + name[1..];
}
