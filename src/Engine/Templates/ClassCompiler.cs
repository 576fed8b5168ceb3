using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Compiles the code of a class before it is called.</summary>
static class ClassCompiler
{
    static readonly ConcurrentDictionary<Type, bool> sDone = new();

    /// <summary>Compiles a class with its base classes and nested ones, which include routines and lambdas.</summary>
    internal static void Compile(Type type)
    {
        // The parts of the engine that screens need were compiled when the first screen was shown.
        if (type.Assembly == typeof(App).Assembly || IsOfRuntime(type)) return;
        if (type.ContainsGenericParameters || !sDone.TryAdd(type, true)) return;
        CompileMethods(type);
        foreach (var inner in type.GetNestedTypes(BindingFlags.Public | BindingFlags.NonPublic)) Compile(inner);
        if (type.BaseType is { } above) Compile(above);
    }

    /// <summary>
    /// Compiles the methods by their tokens. If they were looked up by name, the runtime would keep a description of each, some megabytes in all.
    /// </summary>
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

    /// <summary>Whether a method has code that can be compiled ahead.</summary>
    static bool HasCode(MetadataReader reader, in MethodDefinition method)
    {
        if ((method.Attributes & (MethodAttributes.Abstract | MethodAttributes.PinvokeImpl)) != 0) return false;
        if (method.GetGenericParameters().Count > 0) return false;
        // The runtime provides the methods of delegates.
        if ((method.ImplAttributes & MethodImplAttributes.CodeTypeMask) != MethodImplAttributes.IL) return false;
        // A static constructor runs when the class is first used.
        return !reader.StringComparer.Equals(method.Name, ConstructorInfo.TypeConstructorName);
    }
}
