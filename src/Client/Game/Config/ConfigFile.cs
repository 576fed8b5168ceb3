using System.Text.Json;

namespace Client;

/// <summary>Reads a configuration file into records. A synchronised copy that does not parse never replaces the one that came with the game.</summary>
public static class ConfigFile
{
    static readonly JsonSerializerOptions sOptions = new()
    {
        NumberHandling = System.Text.Json.Serialization.JsonNumberHandling.AllowReadingFromString,
        Converters = { new CustomDataConverter() },
    };
    static readonly JsonSerializerOptions sAnyCase = new(sOptions) { PropertyNameCaseInsensitive = true };

    public static T Read<T>(string name) where T : class, new() =>
        Parse<T>(Util.ReadTextFromFileOrResource(name)) ?? Parse<T>(Util.ReadTextFromResource(name)) ?? new T();

    /// <summary>Null if the text is no such file.</summary>
    /// <param name="anyCase">Its keys count in capitals as well.</param>
    public static T? Parse<T>(string? text, bool anyCase = false) where T : class
    {
        if (string.IsNullOrEmpty(text))
            return null;
        try
        {
            return JsonSerializer.Deserialize<T>(text, anyCase ? sAnyCase : sOptions);
        }
        catch (JsonException error)
        {
            Log.Write($"{typeof(T).Name} cannot be read: {error.Message}");
            return null;
        }
    }
}
