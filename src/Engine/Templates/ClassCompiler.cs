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
        // what screens need of the engine the first of them has already had compiled
        if (type.ContainsGenericParameters || type.Assembly == typeof(App).Assembly || IsOfRuntime(type) || !sDone.TryAdd(type, true)) return;
        foreach (var method in type.GetMethods(kOwn).Concat<MethodBase>(type.GetConstructors(kOwn)))
            if (HasCode(method)) RuntimeHelpers.PrepareMethod(method.MethodHandle);
        foreach (var inner in type.GetNestedTypes(kOwn)) Compile(inner);
        if (type.BaseType is { } above) Compile(above);
    }

    static bool IsOfRuntime(Type type) => type.Namespace?.StartsWith("System", StringComparison.Ordinal) == true;

    /// <summary>Those of a delegate are the runtime's own; what sets up a class runs when it is first used.</summary>
    static bool HasCode(MethodBase method) =>
        !method.IsAbstract && !method.ContainsGenericParameters && method is not ConstructorInfo { IsStatic: true }
        && (method.GetMethodImplementationFlags() & MethodImplAttributes.CodeTypeMask) == MethodImplAttributes.IL
        && (method.Attributes & MethodAttributes.PinvokeImpl) == 0;
}
