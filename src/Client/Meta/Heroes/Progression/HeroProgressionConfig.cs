using System.Text.Json.Serialization;

namespace Client;

/// <summary>A kind of step on a hero's path.</summary>
public sealed class HeroProgressionConfig
{
    public const string MinorType = "minor", MajorType = "major";

    [JsonPropertyName("tp")] public string Type { get; set; } = "";
    [JsonPropertyName("hdr")] public string Header { get; set; } = "";
    [JsonPropertyName("dsc")] public string Description { get; set; } = "";

    /// <summary>It lies on the path itself, not beside it.</summary>
    [JsonPropertyName("req")] public bool IsRequired { get; set; }
    [JsonPropertyName("unl")] public List<string> Unlocked { get; set; } = [];
    [JsonIgnore] public bool IsMajor => Type == MajorType;
}
