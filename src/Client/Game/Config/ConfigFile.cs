using System.Text.Json;

namespace Client;

/// <summary>Reads configuration files in JSON. If a downloaded copy can't be parsed, the file that came with the game is used instead.</summary>
public static class ConfigFile
{
    static readonly JsonSerializerOptions sOptions = new()
    {
        NumberHandling = System.Text.Json.Serialization.JsonNumberHandling.AllowReadingFromString,
        Converters = { new CustomDataConverter() },
    };
    static readonly JsonSerializerOptions sAnyCaseOptions = new(sOptions) { PropertyNameCaseInsensitive = true };

    public static T Read<T>(string name) where T : class, new() =>
        Parse<T>(Util.ReadTextFromFileOrResource(name)) ?? Parse<T>(Util.ReadTextFromResource(name)) ?? new T();

    /// <summary>Parses the text of a configuration file; null if it is empty or invalid.</summary>
    /// <param name="anyCase">True to ignore the case of the keys.</param>
    public static T? Parse<T>(string? text, bool anyCase = false) where T : class
    {
        if (string.IsNullOrEmpty(text))
            return null;
        try
        {
            return JsonSerializer.Deserialize<T>(text, anyCase ? sAnyCaseOptions : sOptions);
        }
        catch (JsonException error)
        {
            Log.Write($"{typeof(T).Name} cannot be read: {error.Message}");
            return null;
        }
    }
}
