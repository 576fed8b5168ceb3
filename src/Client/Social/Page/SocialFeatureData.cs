using System.Globalization;
using System.Text.Json.Serialization;
using Client;

namespace VelMora.Core;

/// <summary>A video or image about the game that the social page features.</summary>
public sealed class SocialFeatureData : RowData
{
    const int kMaxFullNumber = 999;
    const string STREAMVIEW_NUM_FORMAT = "STREAMVIEW_NUM_FORMAT";
    internal const string SUB_NUM_FORMAT = "SUBSCRIBER_NUM_FORMAT";

    [JsonPropertyName("id")] public string videoId { get; set; } = "";
    [JsonPropertyName("tp")] public SocialFeatureType FeatureType { get; set; }
    [JsonPropertyName("h")] public string Heading { get; set; } = "";
    [JsonPropertyName("thumb")] public string ThumbnailUrl { get; set; } = "";
    [JsonPropertyName("url")] public string PageUrl { get; set; } = "";
    [JsonPropertyName("subCnt")] public long SubscriberCount { get; set; }
    [JsonPropertyName("viewCnt")] public long ViewCount { get; set; }
    [JsonPropertyName("dt")] public string ReleaseDate { get; set; } = "";
    [JsonPropertyName("pic")] public string PicUrl { get; set; } = "";
    [JsonPropertyName("region")] public string Region { get; set; } = "";

    /// <summary>Text with the number of views; empty if there are none.</summary>
    public string GetViewCountAsString() => CountAs(STREAMVIEW_NUM_FORMAT, ViewCount);

    /// <summary>Text with the number of the channel's subscribers; empty if there are none.</summary>
    public string GetSubcriberCountAsString() => CountAs(SUB_NUM_FORMAT, SubscriberCount);

    public string GetTimeAsString() =>
        DateTime.TryParse(ReleaseDate, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var day)
            ? Util.GetRelativeTimeString(Util.ToUnixTimestamp(day))
            : "";

    internal static string CountAs(string term, long count) => count > 0 ? ScriptLocalization.Format(term, Util.FormatNumber((uint)count, kMaxFullNumber)) : "";
}
