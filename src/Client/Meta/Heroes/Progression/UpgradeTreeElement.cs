using System.Text.Json.Serialization;

namespace Client;

/// <summary>One step of a hero's tree as the file describes it.</summary>
public sealed class UpgradeTreeElement
{
    /// <summary>Its key in the tree.</summary>
    [JsonIgnore] public string NodeId { get; set; } = "";
    [JsonPropertyName("uid")] public string UpgradeId { get; set; } = "";

    /// <summary>The item that a player owns who has taken the step.</summary>
    [JsonPropertyName("info")] public string Id { get; set; } = "";
    [JsonPropertyName("nxt")] public List<string>? NextElements { get; set; }
    [JsonPropertyName("isdef")] public bool IsDefault { get; set; }

    /// <summary>What it gives, each with its kind: a skin, a weapon or a slot.</summary>
    [JsonPropertyName("unl")] public Dictionary<string, string>? Unlocks { get; set; }
    [JsonPropertyName("hlvl")] public int HeroLevel { get; set; }
    [JsonPropertyName("mods")] public List<LinkedMod>? LinkedMod { get; set; }
    [JsonPropertyName("co")] public List<GameElementCurrency>? Currencies { get; set; }

    [JsonIgnore] public GameElementCurrency? DefaultCurrency => Currencies?.FirstOrDefault();
    [JsonIgnore] public float DefaultPrice => (float)(DefaultCurrency?.Value ?? 0);
    [JsonIgnore] public string DefaultCurrencyType => DefaultCurrency?.Type ?? GameElementCurrencyType.Gold;

    /// <summary>The kind of what it unlocks, empty if nothing.</summary>
    [JsonIgnore] public string UnlockType => Unlocks?.Values.FirstOrDefault() ?? "";
    [JsonIgnore] public string UnlockId => Unlocks?.Keys.FirstOrDefault() ?? "";

    public GameElementCurrency? GetCurrencyForType(string type) => Currencies?.Find(price => price.Type == type);
    public float GetCurrencyPriceForType(string type) => (float)(GetCurrencyForType(type)?.Value ?? 0);
}
