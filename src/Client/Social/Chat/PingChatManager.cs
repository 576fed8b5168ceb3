/*
 * Loads the pings from their JSON file on first use and finds them by id.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>The pings that players can send to their squad.</summary>
public sealed class PingChatManager : PhraseSet<PingChatManager>, IPhraseFile
{
    const string kHelpId = "PCHAT-003", kFollowId = "PCHAT-009";

    public static string ResourceName => PingChatItemJSONFields.JSONFileName;

    /// <summary>
    /// The ping file's own RootKey only forms its file name; reading the list by that key would
    /// leave it empty.
    /// </summary>
    [JsonPropertyName(QuickChatInGameItemJSONFields.RootKey)] public List<PingChatItem> Items { get; set; } = [];

    public static bool IsFollowPing(string id) => id == kFollowId;

    public PingChatItem? GetItemById(string id) => Items.Find(item => item.Id == id);

    public PingChatItem? GetHelpItem() => GetItemById(kHelpId);
}
