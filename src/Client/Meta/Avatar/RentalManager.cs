using System.Text.Json;
using System.Text.Json.Serialization;

namespace Client;

/// <summary>Knows which items can be had for a while.</summary>
public sealed class RentalManager
{
    const string kFile = "jsons/zor_rent";

    Dictionary<string, Terms>? mTerms;

    public static RentalManager Instance { get; } = new();

    public void RefreshData() => mTerms = null;

    /// <summary>An item that is rented counts as owned for that time.</summary>
    public bool CanRent(string itemId) =>
        (mTerms ??= ConfigFile.Read<RentalFile>(kFile).Items).GetValueOrDefault(itemId) is { Options.Count: > 0 } && !GameManager.GetInstance().IsItemOwned(itemId);

    sealed record Terms([property: JsonPropertyName("opn")] List<JsonElement>? Options);

    sealed class RentalFile
    {
        [JsonPropertyName("zor_rent")] public Dictionary<string, Terms> Items { get; set; } = [];
    }
}
