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

    /// <param name="owned">The objects that belonged to the player. Whatever only they refer to is searched for, too.</param>
    /// <param name="names">Texts that occur only in the player's data, such as ids and the name.</param>
    internal Leftovers(IReadOnlyCollection<object> owned, params string[] names)
    {
        mNames = names;
        mBelongings.UnionWith(owned);
        var search = new Search(mBelongings, mNames);
        // A search doesn't look into the player's objects, so it first sees only what the game can reach without them.
        search.FollowStatics();
        var shared = search.Seen.ToHashSet(ReferenceEqualityComparer.Instance);
        search.FollowFieldsOf(owned);
        mBelongings.UnionWith(search.Seen.Where(IsOnlyOfPlayer));

        bool IsOnlyOfPlayer(object thing)
        {
            // All empty lists of a type share one array, so an array may belong to others, too. The objects in it are looked at one by one.
            if (thing is Array) return false;
            return !shared.Contains(thing) && sGame.Contains(thing.GetType().Assembly);
        }
    }

    /// <summary>Returns the path to each leftover, beginning with a static field.</summary>
    internal IReadOnlyList<string> Find()
    {
        var search = new Search(mBelongings, mNames);
        search.FollowStatics();
        return search.Found;
    }

    static bool IsDestroyed(object thing) => thing switch
    {
        Node node => !node.IsAlive(),
        Component part => !part.IsAlive(),
        _ => false,
    };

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

    /// <summary>One search through the game's objects. It notes the player's objects, but doesn't look into them.</summary>
    /// <param name="belongings">The player's objects.</param>
    /// <param name="names">Texts that occur only in the player's data.</param>
    sealed class Search(HashSet<object> belongings, string[] names)
    {
        readonly HashSet<Type> mTypes = [];
        readonly Queue<(object Thing, Step Way)> mNext = new();
        readonly Dictionary<Type, FieldInfo[]> mFields = [];

        /// <summary>All objects that the search has come to, the player's among them.</summary>
        internal HashSet<object> Seen { get; } = new(ReferenceEqualityComparer.Instance);

        /// <summary>The paths to the player's objects and texts.</summary>
        internal List<string> Found { get; } = [];

        /// <summary>Looks at everything that can be reached from the game's static fields.</summary>
        internal void FollowStatics()
        {
            foreach (var type in sGame.SelectMany(library => library.GetTypes())) LookAtStatics(type);
            LookIntoNext();
        }

        /// <summary>Looks at everything that can be reached from the fields of these objects.</summary>
        internal void FollowFieldsOf(IEnumerable<object> things)
        {
            foreach (object thing in things) LookInto(thing, new(Before: null, ""));
            LookIntoNext();
        }

        void LookIntoNext()
        {
            while (mNext.TryDequeue(out var next)) LookInto(next.Thing, next.Way);
        }

        void LookAtStatics(Type type)
        {
            if (type.ContainsGenericParameters || !mTypes.Add(type)) return;
            foreach (var field in type.GetFields(kAll | BindingFlags.Static))
                if (!field.IsLiteral && CanHold(field.FieldType)) Note(field.GetValue(null), new(Before: null, $"{type.Name}.{field.Name}"));
        }

        /// <summary>Looks at the static fields of generic types. They exist for each type argument, so they are only found through an object.</summary>
        void LookAtStaticsOfGenerics(Type type)
        {
            for (var owner = type; owner is not null; owner = owner.BaseType)
                if (owner.IsGenericType && sGame.Contains(owner.Assembly)) LookAtStatics(owner);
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
            LookAtStaticsOfGenerics(thing.GetType());
            foreach (var field in FieldsOf(thing.GetType())) Note(field.GetValue(thing), new(way, field.Name));
        }

        void Note(object? thing, Step way)
        {
            // Destroyed nodes and components don't count, though a schedule may still refer to them.
            if (thing is null || IsDestroyed(thing) || !CanHold(thing.GetType())) return;
            if (thing is string text)
            {
                bool isOfPlayer = Array.Exists(names, name => text.Contains(name, StringComparison.Ordinal));
                if (isOfPlayer) Found.Add($"{way}: {text[..Math.Min(80, text.Length)]}");
                return;
            }
            // A value is boxed anew each time, so it can't be recognised.
            bool isNew = thing.GetType().IsValueType || Seen.Add(thing);
            if (!isNew) return;
            if (belongings.Contains(thing))
            {
                Found.Add($"{way}: {thing.GetType().Name}");
                return;
            }
            mNext.Enqueue((thing, way));
        }

        FieldInfo[] FieldsOf(Type type)
        {
            if (mFields.TryGetValue(type, out var known)) return known;
            var fields = new List<FieldInfo>();
            for (var owner = type; owner is not null; owner = owner.BaseType)
                fields.AddRange(owner.GetFields(kAll | BindingFlags.Instance).Where(field => CanHold(field.FieldType)));
            FieldInfo[] all = [.. fields];
            mFields[type] = all;
            return all;
        }
    }

    sealed record Step(Step? Before, string Name)
    {
        public override string ToString() => Before is null ? Name : $"{Before} > {Name}";
    }
}
