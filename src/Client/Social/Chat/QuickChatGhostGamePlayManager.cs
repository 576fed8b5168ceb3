using System.Text.Json.Serialization;

namespace Client;

/// <summary>The phrases of the dead.</summary>
public sealed class QuickChatGhostGamePlayManager
{
    static QuickChatGhostGamePlayManager? sInstance;

    [JsonPropertyName("QuickChatGhostGamePlay")] public List<QuickChaItem> Items { get; set; } = [];

    public static QuickChatGhostGamePlayManager GetInstance() =>
        sInstance ??= ConfigFile.Read<QuickChatGhostGamePlayManager>("jsons/QuickChatGhostGamePlay");
}
