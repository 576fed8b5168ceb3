using System.Text.Json.Serialization;

namespace Client;

/// <summary>A kind of upgrade on a hero's path.</summary>
public sealed class HeroProgressionConfig
{
    public const string MinorType = "minor", MajorType = "major";

    [JsonPropertyName("tp")] public string Type { get; set; } = "";
    [JsonPropertyName("hdr")] public string Header { get; set; } = "";
    [JsonPropertyName("dsc")] public string Description { get; set; } = "";

    /// <summary>True if the upgrade is part of the path; false if it is an optional one beside it.</summary>
    [JsonPropertyName("req")] public bool IsRequired { get; set; }
    [JsonPropertyName("unl")] public List<string> Unlocked { get; set; } = [];
    [JsonIgnore] public bool IsMajor => Type == MajorType;
}
