using System.Text.Json;
using Protocol;

namespace Client;

/// <summary>The name of a player's pet.</summary>
public readonly record struct CustomPetInfo(string name)
{
    const string kName = "nm";

    public static string ToJsonString(string name) => Json.Write(new Dictionary<string, string> { [kName] = name });

    /// <summary>Reads the name from the player's data. Returns null if the text contains no name.</summary>
    public static CustomPetInfo? Parse(string text)
    {
        try
        {
            using var file = JsonDocument.Parse(text);
            if (file.RootElement.ValueKind != JsonValueKind.Object || !file.RootElement.TryGetProperty(kName, out var stored)) return null;
            string? given = stored.GetString();
            return string.IsNullOrEmpty(given) ? null : new CustomPetInfo(given);
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            return null;
        }
    }
}
