using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>What the engine knows of a class of components.</summary>
sealed class ComponentKind
{
    static readonly ConcurrentDictionary<Type, ComponentKind> sKinds = new();

    internal readonly Callbacks Overrides;
    internal readonly bool IsAnimated;

    /// <summary>It is seen, or decides what is.</summary>
    internal readonly bool IsDrawn;

    ComponentKind(Type type)
    {
        foreach (var method in type.GetMethods(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public))
        {
            if (!method.IsVirtual || method.DeclaringType == typeof(Component) || method.GetBaseDefinition().DeclaringType != typeof(Component)) continue;
            if (Enum.TryParse<Callbacks>(method.Name.AsSpan(2), out var callback)) Overrides |= callback;
        }
        IsAnimated = typeof(IAnimated).IsAssignableFrom(type);
        IsDrawn = Array.Exists([typeof(Graphic), typeof(FadeGroup), typeof(Mask), typeof(Canvas)], drawn => drawn.IsAssignableFrom(type));
    }

    internal static ComponentKind Of(Type type) => sKinds.TryGetValue(type, out var kind) ? kind : sKinds.GetOrAdd(type, t => new ComponentKind(t));
}
