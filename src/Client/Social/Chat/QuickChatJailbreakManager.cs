using System.Text.Json.Serialization;

namespace Client;

/// <summary>The quick chat for jailbreak. Not in use: living players see <see cref="QuickChatManager"/> in all matches.</summary>
public sealed class QuickChatJailbreakManager : PhraseSet<QuickChatJailbreakManager>, IPhraseFile
{
    public static string ResourceName => "jsons/QuickChatJailBreak";

    [JsonPropertyName("QuickChatJailBreak")] public List<QuickChaItem> Items { get; set; } = [];
}
