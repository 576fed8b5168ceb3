using System.Text.Json.Serialization;

namespace QZ.UI.Requests;

/// <summary>Options of a message that decide how it is shown.</summary>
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

    /// <summary>First colour of the gradient on the message's row. Ignored unless <see cref="BottomBarColor"/> is also set.</summary>
    [JsonPropertyName("tbCol")] public string? TopBarColor { get; set; }
    [JsonPropertyName("bbCol")] public string? BottomBarColor { get; set; }
    [JsonPropertyName("offerIcon")] public string? OfferIcon { get; set; }
    [JsonPropertyName("bannerUrl")] public string? BannerUrl { get; set; }

    /// <summary>True if the message's row in the list shows the banner.</summary>
    [JsonPropertyName("btab")] public bool BannerTabBtn { get; set; }

    /// <summary>True if the button on the message's row opens the link instead of the message.</summary>
    [JsonPropertyName("zun")] public bool ShowBannerReward { get; set; }

    /// <summary>0 for text with an image, any other number for an image only.</summary>
    [JsonPropertyName("layout")] public int LayoutIndex { get; set; }
}
