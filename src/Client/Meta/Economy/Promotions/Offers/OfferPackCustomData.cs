using System.Text.Json.Serialization;

namespace Client;

/// <summary>How an offer looks and where it is shown, as whoever wrote it wants it.</summary>
public sealed class OfferPackCustomData
{
    [JsonPropertyName("bg")] public PromoElementData? BackgroundElement { get; set; }

    /// <summary>Empty or "offer" for most, "bp" for a season pass.</summary>
    [JsonPropertyName("tp")] public string ItemType { get; set; } = "";
    [JsonPropertyName("tag")] public string Tag { get; set; } = "";

    /// <summary>Has a stall in the shop.</summary>
    [JsonPropertyName("ss")] public bool StoreShow { get; set; }
    [JsonPropertyName("sso")] public int StoreSortOrder { get; set; }
    [JsonPropertyName("rarity")] public string Rarity { get; set; } = "";
    [JsonPropertyName("st")] public bool showTimer { get; set; }
    [JsonPropertyName("isExclusive")] public bool IsExclusive { get; set; }
    [JsonPropertyName("exclusiveText")] public string ExclusiveText { get; set; } = "EXCLUSIVE";

    /// <summary>The first one of a season pass is the pass with more in it.</summary>
    [JsonPropertyName("lo")] public string[] LinkedOfferIds { get; set; } = [];

    /// <summary>Its first reward is a crate.</summary>
    [JsonPropertyName("crateOffer")] public bool IsCrateOffer { get; set; }

    /// <summary>Stands among the crates, not among the offers.</summary>
    [JsonPropertyName("dailyCrateOffer")] public bool IsDailyCrateOffer { get; set; }

    /// <summary>Free: stands under "Daily".</summary>
    [JsonPropertyName("resourceOffer")] public bool IsResourceOffer { get; set; }

    /// <summary>A robber is after it in its window.</summary>
    [JsonPropertyName("gemOffer")] public bool IsGemOffer { get; set; }

    /// <summary>Stands behind all other offers.</summary>
    [JsonPropertyName("skinOffer")] public bool IsSkinOffer { get; set; }

    /// <summary>What is in the crate that it sells, if it sells one.</summary>
    [JsonPropertyName("ccData")] public CustomCrateOfferData? CrateCustomData { get; set; }
    [JsonPropertyName("sot")] public bool ShowOfferTime { get; set; }

    /// <summary>A counted task says when it can be taken again.</summary>
    [JsonPropertyName("htsk")] public bool HasTask { get; set; }

    /// <summary>It costs a clip.</summary>
    [JsonPropertyName("isad")] public bool IsAdOffer { get; set; }
}
