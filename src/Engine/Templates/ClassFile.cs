using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Engine;

/// <summary>
/// Reads the metadata of a library. Reflection would load every class that it is asked about, and keep it in memory. With all classes, including those of
/// routines and lambdas, that would be some 20 MB.
/// </summary>
static unsafe class ClassFile
{
    static readonly ConcurrentDictionary<Assembly, MetadataReader?> sReaders = new();

    /// <summary>The metadata of a library; null if it was created in memory.</summary>
    internal static MetadataReader? Of(Assembly assembly) =>
        sReaders.GetOrAdd(assembly, static a => a.TryGetRawMetadata(out var start, out int length) ? new MetadataReader(start, length) : null);

    internal static MethodDefinitionHandleCollection MethodsOf(Type type, MetadataReader reader) =>
        reader.GetTypeDefinition((TypeDefinitionHandle)MetadataTokens.EntityHandle(type.MetadataToken)).GetMethods();

    /// <summary>Names and tokens of the classes that a content file can name: those that are neither abstract nor generic nor made by the compiler.</summary>
    internal static IEnumerable<(string Name, int Token)> UsableClasses(Assembly assembly)
    {
        if (Of(assembly) is not { } reader) yield break;
        foreach (var handle in reader.TypeDefinitions)
        {
            var type = reader.GetTypeDefinition(handle);
            // Interfaces have no base type, and neither has the class <Module> that the compiler adds.
            if (type.BaseType.IsNil || (type.Attributes & TypeAttributes.Abstract) != 0 || type.GetGenericParameters().Count > 0) continue;
            var name = reader.GetString(type.Name);
            if (!name.StartsWith('<')) yield return (name, MetadataTokens.GetToken(handle));
        }
    }
}
