/*
 * Reads the social configuration from a JSON file on first use and shares that one instance until
 * Reload drops it. Views should call GetInstance when they need data, since an instance or list
 * kept from before a Reload stays on the old content.
 */
using System.Text.Json.Serialization;
using Client;

namespace VelMora.Core;

/// <summary>Configuration of the social page and of the campaigns that links refer to.</summary>
public sealed class SocialPageManager
{
    public const string JSONFileName = "jsons/zor_social";

    static SocialPageManager? sInstance;

    [JsonPropertyName("like")] public string LikeUrl { get; set; } = "";
    [JsonPropertyName("follow")] public List<SocialFollowData> FollowPages { get; set; } = [];
    [JsonPropertyName("feature")] public List<SocialFeatureData> FeaturePages { get; set; } = [];
    [JsonPropertyName("campaigns")] public List<CampaignData> Campaigns { get; set; } = [];

    public static SocialPageManager GetInstance() => sInstance ??= ConfigFile.Read<SocialPageManager>(JSONFileName);

    /// <summary>Drops the configuration, so that the next access reads the updated file.</summary>
    public static void Reload() => sInstance = null;

    /// <summary>
    /// Filters into a new array on each access, so keep the result when using it repeatedly.
    /// </summary>
    public SocialFeatureData[] FanArtPages => [.. FeaturePages.Where(page => page.FeatureType == SocialFeatureType.Image)];

    public SocialFeatureData[] StreamerPages => [.. FeaturePages.Where(page => page.FeatureType == SocialFeatureType.Video)];

    /// <summary>
    /// The region must match exactly, including case.
    /// </summary>
    public SocialFeatureData[] GetStreamerPagesForRegion(string region) => [.. StreamerPages.Where(page => page.Region == region)];

    /// <summary>
    /// Gives the first campaign with this id, or null if none has it.
    /// </summary>
    public CampaignData? GetCampaignData(string id) => Campaigns.Find(campaign => campaign.Id == id);
}
