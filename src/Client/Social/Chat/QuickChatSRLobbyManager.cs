using System.Text.Json.Serialization;

namespace Client;

/// <summary>The quick chat for the lobby of a Squid Royale. Not in use: all lobbies show <see cref="QuickChatLobbyManager"/>.</summary>
public sealed class QuickChatSRLobbyManager : PhraseSet<QuickChatSRLobbyManager>, IPhraseFile
{
    public static string ResourceName => "jsons/QuickChatSRLobby";

    [JsonPropertyName("QuickChatSRLobby")] public List<QuickChaItem> Items { get; set; } = [];
}
