using System.Text.Json.Serialization;

namespace Client;

/// <summary>The phrases of a lobby.</summary>
public sealed class QuickChatLobbyManager
{
    static QuickChatLobbyManager? sInstance;

    [JsonPropertyName("QuickChatLobby")] public List<QuickChaItem> Items { get; set; } = [];

    public static QuickChatLobbyManager GetInstance() => sInstance ??= ConfigFile.Read<QuickChatLobbyManager>("jsons/QuickChatLobby");
}
