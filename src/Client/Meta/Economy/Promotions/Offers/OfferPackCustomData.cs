using System.Text.Json.Serialization;

namespace Client;

/// <summary>Look and placement of an offer, as written in its data.</summary>
public sealed class OfferPackCustomData
{
    [JsonPropertyName("bg")] public PromoElementData? BackgroundElement { get; set; }

    /// <summary>Kind of offer: "bp" for a season pass, "offer" or empty for all others.</summary>
    [JsonPropertyName("tp")] public string ItemType { get; set; } = "";

    /// <summary>Text on the offer's label, such as "25% OFF"; empty for none.</summary>
    [JsonPropertyName("tag")] public string Tag { get; set; } = "";

    /// <summary>True if the offer is shown in the shop.</summary>
    [JsonPropertyName("ss")] public bool StoreShow { get; set; }
    [JsonPropertyName("sso")] public int StoreSortOrder { get; set; }
    [JsonPropertyName("rarity")] public string Rarity { get; set; } = "";

    /// <summary>True if the offer's stall in the shop shows the time left. For an offer of the season pass, the popup shows it, too.</summary>
    [JsonPropertyName("st")] public bool showTimer { get; set; }
    [JsonPropertyName("isExclusive")] public bool IsExclusive { get; set; }
    [JsonPropertyName("exclusiveText")] public string ExclusiveText { get; set; } = "EXCLUSIVE";

    /// <summary>Ids of related offers. For a season pass, the first one is the pass with extra contents.</summary>
    [JsonPropertyName("lo")] public string[] LinkedOfferIds { get; set; } = [];

    /// <summary>True if the first reward is a crate.</summary>
    [JsonPropertyName("crateOffer")] public bool IsCrateOffer { get; set; }

    /// <summary>True if the shop shows the offer among the crates instead of the offers.</summary>
    [JsonPropertyName("dailyCrateOffer")] public bool IsDailyCrateOffer { get; set; }

    /// <summary>True if the offer costs nothing, or only an ad. The shop shows it under "Daily".</summary>
    [JsonPropertyName("resourceOffer")] public bool IsResourceOffer { get; set; }

    /// <summary>True if a robber appears beside the offer in its popup.</summary>
    [JsonPropertyName("gemOffer")] public bool IsGemOffer { get; set; }

    /// <summary>True if the shop shows the offer after all others.</summary>
    [JsonPropertyName("skinOffer")] public bool IsSkinOffer { get; set; }

    /// <summary>Contents of the offered crate, if the popup should list them.</summary>
    [JsonPropertyName("ccData")] public CustomCrateOfferData? CrateCustomData { get; set; }

    /// <summary>True if the time left is shown on the stall, in the popup and on the home screen.</summary>
    [JsonPropertyName("sot")] public bool ShowOfferTime { get; set; }

    /// <summary>True if a task says when the offer can be claimed again.</summary>
    [JsonPropertyName("htsk")] public bool HasTask { get; set; }

    /// <summary>True if the offer is paid for by watching an ad.</summary>
    [JsonPropertyName("isad")] public bool IsAdOffer { get; set; }
}
