using System.Reflection;

namespace Engine;

/// <summary>Finds the classes that content files name: components and others that are built on the engine.</summary>
static class ComponentClasses
{
    static readonly object sLock = new();
    static readonly Dictionary<(string Name, Type Kind), Type?> sFound = [];

    /// <summary>
    /// Library and metadata token of each class, by its short name. The types themselves would take much memory, since reflection would have to load them all.
    /// Empty before the first search.
    /// </summary>
    static ILookup<string, (Assembly Assembly, int Token)> sByName = Array.Empty<(Assembly, int)>().ToLookup(_ => "");

    /// <summary>True if the classes must be looked up anew: at first, and after a library was loaded that uses the engine.</summary>
    static volatile bool sIsOutdated = true;

    // Only libraries that use the engine count. The runtime loads its own ones at any time, and searching thousands of classes again would be a waste.
    static ComponentClasses() => AppDomain.CurrentDomain.AssemblyLoad += (_, loaded) =>
    {
        if (UsesEngine(loaded.LoadedAssembly.GetReferencedAssemblies())) sIsOutdated = true;
    };

    internal static Type? Find(string name) => Find(name, typeof(Component));

    /// <summary>Finds a class by its short or full name; null if there is none.</summary>
    /// <param name="kind">Base class or interface of the class.</param>
    internal static Type? Find(string name, Type kind)
    {
        lock (sLock)
        {
            if (sIsOutdated)
            {
                // Set before the search: libraries that it loads make the classes outdated again.
                sIsOutdated = false;
                sFound.Clear();
                var classes = from assembly in FindLibraries()
                              from usable in ClassFile.UsableClasses(assembly)
                              select (usable.Name, Place: (assembly, usable.Token));
                sByName = classes.ToLookup(usable => usable.Name, usable => usable.Place);
            }
            if (!sFound.TryGetValue((name, kind), out var type))
            {
                type = Search(name, kind);
                sFound[(name, kind)] = type;
            }
            return type;
        }
    }

    /// <summary>Creates an object of each class that implements an interface.</summary>
    internal static IEnumerable<T> Implementing<T>() =>
        FindLibraries().SelectMany(assembly => assembly.GetTypes())
            .Where(type => typeof(T).IsAssignableFrom(type) && type is { IsAbstract: false, IsInterface: false })
            .Select(type => (T)Activator.CreateInstance(type, nonPublic: true)!);

    static Type? Search(string name, Type kind)
    {
        var shortName = name[(name.LastIndexOfAny(['.', '+']) + 1)..];
        return sByName[shortName]
            .Select(place => place.Assembly.ManifestModule.ResolveType(place.Token))
            .FirstOrDefault(type => kind.IsAssignableFrom(type) && (type.Name == name || type.FullName == name));
    }

    static HashSet<Assembly> FindLibraries()
    {
        var known = new HashSet<Assembly> { typeof(App).Assembly };
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies()) AddLibraries(assembly, known);
        return known;
    }

    static bool UsesEngine(AssemblyName[] used) => used.Any(name => name.Name == typeof(App).Assembly.GetName().Name);

    /// <summary>
    /// Adds a library if it uses the engine, then does the same for those that it references: a file may name a class before any code has used its library.
    /// </summary>
    static void AddLibraries(Assembly assembly, HashSet<Assembly> known)
    {
        if (assembly.IsDynamic || known.Contains(assembly)) return;
        var used = assembly.GetReferencedAssemblies();
        if (!UsesEngine(used)) return;
        known.Add(assembly);
        foreach (var name in used)
            if (!name.Name!.StartsWith("System", StringComparison.Ordinal) && !name.Name.StartsWith("Microsoft", StringComparison.Ordinal))
                AddLibraries(Assembly.Load(name), known);
    }
}
