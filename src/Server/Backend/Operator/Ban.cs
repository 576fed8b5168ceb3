namespace Server;

/// <summary>A player who may not play, by his id or his short id.</summary>
public sealed record Ban(string Player)
{
    /// <summary>Nobody else may play on his computers either.</summary>
    public bool Devices { get; init; }

    /// <summary>It is only a cool-down.</summary>
    public DateTimeOffset? Until { get; init; }
}
