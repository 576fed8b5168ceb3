using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Engine;

/// <summary>
/// What stands in the file of a library about its classes. The runtime loads for good every class that it is asked about:
/// with all of them, routines and handlers included, that would be some 20 megabytes.
/// </summary>
static unsafe class ClassFile
{
    static readonly ConcurrentDictionary<Assembly, MetadataReader?> sReaders = new();

    /// <summary>Null for a library that was made in memory.</summary>
    internal static MetadataReader? Of(Assembly assembly) =>
        sReaders.GetOrAdd(assembly, static a => a.TryGetRawMetadata(out var start, out int length) ? new MetadataReader(start, length) : null);

    internal static MethodDefinitionHandleCollection MethodsOf(Type type, MetadataReader reader) =>
        reader.GetTypeDefinition((TypeDefinitionHandle)MetadataTokens.EntityHandle(type.MetadataToken)).GetMethods();

    /// <summary>Names and numbers of all classes that somebody could make one of.</summary>
    internal static IEnumerable<(string Name, int Token)> UsableClasses(Assembly assembly)
    {
        if (Of(assembly) is not { } reader) yield break;
        foreach (var handle in reader.TypeDefinitions)
        {
            var type = reader.GetTypeDefinition(handle);
            // an interface is abstract too
            if (type.BaseType.IsNil || (type.Attributes & TypeAttributes.Abstract) != 0 || type.GetGenericParameters().Count > 0) continue;
            var name = reader.GetString(type.Name);
            if (!name.StartsWith('<')) yield return (name, MetadataTokens.GetToken(handle));
        }
    }
}
