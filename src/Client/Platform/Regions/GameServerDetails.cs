using System.Text.Json.Serialization;

namespace Client;

/// <summary>One realtime server of a region.</summary>
public sealed class GameServerDetails
{
    public const string HostNameKey = "host";
    public const string ZoneKey = "zone";
    public const string PrefixKey = "pre";
    public const string ModesKey = "modes";
    public const string DistributionKey = "dist";

    [JsonPropertyName(HostNameKey)] public string Host { get; set; } = "";
    [JsonPropertyName(ZoneKey)] public string Zone { get; set; } = "";

    /// <summary>Letters with which the codes of the server's rooms begin.</summary>
    [JsonPropertyName(PrefixKey)] public string Prefix { get; set; } = "";
    [JsonPropertyName(ModesKey)] public List<int>? Modes { get; set; }

    /// <summary>Weight for the random choice of a server.</summary>
    [JsonPropertyName(DistributionKey)] public int Distribution { get; set; }
    [JsonIgnore] public string DisplayNameAbbr { get; set; } = "";

    public bool SupportsGameMode(int mode) => Modes?.Contains(mode) ?? false;
    public bool HasPrefix(string prefix) => Prefix.Equals(prefix, StringComparison.OrdinalIgnoreCase);
}
