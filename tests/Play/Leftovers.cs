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
        // Fills mSeen with everything that the game can reach without going through the player's objects.
        Find();
        var shared = mSeen.ToHashSet(ReferenceEqualityComparer.Instance);
        // Adds to mSeen what only the player's objects refer to.
        foreach (object thing in owned) LookInto(thing, new(Before: null, ""));
        while (mNext.TryDequeue(out var next)) LookInto(next.Thing, next.Way);
        mBelongings.UnionWith(mSeen.Where(IsOnlyOfPlayer));
        mSeen.Clear();
        mTypes.Clear();
        // FieldsOf also finds static fields, but only of types that it doesn't know yet.
        mFields.Clear();
        mFound.Clear();

        bool IsOnlyOfPlayer(object thing) => !shared.Contains(thing) && thing is not Array && sGame.Contains(thing.GetType().Assembly);
    }

    /// <summary>Returns the path to each leftover, beginning with a static field.</summary>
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
            if (!field.IsLiteral && CanHold(field.FieldType)) Note(field.GetValue(null), new(Before: null, $"{type.Name}.{field.Name}"));
    }

    void LookInto(object thing, Step way)
    {
        if (thing is Array array)
        {
            int index = 0;
            foreach (var part in array)
            {
                Note(part, new(way, $"[{index}]"));
                index++;
            }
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
            bool isOfPlayer = Array.Exists(mNames, name => text.Contains(name, StringComparison.Ordinal));
            if (isOfPlayer) mFound.Add($"{way}: {text[..Math.Min(80, text.Length)]}");
            return;
        }
        // A value is boxed anew each time, so it can't be recognised.
        bool isNew = thing.GetType().IsValueType || mSeen.Add(thing);
        if (!isNew) return;
        if (mBelongings.Contains(thing))
        {
            mFound.Add($"{way}: {thing.GetType().Name}");
            return;
        }
        mNext.Enqueue((thing, way));
    }

    static bool IsDestroyed(object thing) => thing switch
    {
        Node node => !node.IsAlive(),
        Component part => !part.IsAlive(),
        _ => false,
    };

    FieldInfo[] FieldsOf(Type type)
    {
        if (mFields.TryGetValue(type, out var known)) return known;
        var fields = new List<FieldInfo>();
        for (var owner = type; owner is not null; owner = owner.BaseType)
        {
            // A generic type has static fields for each type argument, so they are only found here.
            if (sGame.Contains(owner.Assembly)) LookAtStatics(owner);
            fields.AddRange(owner.GetFields(kAll | BindingFlags.Instance).Where(field => CanHold(field.FieldType)));
        }
        FieldInfo[] all = [.. fields];
        mFields[type] = all;
        return all;
    }

    /// <summary>Whether a value of this type can refer to a player's data. Only types of the game and some of .NET can.</summary>
    static bool CanHold(Type type)
    {
        if (type.IsPrimitive || type.IsEnum || type.IsPointer || type.IsByRefLike || type.IsFunctionPointer) return false;
        if (type.GetElementType() is { } element && !CanHold(element)) return false;
        if (typeof(MemberInfo).IsAssignableFrom(type) || type == typeof(Assembly) || type == typeof(Thread)) return false;
        if (sGame.Contains(type.Assembly)) return true;
        return IsIn("System") && !IsIn("System.Reflection") && !IsIn("System.Net");

        bool IsIn(string library) => type.Namespace?.StartsWith(library, StringComparison.Ordinal) == true;
    }

    sealed record Step(Step? Before, string Name)
    {
        public override string ToString() => Before is null ? Name : $"{Before} > {Name}";
    }
}
