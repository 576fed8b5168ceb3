/*
 * Holds one entry of the configuration's follow list, which SocialFollowCellView displays and
 * SocialFollowUtility searches by source.
 */
using System.Text.Json.Serialization;
using Client;

namespace VelMora.Core;

/// <summary>One of the game's pages on social networks, as shown on the social page.</summary>
public sealed class SocialFollowData : RowData
{
    /// <summary>
    /// Also selects the banner's icon and names its thumbnail file.
    /// </summary>
    [JsonPropertyName("src")] public SocialMediaShareSource ShareSource { get; set; }
    /// <summary>
    /// A localization term rather than the final text, as are SubHeading and ButtonText.
    /// </summary>
    [JsonPropertyName("h")] public string Heading { get; set; } = "";
    [JsonPropertyName("thumb")] public string ThumbnailUrl { get; set; } = "";
    [JsonPropertyName("url")] public string PageUrl { get; set; } = "";
    [JsonPropertyName("subCnt")] public long SubscriberCount { get; set; }
    [JsonPropertyName("sub")] public string SubHeading { get; set; } = "";
    [JsonPropertyName("topColor")] public string TopColor { get; set; } = "";
    [JsonPropertyName("bottomColor")] public string BotttomColor { get; set; } = "";
    [JsonPropertyName("b")] public string ButtonText { get; set; } = "";
}
