/*
 * Holds the topics read from JSON and picks those that fit the current match's map.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>The quick chat for living players in a match.</summary>
public sealed class QuickChatManager : PhraseSet<QuickChatManager>, IPhraseFile
{
    public static string ResourceName => QuickChaItemJSONFields.JSONFileName;

    [JsonPropertyName(QuickChaItemJSONFields.RootKey)] public List<QuickChaItem> All { get; set; } = [];

    /// <summary>
    /// Any map other than PRISON gets the mansion's topics.
    /// </summary>
    public List<QuickChaItem> Items() =>
        GameManager.GetInstance().Map == Protocol.Rooms.GameMap.PRISON ? QuickChaItemsForPrison() : QuickChaItemsForMansion();

    public List<QuickChaItem> QuickChaItemsForMansion() => ItemsFor("mns");
    public List<QuickChaItem> QuickChaItemsForPrison() => ItemsFor("prs");

    /// <summary>
    /// Returns a new list in the order of `All`: for "prs", topics marked "all" or "prs" stay and
    /// "mns" ones drop out.
    /// </summary>
    List<QuickChaItem> ItemsFor(string map) => All.FindAll(item => item.MapType == "all" || item.MapType == map);
}
