using System.Text.Json.Serialization;

namespace Client;

/// <summary>The calls that every player knows.</summary>
public sealed class PingChatManager
{
    const string kFile = "jsons/PingChat", kHelp = "PCHAT-003", kFollow = "PCHAT-009";

    static PingChatManager? sInstance;

    [JsonPropertyName("QuickChatInGame")] public List<PingChatItem> Items { get; set; } = [];

    public static PingChatManager GetInstance() => sInstance ??= ConfigFile.Read<PingChatManager>(kFile);

    public static bool IsFollowPing(string id) => id == kFollow;

    public PingChatItem? GetItemById(string id) => Items.Find(item => item.Id == id);

    public PingChatItem? GetHelpItem() => GetItemById(kHelp);
}
