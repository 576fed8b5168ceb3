using System.Text.Json.Serialization;

namespace Client;

/// <summary>A short call to my squad, with its sign; some also mark a place.</summary>
public sealed record PingChatItem(
    [property: JsonPropertyName("id")] string Id,
    [property: JsonPropertyName("ds")] string Description,
    [property: JsonPropertyName("mrkloc")] bool MarksLocation,
    [property: JsonPropertyName("img")] string ImageName = "",
    [property: JsonPropertyName("clr")] string Color = "");
