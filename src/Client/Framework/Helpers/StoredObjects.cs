using System.Xml;
using System.Xml.Serialization;

namespace Tarsel;

/// <summary>Methods of <see cref="Util"/> that store objects as XML and find downloaded files.</summary>
public static class StoredObjects
{
    extension(Util)
    {
        public static void SerializeToXML<T>(T obj, string filePath)
        {
            using var file = File.Create(filePath);
            new XmlSerializer(typeof(T)).Serialize(file, obj);
        }

        /// <summary>Reads an object from an XML file; null if the file doesn't exist.</summary>
        public static T? DeSerializeFromFile<T>(string filePath) where T : class => File.Exists(filePath) ? Read<T>(File.ReadAllText(filePath)) : null;

        public static T? DeSerializeFromResource<T>(string resourceName) where T : class =>
            Util.ReadTextFromResource(resourceName) is { } text ? Read<T>(text) : null;

        /// <summary>Reads the downloaded object, or else the one that came with the game.</summary>
        public static T? DeSerializeGameResourceObject<T>(string resourceName) where T : class =>
            Util.DeSerializeFromFile<T>(Util.PathInside(Files.Cache, resourceName)) ?? Util.DeSerializeFromResource<T>(resourceName);

        /// <summary>Path of a file in the cache if it exists there, or else in the data folder.</summary>
        public static string GetFilePath(string resourceName)
        {
            string cached = Util.PathInside(Files.Cache, resourceName);
            return File.Exists(cached) ? cached : Util.PathInside(Files.Data, resourceName);
        }

        public static Texture? GetTexture(string path) => path == "" ? null : Content.Get<Texture>(path);
    }

    static T? Read<T>(string text) where T : class => new XmlSerializer(typeof(T)).Deserialize(XmlReader.Create(new StringReader(text))) as T;
}
