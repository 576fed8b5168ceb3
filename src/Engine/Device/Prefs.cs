using System.Text.Json;
using System.Text.Json.Nodes;

namespace Engine;

/// <summary>Small settings that are saved on disk.</summary>
public static class Prefs
{
    static JsonObject sValues = [];
    static string sFile = "";
    static bool sChanged, sHasSaveFailed;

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
        sChanged = sHasSaveFailed = false;
        sValues = [];
        if (!File.Exists(file)) return;
        try
        {
            sValues = JsonNode.Parse(Files.Read(file)) as JsonObject ?? [];
        }
        catch (JsonException)
        {
            // The file is damaged, perhaps edited by hand. It is kept under another name, and the settings start anew.
            File.Move(file, file + ".broken", overwrite: true);
            Log.Write($"The settings in {file} can't be read and were put aside");
        }
    }

    /// <summary>Saves the settings if they have changed. Called at the end of every frame; code that can't wait for that may call it, too.</summary>
    public static void Save()
    {
        if (!sChanged) return;
        sChanged = false;
        sHasSaveFailed = !Files.TryWrite(sFile, sValues.ToJsonString());
    }

    /// <summary>Like <see cref="Save"/>, but also tries again if the last attempt has failed, for example on a full disk.</summary>
    public static void SaveIfUnsaved()
    {
        sChanged |= sHasSaveFailed;
        Save();
    }
}
