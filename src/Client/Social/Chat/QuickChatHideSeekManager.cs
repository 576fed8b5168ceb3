using System.Text.Json.Serialization;

namespace Client;

/// <summary>The quick chat for hide and seek. Not in use: living players see <see cref="QuickChatManager"/> in all matches.</summary>
public sealed class QuickChatHideSeekManager : PhraseSet<QuickChatHideSeekManager>, IPhraseFile
{
    public static string ResourceName => "jsons/QuickChatHideSeek";

    [JsonPropertyName("QuickChatHideSeek")] public List<QuickChaItem> Items { get; set; } = [];
}
