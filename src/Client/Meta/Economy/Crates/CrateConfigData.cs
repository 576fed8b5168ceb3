using System.Text.Json.Serialization;

namespace Client;

/// <summary>All crates there are, and what makes them open sooner.</summary>
public sealed class CrateConfigData
{
    public const string JSON_FILENAME = "jsons/crates";

    [JsonPropertyName("crates")] public CrateData[] Crates { get; set; } = [];
    [JsonPropertyName("spdid")] public string SpeedUpItemId { get; set; } = "IGB-SP";
    [JsonPropertyName("adtsk")] public string SpeedUpTaskId { get; set; } = "TSK-BC-SP-AD";
    [JsonPropertyName("adcratetsk")] public string AdCrateTaskId { get; set; } = "TSK-DAILY-FREEBIES-AD";

    public CrateData? GetCrate(string? itemId) =>
        string.IsNullOrEmpty(itemId) ? null : Array.Find(Crates, crate => crate.Id == itemId && crate.IsSupportedByClient);

    public CrateData[] GetAllCratesToDisplay() => Array.FindAll(Crates, crate => crate is { IsSupportedByClient: true, IsVisibleInStore: true });
}
