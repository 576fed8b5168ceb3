using System.Text.Json.Serialization;

namespace Client;

/// <summary>An upgrade in a hero's tree, as described in the hero's file.</summary>
public sealed class UpgradeTreeElement
{
    /// <summary>Key of the upgrade in the tree.</summary>
    [JsonIgnore] public string NodeId { get; set; } = "";

    /// <summary>Id of the upgrade's kind, a <see cref="HeroProgressionConfig"/>.</summary>
    [JsonPropertyName("uid")] public string UpgradeId { get; set; } = "";

    /// <summary>Id of the item that the player owns after buying the upgrade.</summary>
    [JsonPropertyName("info")] public string Id { get; set; } = "";
    [JsonPropertyName("nxt")] public List<string>? NextElements { get; set; }
    [JsonPropertyName("isdef")] public bool IsDefault { get; set; }

    /// <summary>Ids of the items that the upgrade unlocks, each with its kind: "skin", "weapon" or "slot".</summary>
    [JsonPropertyName("unl")] public Dictionary<string, string>? Unlocks { get; set; }
    [JsonPropertyName("hlvl")] public int HeroLevel { get; set; }
    [JsonPropertyName("mods")] public List<LinkedMod>? LinkedMod { get; set; }
    [JsonPropertyName("co")] public List<GameElementCurrency>? Currencies { get; set; }

    [JsonIgnore] public GameElementCurrency? DefaultCurrency => Currencies?.FirstOrDefault();
    [JsonIgnore] public float DefaultPrice => (float)(DefaultCurrency?.Value ?? 0);
    [JsonIgnore] public string DefaultCurrencyType => DefaultCurrency?.Type ?? GameElementCurrencyType.Gold;

    /// <summary>Kind of the item that the upgrade unlocks; empty if there is none.</summary>
    [JsonIgnore] public string UnlockType => Unlocks?.Values.FirstOrDefault() ?? "";
    [JsonIgnore] public string UnlockId => Unlocks?.Keys.FirstOrDefault() ?? "";

    public GameElementCurrency? GetCurrencyForType(string type) => Currencies?.Find(price => price.Type == type);
    public float GetCurrencyPriceForType(string type) => (float)(GetCurrencyForType(type)?.Value ?? 0);
}
