using System.Text.Json.Serialization;

namespace Client;

/// <summary>The phrases that a player can send to their own team in a shooter match.</summary>
public sealed class QuickChatInGameManager : PhraseSet<QuickChatInGameManager>, IPhraseFile
{
    public static string ResourceName => QuickChatInGameItemJSONFields.JSONFileName;

    [JsonPropertyName(QuickChatInGameItemJSONFields.RootKey)] public List<QuickChatItem> All { get; set; } = [];

    public List<QuickChatItem> Items() => [.. All];
}

/// <summary>A phrase for the player's team.</summary>
public sealed class QuickChatItem
{
    [JsonPropertyName(QuickChatInGameItemJSONFields.Id)] public string Id { get; set; } = "";
    [JsonPropertyName(QuickChatInGameItemJSONFields.Name)] public string Name { get; set; } = "";
    [JsonPropertyName(QuickChatInGameItemJSONFields.SortId)] public int SortId { get; set; }

    /// <summary>The phrase itself, sent as the message. It is also the term of its translations.</summary>
    [JsonPropertyName(QuickChatInGameItemJSONFields.Description)] public string Description { get; set; } = "";
    [JsonPropertyName(QuickChatInGameItemJSONFields.Color)] public string Color { get; set; } = "";
    [JsonPropertyName(QuickChatInGameItemJSONFields.IsVisible)] public bool IsVisible { get; set; }
}
