using System.Text.Json.Serialization;

namespace Client;

/// <summary>The calls that every player knows.</summary>
public sealed class PingChatManager : PhraseSet<PingChatManager>, IPhraseFile
{
    const string kHelp = "PCHAT-003", kFollow = "PCHAT-009";

    public static string ResourceName => PingChatItemJSONFields.JSONFileName;

    [JsonPropertyName(QuickChatInGameItemJSONFields.RootKey)] public List<PingChatItem> Items { get; set; } = [];

    public static bool IsFollowPing(string id) => id == kFollow;

    public PingChatItem? GetItemById(string id) => Items.Find(item => item.Id == id);

    public PingChatItem? GetHelpItem() => GetItemById(kHelp);
}
