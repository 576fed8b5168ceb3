using System.Text.Json.Serialization;

namespace Client;

/// <summary>What one calls to his side in a fight.</summary>
public sealed class QuickChatInGameManager : PhraseSet<QuickChatInGameManager>, IPhraseFile
{
    public static string ResourceName => QuickChatInGameItemJSONFields.JSONFileName;

    [JsonPropertyName(QuickChatInGameItemJSONFields.RootKey)] public List<QuickChatItem> All { get; set; } = [];

    public List<QuickChatItem> Items() => [.. All];
}

/// <summary>One call.</summary>
public sealed class QuickChatItem
{
    [JsonPropertyName(QuickChatInGameItemJSONFields.Id)] public string Id { get; set; } = "";
    [JsonPropertyName(QuickChatInGameItemJSONFields.Name)] public string Name { get; set; } = "";
    [JsonPropertyName(QuickChatInGameItemJSONFields.SortId)] public int SortId { get; set; }

    /// <summary>The term that is sent and read.</summary>
    [JsonPropertyName(QuickChatInGameItemJSONFields.Description)] public string Description { get; set; } = "";
    [JsonPropertyName(QuickChatInGameItemJSONFields.Color)] public string Color { get; set; } = "";
    [JsonPropertyName(QuickChatInGameItemJSONFields.IsVisible)] public bool IsVisible { get; set; }
}
