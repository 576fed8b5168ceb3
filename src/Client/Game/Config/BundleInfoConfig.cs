using System.Text.Json.Serialization;

namespace Client;

/// <summary>Addresses of a map's content: its lobby, the scene of its matches, and what is loaded into that scene.</summary>
public sealed class BundleInfoConfig
{
    [JsonPropertyName("grp")] public string GroupLabel { get; set; } = "";
    [JsonPropertyName("lb")] public string LobbyAddress { get; set; } = "";
    [JsonPropertyName("sc")] public string SceneAddress { get; set; } = "";
    [JsonPropertyName("map")] public string MapAddress { get; set; } = "";
    [JsonPropertyName("issca")] public bool IsSceneAddressable { get; set; }
    [JsonPropertyName("comps")] public string[]? GameComponentAddresses { get; set; }
    [JsonPropertyName("ispv")] public bool IsPowerupVisibleInMinimap { get; set; }
    [JsonPropertyName("off")] public PartOffset Offset { get; set; }

    /// <summary>Offset of the loaded content within the scene.</summary>
    public record struct PartOffset([property: JsonPropertyName("x")] float X,
        [property: JsonPropertyName("y")] float Y, [property: JsonPropertyName("z")] float Z);
}
