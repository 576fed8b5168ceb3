using System.Text.Json.Serialization;

namespace Client;

/// <summary>A region of the world with its realtime servers.</summary>
public sealed class GameRegionConfig
{
    public const string IdKey = "id";
    public const string DisplayNameKey = "nm";
    public const string DisplayNameAbbKey = "abb";
    public const string HostNameKey = "host";
    public const string ZoneKey = "zone";
    public const string CountryCodeKey = "iso";
    public const string OptionsKey = "ops";

    GameServerDetails? defaultGameServerDetails;

    [JsonPropertyName(IdKey)] public int Id { get; set; }
    [JsonPropertyName(DisplayNameKey)] public string DisplayName { get; set; } = "";
    [JsonPropertyName(DisplayNameAbbKey)] public string DisplayNameAbbr { get; set; } = "";
    [JsonPropertyName(HostNameKey)] public string DefaultHost { get; set; } = "";
    [JsonPropertyName(ZoneKey)] public string DefaultZone { get; set; } = "";
    [JsonPropertyName(CountryCodeKey)] public string CountryCode { get; set; } = "";
    [JsonPropertyName(OptionsKey)] public List<GameServerDetails>? ServerOptions { get; set; }

    /// <summary>The server that <see cref="GetHost"/> chose last. It is kept for all game modes that it supports.</summary>
    [JsonIgnore] public GameServerDetails? CurrentServerDetails { get; private set; }

    /// <summary>Ping to the region's servers in milliseconds; 0 until it has been measured.</summary>
    [JsonIgnore] public long PingRate { get; set; }

    /// <summary>Address for measuring the ping. Each production host has a second one for that, whose name differs only in this part.</summary>
    [JsonIgnore] public string PingAddress => DefaultHost.Replace("prod-sfs", "prod-ping");

    public GameServerDetails GetHost(int gameMode)
    {
        if (CurrentServerDetails is { } current && current.SupportsGameMode(gameMode))
            return current;
        defaultGameServerDetails ??= new GameServerDetails { Host = DefaultHost, Zone = DefaultZone };
        CurrentServerDetails = Choose(server => server.SupportsGameMode(gameMode)) ?? defaultGameServerDetails;
        CurrentServerDetails.DisplayNameAbbr = DisplayNameAbbr;
        return CurrentServerDetails;
    }

    public GameServerDetails? GetGameServerWithPrefix(string prefix)
    {
        if (CurrentServerDetails is { } current && current.HasPrefix(prefix)) return current;
        var chosen = Choose(server => server.HasPrefix(prefix));
        if (chosen is not null) chosen.DisplayNameAbbr = DisplayNameAbbr;
        return chosen;
    }

    public bool HasServerWithPrefix(string prefix) => ServerOptions?.Exists(server => server.HasPrefix(prefix)) ?? false;

    GameServerDetails? Choose(Func<GameServerDetails, bool> fits) =>
        Util.GetWeightedRandom((ServerOptions ?? []).Where(fits), server => server.Distribution);
}
