/*
 * Keeps the catalogue in one shared instance, read from its JSON file on first use and searched
 * from the start by the static lookups.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>The catalogue of all items that players can own.</summary>
public sealed class GameElementManager
{
    static GameElementManager? sInstance;

    [JsonPropertyName(GameElementJsonFields.RootKey)] public List<GameElement> GameElements { get; set; } = [];

    public static GameElementManager GetInstance()
    {
        if (sInstance is null)
            Load();
        return sInstance!;
    }

    public static void Load() => sInstance = ConfigFile.Read<GameElementManager>(GameElementJsonFields.JSONFileName);

    public static void Reload()
    {
        // Replaces the instance, so elements fetched earlier still belong to the old catalogue.
        Load();
        // Has to follow Load, so that anything the store looks up meanwhile comes from the new
        // catalogue.
        Store.GetInstance().Reload();
    }

    public static GameElement? GetGameElementById(string id) => GetInstance().GameElements.Find(element => element.Id == id);
    public static GameElement? GetGameElementByType(string type) => GetInstance().GameElements.Find(element => element.Type == type);
    public static List<GameElement> GetGameElements(ICollection<string> items) => GetInstance().GameElements.FindAll(element => items.Contains(element.Id));
}
