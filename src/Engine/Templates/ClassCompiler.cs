using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Has the code of a class compiled before somebody calls it.</summary>
static class ClassCompiler
{
    static readonly ConcurrentDictionary<Type, bool> sDone = new();

    /// <summary>With those it is built on, and what lies in it: its routines and handlers.</summary>
    internal static void Compile(Type type)
    {
        // what screens need of the engine the first of them has already had compiled
        if (type.ContainsGenericParameters || type.Assembly == typeof(App).Assembly || IsOfRuntime(type) || !sDone.TryAdd(type, true)) return;
        CompileMethods(type);
        foreach (var inner in type.GetNestedTypes(BindingFlags.Public | BindingFlags.NonPublic)) Compile(inner);
        if (type.BaseType is { } above) Compile(above);
    }

    /// <summary>By their numbers: of each method that is asked for by name the runtime keeps a description, some megabytes in all.</summary>
    static void CompileMethods(Type type)
    {
        if (ClassFile.Of(type.Assembly) is not { } reader) return;
        RuntimeTypeHandle[] arguments = [.. type.GenericTypeArguments.Select(argument => argument.TypeHandle)];
        foreach (var method in ClassFile.MethodsOf(type, reader))
        {
            if (!HasCode(reader, reader.GetMethodDefinition(method))) continue;
            RuntimeHelpers.PrepareMethod(type.Module.ModuleHandle.GetRuntimeMethodHandleFromMetadataToken(MetadataTokens.GetToken(method)), arguments);
        }
    }

    static bool IsOfRuntime(Type type) => type.Namespace?.StartsWith("System", StringComparison.Ordinal) == true;

    /// <summary>Those of a delegate are the runtime's own; what sets up a class runs when it is first used.</summary>
    static bool HasCode(MetadataReader reader, in MethodDefinition method) =>
        (method.Attributes & (MethodAttributes.Abstract | MethodAttributes.PinvokeImpl)) == 0
        && method.GetGenericParameters().Count == 0
        && (method.ImplAttributes & MethodImplAttributes.CodeTypeMask) == MethodImplAttributes.IL
        && !reader.StringComparer.Equals(method.Name, ConstructorInfo.TypeConstructorName);
}
