using System.Reflection;
using Client;
using Engine;

namespace Play;

/// <summary>Searches everything that the game holds, beginning with its static fields, for data of a former player.</summary>
sealed class Leftovers
{
    const BindingFlags kAll = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly Assembly[] sGame = [typeof(GameManager).Assembly, typeof(Protocol.Json).Assembly, typeof(App).Assembly];

    readonly HashSet<object> mBelongings = new(ReferenceEqualityComparer.Instance);
    readonly string[] mNames;
    readonly HashSet<object> mSeen = new(ReferenceEqualityComparer.Instance);
    readonly HashSet<Type> mTypes = [];
    readonly Queue<(object Thing, Step Way)> mNext = new();
    readonly Dictionary<Type, FieldInfo[]> mFields = [];
    readonly List<string> mFound = [];

    /// <param name="owned">The objects that belonged to the player. Whatever only they refer to is searched for, too.</param>
    /// <param name="names">Texts that occur only in the player's data, such as ids and the name.</param>
    internal Leftovers(IReadOnlyCollection<object> owned, params string[] names)
    {
        mNames = names;
        mBelongings.UnionWith(owned);
        Find();
        var shared = mSeen.ToHashSet(ReferenceEqualityComparer.Instance);
        foreach (object thing in owned) LookInto(thing, new(null, ""));
        while (mNext.TryDequeue(out var next)) LookInto(next.Thing, next.Way);
        mBelongings.UnionWith(mSeen.Where(thing => thing is not Array && !shared.Contains(thing) && sGame.Contains(thing.GetType().Assembly)));
        mSeen.Clear();
        mTypes.Clear();
        mFields.Clear();
        mFound.Clear();
    }

    /// <summary>The path to each leftover, beginning with a static field.</summary>
    internal IReadOnlyList<string> Find()
    {
        foreach (var type in sGame.SelectMany(library => library.GetTypes())) LookAtStatics(type);
        while (mNext.TryDequeue(out var next)) LookInto(next.Thing, next.Way);
        return mFound;
    }

    void LookAtStatics(Type type)
    {
        if (type.ContainsGenericParameters || !mTypes.Add(type)) return;
        foreach (var field in type.GetFields(kAll | BindingFlags.Static))
            if (!field.IsLiteral && CanHold(field.FieldType)) Note(field.GetValue(null), new(null, $"{type.Name}.{field.Name}"));
    }

    void LookInto(object thing, Step way)
    {
        if (thing is Array array)
        {
            int place = 0;
            foreach (var part in array) Note(part, new(way, $"[{place++}]"));
            return;
        }
        foreach (var field in FieldsOf(thing.GetType())) Note(field.GetValue(thing), new(way, field.Name));
    }

    void Note(object? thing, Step way)
    {
        // Destroyed nodes and components don't count, though a schedule may still refer to them.
        if (thing is null || IsDestroyed(thing) || !CanHold(thing.GetType())) return;
        if (thing is string text)
        {
            if (Array.Exists(mNames, name => text.Contains(name, StringComparison.Ordinal))) mFound.Add($"{way}: {text[..Math.Min(80, text.Length)]}");
            return;
        }
        if (!thing.GetType().IsValueType && !mSeen.Add(thing)) return;
        if (mBelongings.Contains(thing))
        {
            mFound.Add($"{way}: {thing.GetType().Name}");
            return;
        }
        mNext.Enqueue((thing, way));
    }

    static bool IsDestroyed(object thing) => thing is Node node && !node.IsAlive() || thing is Component part && !part.IsAlive();

    FieldInfo[] FieldsOf(Type type)
    {
        if (mFields.TryGetValue(type, out var known)) return known;
        var fields = new List<FieldInfo>();
        for (var owner = type; owner is not null; owner = owner.BaseType)
        {
            if (sGame.Contains(owner.Assembly)) LookAtStatics(owner);
            fields.AddRange(owner.GetFields(kAll | BindingFlags.Instance).Where(field => CanHold(field.FieldType)));
        }
        return mFields[type] = [.. fields];
    }

    /// <summary>Whether a value of this type can refer to a player's data. Numbers, reflection and other libraries can't.</summary>
    static bool CanHold(Type type) => type is { IsPrimitive: false, IsEnum: false, IsPointer: false, IsByRefLike: false, IsFunctionPointer: false }
        && (type.GetElementType() is not { } part || CanHold(part))
        && !typeof(MemberInfo).IsAssignableFrom(type) && type != typeof(Assembly) && type != typeof(Thread)
        && (sGame.Contains(type.Assembly) || type.Namespace is { } name && name.StartsWith("System", StringComparison.Ordinal)
            && !name.StartsWith("System.Reflection", StringComparison.Ordinal) && !name.StartsWith("System.Net", StringComparison.Ordinal));

    sealed record Step(Step? Before, string Name)
    {
        public override string ToString() => Before is null ? Name : $"{Before} > {Name}";
    }
}
