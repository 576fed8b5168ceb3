using System.Text.Json.Serialization;

namespace Client;

/// <summary>A ping: a short message to the squad with an icon. Some also mark a position.</summary>
public sealed record PingChatItem(
    [property: JsonPropertyName(PingChatItemJSONFields.Id)] string Id,
    [property: JsonPropertyName(PingChatItemJSONFields.Description)] string Description,
    [property: JsonPropertyName(PingChatItemJSONFields.MarksLocation)] bool MarksLocation,
    [property: JsonPropertyName(PingChatItemJSONFields.ImageName)] string ImageName = "",
    [property: JsonPropertyName(PingChatItemJSONFields.Color)] string Color = "");
