using System.Text.Json.Serialization;

namespace Client;

/// <summary>One realtime server of a region.</summary>
public sealed class GameServerDetails
{
    [JsonPropertyName("host")] public string Host { get; set; } = "";
    [JsonPropertyName("zone")] public string Zone { get; set; } = "";

    /// <summary>Codes of its rooms begin with this.</summary>
    [JsonPropertyName("pre")] public string Prefix { get; set; } = "";
    [JsonPropertyName("modes")] public List<int>? Modes { get; set; }

    /// <summary>The more, the likelier it is chosen.</summary>
    [JsonPropertyName("dist")] public int Distribution { get; set; }
    [JsonIgnore] public string DisplayNameAbbr { get; set; } = "";

    public bool SupportsGameMode(int mode) => Modes?.Contains(mode) ?? false;
    public bool HasPrefix(string prefix) => Prefix.Equals(prefix, StringComparison.OrdinalIgnoreCase);
}
