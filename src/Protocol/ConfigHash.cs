using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Protocol;

/// <summary>Hashes configuration files, so that client and server can tell whether they have the same version.</summary>
public static class ConfigHash
{
    /// <summary>Hash of a configuration file's text; null if the text is no JSON object.</summary>
    public static string? Of(string? json)
    {
        if (string.IsNullOrWhiteSpace(json))
            return null;
        try
        {
            using var document = JsonDocument.Parse(json);
            return document.RootElement.ValueKind == JsonValueKind.Object ? Sha1(Normalise(document.RootElement)) : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>SHA-1 hash of a text, as 40 lower-case hexadecimal digits. Every character beyond ASCII counts as one question mark.</summary>
    [SuppressMessage("Security", "CA5350", Justification = "It tells versions apart and guards nothing.")]
    public static string Sha1(string text) => Convert.ToHexStringLower(SHA1.HashData(ToAscii(text)));

    /// <summary>Writes a file as compact JSON. Members of inner objects are sorted by name, those of the file itself keep their order.</summary>
    internal static string Normalise(JsonElement file)
    {
        var text = new StringBuilder();
        AppendMembers(text, file.EnumerateObject());
        return text.ToString();
    }

    static void Append(StringBuilder text, JsonElement element)
    {
        switch (element.ValueKind)
        {
            case JsonValueKind.Object:
                AppendMembers(text, element.EnumerateObject()
                    .OrderBy(member => member.Name.ToLowerInvariant(), StringComparer.InvariantCulture));
                break;
            case JsonValueKind.Array:
                text.Append('[');
                var first = true;
                foreach (var item in element.EnumerateArray())
                {
                    if (!first)
                        text.Append(',');
                    first = false;
                    Append(text, item);
                }
                text.Append(']');
                break;
            default:
                Json.Append(text, element);
                break;
        }
    }

    static void AppendMembers(StringBuilder text, IEnumerable<JsonProperty> members)
    {
        text.Append('{');
        var first = true;
        foreach (var member in members)
        {
            if (!first)
                text.Append(',');
            first = false;
            Json.AppendText(text, member.Name);
            text.Append(':');
            Append(text, member.Value);
        }
        text.Append('}');
    }

    // Not Encoding.ASCII, which makes two question marks of a surrogate pair.
    static byte[] ToAscii(string text)
    {
        var bytes = new List<byte>(text.Length);
        foreach (var rune in text.EnumerateRunes())
            bytes.Add(rune.IsAscii ? (byte)rune.Value : (byte)'?');
        return [.. bytes];
    }
}
