using System.Text.Json.Serialization;

namespace Client;

/// <summary>The phrases of the quick chat in lobbies.</summary>
public sealed class QuickChatLobbyManager : PhraseSet<QuickChatLobbyManager>, IPhraseFile
{
    public static string ResourceName => "jsons/QuickChatLobby";

    [JsonPropertyName("QuickChatLobby")] public List<QuickChaItem> Items { get; set; } = [];
}
