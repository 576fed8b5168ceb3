using System.Text.Json.Serialization;

namespace Client;

/// <summary>A country that players can choose as their own.</summary>
public sealed class CountryFlagItem
{
    public const string CountryCodeKey = "iso";
    public const string CountryNameKey = "nm";
    public const string CountryNameDetailKey = "field3";
    public const string RegionIsoKey = "region_iso";

    [JsonPropertyName(CountryCodeKey)] public string CountryCode { get; set; } = "";
    [JsonPropertyName(CountryNameKey)] public string CountryName { get; set; } = "";

    /// <summary>The part of the country that the entry stands for; empty if it stands for the whole country.</summary>
    [JsonPropertyName(CountryNameDetailKey)] public string CountryNameDetail { get; set; } = "";
    [JsonPropertyName(RegionIsoKey)] public string RegionISO { get; set; } = "";

    public string CompleteCountryName => CountryNameDetail == "" ? CountryName : $"{CountryName},{CountryNameDetail}";
}
