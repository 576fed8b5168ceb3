using System.Reflection;

namespace Engine;

/// <summary>Finds the classes that files name: components, and whatever else is built on the engine.</summary>
static class ComponentClasses
{
    static readonly object sLock = new();
    static readonly Dictionary<(string Name, Type Kind), Type?> sFound = [];
    static ILookup<string, (Assembly Assembly, int Token)> sByName = Array.Empty<int>().ToLookup(static _ => "", static _ => default((Assembly, int)));
    static volatile bool sMayKnowMore = true;

    // the runtime loads parts of its own at any time, and those are no reason to look through thousands of classes again
    static ComponentClasses() => AppDomain.CurrentDomain.AssemblyLoad += (_, loaded) =>
    {
        if (UsesEngine(loaded.LoadedAssembly.GetReferencedAssemblies())) sMayKnowMore = true;
    };

    internal static Type? Find(string name) => Find(name, typeof(Component));

    /// <summary>By its name, or by its full one where several share it.</summary>
    /// <param name="kind">What it is derived from.</param>
    internal static Type? Find(string name, Type kind)
    {
        lock (sLock)
        {
            if (sMayKnowMore)
            {
                sMayKnowMore = false;
                sFound.Clear();
                sByName = Users().SelectMany(assembly => ClassFile.UsableClasses(assembly).Select(c => (c.Name, Place: (assembly, c.Token))))
                    .ToLookup(c => c.Name, c => c.Place);
            }
            if (!sFound.TryGetValue((name, kind), out var type)) sFound[(name, kind)] = type = Look(name, kind);
            return type;
        }
    }

    /// <summary>One of every class that does this.</summary>
    internal static IEnumerable<T> Implementing<T>() =>
        Users().SelectMany(assembly => assembly.GetTypes())
            .Where(type => typeof(T).IsAssignableFrom(type) && type is { IsAbstract: false, IsInterface: false })
            .Select(type => (T)Activator.CreateInstance(type, nonPublic: true)!);

    static Type? Look(string name, Type kind) =>
        sByName[name[(name.LastIndexOfAny(['.', '+']) + 1)..]].Select(place => place.Assembly.ManifestModule.ResolveType(place.Token))
            .FirstOrDefault(type => kind.IsAssignableFrom(type) && (type.Name == name || type.FullName == name));

    static HashSet<Assembly> Users()
    {
        var known = new HashSet<Assembly> { typeof(App).Assembly };
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies()) AddUsers(assembly, known);
        return known;
    }

    static bool UsesEngine(AssemblyName[] used) => used.Any(name => name.Name == typeof(App).Assembly.GetName().Name);

    /// <summary>Whatever is built on the engine, with all it is built on: a class may be named before any code has used its library.</summary>
    static void AddUsers(Assembly assembly, HashSet<Assembly> known)
    {
        if (assembly.IsDynamic || known.Contains(assembly)) return;
        var used = assembly.GetReferencedAssemblies();
        if (!UsesEngine(used) || !known.Add(assembly)) return;
        foreach (var name in used)
            if (!name.Name!.StartsWith("System", StringComparison.Ordinal) && !name.Name.StartsWith("Microsoft", StringComparison.Ordinal))
                AddUsers(Assembly.Load(name), known);
    }
}
