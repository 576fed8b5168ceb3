/*
 * Reads its topics on first use from a JSON file whose root key matches the file's name.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>The quick chat for dead players.</summary>
public sealed class QuickChatGhostGamePlayManager : PhraseSet<QuickChatGhostGamePlayManager>, IPhraseFile
{
    public static string ResourceName => "jsons/QuickChatGhostGamePlay";

    [JsonPropertyName("QuickChatGhostGamePlay")] public List<QuickChaItem> Items { get; set; } = [];
}
