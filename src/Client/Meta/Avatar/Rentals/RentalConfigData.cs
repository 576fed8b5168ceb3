using System.Text.Json.Serialization;

namespace Client;

/// <summary>All items that can be rented, by their ids.</summary>
public sealed class RentalConfigData
{
    public const string ROOT_KEY = "zor_rent";

    [JsonPropertyName(ROOT_KEY)] public Dictionary<string, RentalItem> Items { get; set; } = [];

    /// <summary>Reads the items from a config text. If it can't be read, nothing can be rented.</summary>
    public void Load(string? json)
    {
        Items = ConfigFile.Parse<RentalConfigData>(json)?.Items ?? [];
        foreach (var (id, item) in Items) item.itemId = id;
    }
}
