using System.Text.Json.Serialization;

namespace Client;

/// <summary>Everything that can be rented, by its id.</summary>
public sealed class RentalConfigData
{
    public const string ROOT_KEY = "zor_rent";

    [JsonPropertyName(ROOT_KEY)] public Dictionary<string, RentalItem> Items { get; set; } = [];

    /// <summary>Nothing can be rented by a text that is none.</summary>
    public void Load(string? json)
    {
        Items = ConfigFile.Parse<RentalConfigData>(json)?.Items ?? [];
        foreach (var (id, item) in Items) item.itemId = id;
    }
}
