using System.Text.Json;
using System.Text.Json.Nodes;

namespace Engine;

/// <summary>Small settings that outlive the game.</summary>
public static class Prefs
{
    static JsonObject sValues = [];
    static string sFile = "";
    static bool sChanged, sIsUnsaved;

    /// <summary>The value, or <paramref name="absent"/> if there is none of that type.</summary>
    public static T Get<T>(string key, T absent)
    {
        if (!sValues.TryGetPropertyValue(key, out var value) || value is null) return absent;
        try
        {
            return value.Deserialize<T>() ?? absent;
        }
        catch (JsonException)
        {
            return absent;
        }
    }

    public static void Set<T>(string key, T value)
    {
        sValues[key] = JsonSerializer.SerializeToNode(value);
        sChanged = true;
    }

    public static bool Has(string key) => sValues.ContainsKey(key);

    public static void Delete(string key) => sChanged |= sValues.Remove(key);

    public static void DeleteAll()
    {
        sValues.Clear();
        sChanged = true;
    }

    internal static void Open(string file)
    {
        sFile = file;
        sChanged = sIsUnsaved = false;
        sValues = [];
        if (!File.Exists(file)) return;
        try
        {
            sValues = JsonNode.Parse(File.ReadAllText(file)) as JsonObject ?? [];
        }
        catch (JsonException)
        {
            // somebody else's hand was in it: keep it for him and begin afresh
            File.Move(file, file + ".broken", overwrite: true);
            Log.Write($"The settings in {file} can't be read and were put aside");
        }
    }

    /// <summary>At the end of every frame in which something changed, or at once for who can't wait for that.</summary>
    public static void Save()
    {
        if (!sChanged) return;
        sChanged = false;
        sIsUnsaved = !Files.TryWrite(sFile, sValues.ToJsonString());
    }

    /// <summary>What a full disk refused gets one more chance.</summary>
    public static void SaveIfUnsaved()
    {
        sChanged |= sIsUnsaved;
        Save();
    }
}
