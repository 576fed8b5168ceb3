using System.Reflection;

namespace Engine;

/// <summary>Finds the class of a component by the name that templates use.</summary>
static class ComponentClasses
{
    static readonly object sLock = new();
    static Dictionary<string, Type> sByName = [];
    static volatile bool sMayKnowMore = true;

    // the runtime loads parts of its own at any time, and those are no reason to look through thousands of classes again
    static ComponentClasses() => AppDomain.CurrentDomain.AssemblyLoad += (_, loaded) =>
    {
        if (UsesEngine(loaded.LoadedAssembly.GetReferencedAssemblies())) sMayKnowMore = true;
    };

    internal static Type? Find(string name)
    {
        lock (sLock)
        {
            if (sByName.TryGetValue(name, out var type) || !sMayKnowMore) return type;
            sMayKnowMore = false;
            return (sByName = Collect()).GetValueOrDefault(name);
        }
    }

    /// <summary>One of every class that does this.</summary>
    internal static IEnumerable<T> Implementing<T>() =>
        Types().Where(type => typeof(T).IsAssignableFrom(type) && type is { IsAbstract: false, IsInterface: false })
            .Select(type => (T)Activator.CreateInstance(type, nonPublic: true)!);

    static IEnumerable<Type> Types()
    {
        var known = new HashSet<Assembly> { typeof(App).Assembly };
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies()) AddUsers(assembly, known);
        return known.SelectMany(assembly => assembly.GetTypes());
    }

    static Dictionary<string, Type> Collect()
    {
        var found = new Dictionary<string, Type>();
        foreach (var type in Types())
        {
            if (!typeof(Component).IsAssignableFrom(type) || type.IsAbstract || type.IsGenericTypeDefinition) continue;
            found.TryAdd(type.Name, type);
            // for those that share a name
            found.TryAdd(type.FullName!, type);
        }
        return found;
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
