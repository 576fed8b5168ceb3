using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Metadata;

namespace Engine;

/// <summary>What the engine knows about a component class.</summary>
sealed class ComponentKind
{
    static readonly ConcurrentDictionary<Type, ComponentKind> sKinds = new();

    internal readonly Callbacks Overrides;
    internal readonly bool IsAnimated;

    /// <summary>True for graphics, fade groups, masks and canvases.</summary>
    internal readonly bool IsDrawn;

    ComponentKind(Type type)
    {
        if (type != typeof(Component)) Overrides = Of(type.BaseType!).Overrides | OverridesOf(type);
        IsAnimated = typeof(IAnimated).IsAssignableFrom(type);
        IsDrawn = Array.Exists([typeof(Graphic), typeof(FadeGroup), typeof(Mask), typeof(Canvas)], drawn => drawn.IsAssignableFrom(type));
    }

    /// <summary>Returns the callbacks that a class itself overrides. Reads them from the library's metadata, since reflection would need much memory.</summary>
    static Callbacks OverridesOf(Type type)
    {
        if (ClassFile.Of(type.Assembly) is not { } reader) throw new NotSupportedException($"{type.Name} is in no file");
        Callbacks overrides = 0;
        foreach (var handle in ClassFile.MethodsOf(type, reader))
        {
            var method = reader.GetMethodDefinition(handle);
            // A new method that only has the name of a callback doesn't override it.
            bool isVirtual = (method.Attributes & MethodAttributes.Virtual) != 0;
            bool isNew = (method.Attributes & MethodAttributes.NewSlot) != 0;
            if (!isVirtual || isNew) continue;
            var name = reader.GetString(method.Name);
            if (name.StartsWith("On", StringComparison.Ordinal) && Enum.TryParse<Callbacks>(name.AsSpan(2), out var callback)) overrides |= callback;
        }
        return overrides;
    }

    internal static ComponentKind Of(Type type) => sKinds.GetOrAdd(type, static t => new ComponentKind(t));
}
