using System.Text.Json.Serialization;

namespace Client;

/// <summary>The phrases of a living player in a match.</summary>
public sealed class QuickChatManager
{
    static QuickChatManager? sInstance;

    [JsonPropertyName("QuickChatGamePlay")] public List<QuickChaItem> All { get; set; } = [];

    public static QuickChatManager GetInstance() => sInstance ??= ConfigFile.Read<QuickChatManager>("jsons/QuickChatGamePlay");

    public List<QuickChaItem> Items()
    {
        string here = GameManager.GetInstance().Map == Protocol.Rooms.GameMap.PRISON ? "prs" : "mns";
        return All.FindAll(item => item.MapType == "all" || item.MapType == here);
    }
}
