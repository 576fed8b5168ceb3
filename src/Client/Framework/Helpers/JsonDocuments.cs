using System.Collections;
using System.Globalization;
using Protocol;
using Document = System.Collections.Generic.Dictionary<string, object?>;

namespace Tarsel;

/// <summary>Methods of <see cref="Util"/> for JSON documents. Missing and invalid documents are read as null.</summary>
public static class JsonDocuments
{
    const int kFirstPrintable = 33, kPrintables = 94;

    extension(Util)
    {
        public static string SerializeToString(Document jsonDoc) => Json.Write(jsonDoc);
        public static Document? DeSerializeJSON(string? jsonStr) => Json.ReadObject(jsonStr);

        /// <summary>Writes a document to a file. Returns false if that fails; the old file is then unchanged.</summary>
        public static bool SerializeJsonDocToFile(string filePath, Document? jsonDoc, Func<string, string>? encodeMethod = null)
        {
            if (jsonDoc == null || Apply(Json.Write(jsonDoc), encodeMethod) is not { Length: > 0 } text) return false;
            return Files.TryWrite(filePath, text);
        }

        public static bool SerializeJsonDocToEncodedFile(string filePath, Document? jsonDoc) => Util.SerializeJsonDocToFile(filePath, jsonDoc, Util.ROT47Str);

        public static Document? DeSerializeJsonDocFromFile(string filePath, Func<string, string>? decodeMethod = null) =>
            File.Exists(filePath) ? Json.ReadObject(Apply(File.ReadAllText(filePath), decodeMethod)) : null;

        public static Document? DeSerializeJsonDocFromResource(string resourceName, Func<string, string>? decodeMethod = null) =>
            Json.ReadObject(Util.DecodeEncodedJsonDocFromResource(resourceName, decodeMethod));

        public static Document? DeSerializeJsonDocFromCacheOrResource(string resourceName, Func<string, string>? decodeMethod = null) =>
            Util.DeSerializeJsonDocFromFile(Util.PathInside(Files.Data, resourceName), decodeMethod)
                ?? Util.DeSerializeJsonDocFromResource(resourceName, decodeMethod);

        public static Document? DeSerializeEncodedJsonDocFromCacheOrResource(string resourceName) =>
            Util.DeSerializeJsonDocFromCacheOrResource(resourceName, Util.ROT47Str);

        public static string? DecodeEncodedJsonDocFromResource(string resourceName, Func<string, string>? decodeMethod) =>
            Apply(Util.ReadTextFromResource(resourceName), decodeMethod);

        public static string? DecodeEncodedJsonDocFromCacheOrResource(string resourceName, Func<string, string>? decodeMethod) =>
            Apply(Util.ReadTextFromFileOrResource(resourceName), decodeMethod);

        /// <summary>Obfuscates a text, and restores it when applied again. This is not encryption.</summary>
        public static string ROT47Str(string value) => string.Concat(value.Select(Rotate));

        /// <summary>Hash for comparing a configuration file with the server's copy.</summary>
        public static string? SortAndGenerateHash(Document? val) => val == null ? null : ConfigHash.Of(Json.Write(val));
        public static string? GenerateHashFromDictionary(Document? dict) => dict == null ? null : Util.SHA1Encode(Json.Write(dict));

        /// <summary>Joins the entries as "key:value,key:value". Commas at the end of the last value are left out.</summary>
        public static string ConvertToString(Dictionary<string, string> d) => string.Join(',', d.Select(pair => $"{pair.Key}:{pair.Value}")).TrimEnd(',');

        /// <summary>Converts all keys to text. Of entries whose keys have the same text, only the first is kept.</summary>
        public static Document ConvertToGenericDictionary(IDictionary obj)
        {
            var document = new Document();
            foreach (DictionaryEntry entry in obj) document.TryAdd(TextOf(entry.Key), entry.Value);
            return document;
        }

        public static Dictionary<string, int> ConvertStringObjectDictionaryToStringInt(Document dictionary) =>
            dictionary.ToDictionary(pair => pair.Key, pair => int.Parse(TextOf(pair.Value), CultureInfo.InvariantCulture));

        public static Dictionary<string, string> ConvertStringObjectDictionaryToStringString(Document? dictionary) =>
            dictionary?.ToDictionary(pair => pair.Key, pair => TextOf(pair.Value)) ?? [];
    }

    /// <summary>Moves a printable character on by half of the printable range; a second call restores it. Other characters, such as spaces, stay.</summary>
    static char Rotate(char letter)
    {
        int place = letter - kFirstPrintable;
        if (place is < 0 or >= kPrintables) return letter;
        int newPlace = (place + kPrintables / 2) % kPrintables;
        return (char)(kFirstPrintable + newPlace);
    }

    static string? Apply(string? text, Func<string, string>? method) => string.IsNullOrEmpty(text) || method == null ? text : method(text);

    static string TextOf(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
}
