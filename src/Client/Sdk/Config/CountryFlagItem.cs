using System.Text.Json.Serialization;

namespace Client;

/// <summary>A country that a player can stand for.</summary>
public sealed class CountryFlagItem
{
    [JsonPropertyName("iso")] public string CountryCode { get; set; } = "";
    [JsonPropertyName("nm")] public string CountryName { get; set; } = "";

    /// <summary>A part of the country.</summary>
    [JsonPropertyName("field3")] public string CountryNameDetail { get; set; } = "";
    [JsonPropertyName("region_iso")] public string RegionISO { get; set; } = "";

    public string CompleteCountryName => CountryNameDetail == "" ? CountryName : $"{CountryName},{CountryNameDetail}";
}
