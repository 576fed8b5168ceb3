using System.Text.Json.Serialization;

namespace Client;

/// <summary>The quick chat for the lobby of a Squid Royale.</summary>
public sealed class QuickChatSRLobbyManager : PhraseSet<QuickChatSRLobbyManager>, IPhraseFile
{
    public static string ResourceName => "jsons/QuickChatSRLobby";

    [JsonPropertyName("QuickChatSRLobby")] public List<QuickChaItem> Items { get; set; } = [];
}
