using System.Globalization;
using System.Text.Json.Serialization;
using Protocol.Rooms;

namespace Client;

/// <summary>A mode or a map that players can unlock, in public or in private rooms.</summary>
public sealed class Feature
{
    [JsonPropertyName("id")] public string id { get; set; } = "";

    /// <summary>0 for public rooms, 1 for private ones.</summary>
    [JsonPropertyName("pr")] public int privacy { get; set; }
    [JsonPropertyName("val")] public object? value { get; set; }
    [JsonPropertyName("tp")] public string type { get; set; } = "";
    [JsonPropertyName("maps")] public List<int>? applicableMaps { get; set; }
    [JsonPropertyName("isa")] public bool isAvailable { get; set; } = true;
    [JsonPropertyName("tut")] public bool showTutorial { get; set; }

    /// <summary>Number of the mode or map.</summary>
    [JsonIgnore] public int valueAsInt => Convert.ToInt32(value, CultureInfo.InvariantCulture);

    public bool CanUseMap(GameMap map) => applicableMaps?.Contains((int)map) ?? false;
}
