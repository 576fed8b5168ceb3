using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Has the code of a class compiled before somebody calls it.</summary>
static class ClassCompiler
{
    const BindingFlags kOwn = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, bool> sDone = new();

    /// <summary>With those it is built on, and what lies in it: its routines and handlers.</summary>
    internal static void Compile(Type type)
    {
        if (type.ContainsGenericParameters || type.Namespace?.StartsWith("System", StringComparison.Ordinal) == true || !sDone.TryAdd(type, true)) return;
        foreach (var method in type.GetMethods(kOwn).Concat<MethodBase>(type.GetConstructors(kOwn)))
            if (!method.IsAbstract && !method.ContainsGenericParameters && !method.IsStaticConstructor()) RuntimeHelpers.PrepareMethod(method.MethodHandle);
        foreach (var inner in type.GetNestedTypes(kOwn)) Compile(inner);
        if (type.BaseType is { } above) Compile(above);
    }

    static bool IsStaticConstructor(this MethodBase method) => method is ConstructorInfo { IsStatic: true };
}
