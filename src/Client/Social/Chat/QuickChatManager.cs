using System.Text.Json.Serialization;

namespace Client;

/// <summary>The phrases of a living player in a match.</summary>
public sealed class QuickChatManager : PhraseSet<QuickChatManager>, IPhraseFile
{
    public static string ResourceName => "jsons/QuickChatGamePlay";

    [JsonPropertyName("QuickChatGamePlay")] public List<QuickChaItem> All { get; set; } = [];

    public List<QuickChaItem> Items()
    {
        string here = GameManager.GetInstance().Map == Protocol.Rooms.GameMap.PRISON ? "prs" : "mns";
        return All.FindAll(item => item.MapType == "all" || item.MapType == here);
    }
}
