/*
 * Reads the crates and three related ids from JSON into this object, then answers lookups from the
 * array in memory.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>Configuration of all crates, with the ids of the speed-up item and of the tasks for watching ads.</summary>
public sealed class CrateConfigData : IConfigData
{
    public const string JSON_FILENAME = "jsons/crates", ROOT_KEY = "crates";

    [JsonPropertyName(ROOT_KEY)] public CrateData[] Crates { get; set; } = [];
    [JsonPropertyName("spdid")] public string SpeedUpItemId { get; set; } = "IGB-SP";
    [JsonPropertyName("adtsk")] public string SpeedUpTaskId { get; set; } = "TSK-BC-SP-AD";
    [JsonPropertyName("adcratetsk")] public string AdCrateTaskId { get; set; } = "TSK-DAILY-FREEBIES-AD";

    [JsonIgnore] public string FileName => JSON_FILENAME;
    [JsonIgnore] public string RootKey => ROOT_KEY;

    public void Load()
    {
        // Read returns a separate object, so its values are copied over one by one; a new property
        // missing here would keep its old value.
        var file = ConfigFile.Read<CrateConfigData>(FileName);
        Crates = file.Crates;
        SpeedUpItemId = file.SpeedUpItemId;
        SpeedUpTaskId = file.SpeedUpTaskId;
        AdCrateTaskId = file.AdCrateTaskId;
    }

    /// <summary>
    /// Also finds crates hidden from the store. Returns null for an empty or unknown id, or a crate
    /// the client doesn't support.
    /// </summary>
    public CrateData? GetCrate(string? itemId) =>
        string.IsNullOrEmpty(itemId) ? null : Array.Find(Crates, crate => crate.Id == itemId && crate.IsSupportedByClient);

    public CrateData[] GetAllCratesToDisplay() => Array.FindAll(Crates, crate => crate is { IsSupportedByClient: true, IsVisibleInStore: true });
}
