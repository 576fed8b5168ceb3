using System.Text.Json.Serialization;

namespace Client;

/// <summary>The phrases before a party.</summary>
public sealed class QuickChatSRLobbyManager : PhraseSet<QuickChatSRLobbyManager>, IPhraseFile
{
    public static string ResourceName => "jsons/QuickChatSRLobby";

    [JsonPropertyName("QuickChatSRLobby")] public List<QuickChaItem> Items { get; set; } = [];
}
