using System.Text.Json.Serialization;

namespace QZ.UI.Requests;

/// <summary>How a message of the backend wants to be shown.</summary>
public sealed class SystemMessageCustomData
{
    public sealed record Picture([property: JsonPropertyName("url")] string? Url);

    [JsonPropertyName("subTitle")] public string? SubTitle { get; set; }
    [JsonPropertyName("st")] public bool ShowTitle { get; set; }
    [JsonPropertyName("sst")] public bool ShowSubTitle { get; set; }
    [JsonPropertyName("bg")] public Picture? BackgroundElement { get; set; }
    [JsonPropertyName("ttc")] public string? TitleTextColor { get; set; }
    [JsonPropertyName("bCol")] public string? ButtonColor { get; set; }
    [JsonPropertyName("btCol")] public string? ButtonTextColor { get; set; }
    [JsonPropertyName("bt")] public string? ButtonText { get; set; }
    [JsonPropertyName("dbt")] public string? DeleteButtonText { get; set; }

    /// <summary>The bar of its row goes from this colour to the next; one alone counts for nothing.</summary>
    [JsonPropertyName("tbCol")] public string? TopBarColor { get; set; }
    [JsonPropertyName("bbCol")] public string? BottomBarColor { get; set; }
    [JsonPropertyName("offerIcon")] public string? OfferIcon { get; set; }
    [JsonPropertyName("bannerUrl")] public string? BannerUrl { get; set; }

    /// <summary>The banner shows in the list already.</summary>
    [JsonPropertyName("btab")] public bool BannerTabBtn { get; set; }

    /// <summary>A tap follows the link at once.</summary>
    [JsonPropertyName("zun")] public bool ShowBannerReward { get; set; }

    /// <summary>0 is a letter, all else a poster.</summary>
    [JsonPropertyName("layout")] public int LayoutIndex { get; set; }
}
