namespace Engine;

/// <summary>Finds the class of a component by the name that templates use.</summary>
static class ComponentClasses
{
    static readonly object sLock = new();
    static Dictionary<string, Type>? sByName;

    static ComponentClasses() => AppDomain.CurrentDomain.AssemblyLoad += (_, _) => { lock (sLock) sByName = null; };

    internal static Type? Find(string name)
    {
        lock (sLock) return (sByName ??= Collect()).GetValueOrDefault(name);
    }

    static Dictionary<string, Type> Collect()
    {
        var engine = typeof(App).Assembly;
        var found = new Dictionary<string, Type>();
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
        {
            if (assembly.IsDynamic || (assembly != engine && assembly.GetReferencedAssemblies().All(used => used.Name != engine.GetName().Name))) continue;
            foreach (var type in assembly.GetTypes())
                if (typeof(Component).IsAssignableFrom(type) && !type.IsAbstract && !type.IsGenericTypeDefinition) found.TryAdd(type.Name, type);
        }
        return found;
    }
}
