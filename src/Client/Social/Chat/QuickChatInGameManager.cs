using System.Text.Json.Serialization;

namespace Client;

/// <summary>What one calls to his side in a fight.</summary>
public sealed class QuickChatInGameManager : PhraseSet<QuickChatInGameManager>, IPhraseFile
{
    public static string ResourceName => "jsons/QuickChatInGame";

    [JsonPropertyName("QuickChatInGame")] public List<QuickChatItem> All { get; set; } = [];

    public List<QuickChatItem> Items() => [.. All];
}

/// <summary>One call.</summary>
public sealed class QuickChatItem
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("nm")] public string Name { get; set; } = "";
    [JsonPropertyName("sort")] public int SortId { get; set; }

    /// <summary>The term that is sent and read.</summary>
    [JsonPropertyName("ds")] public string Description { get; set; } = "";
    [JsonPropertyName("clr")] public string Color { get; set; } = "";
    [JsonPropertyName("isv")] public bool IsVisible { get; set; }
}
