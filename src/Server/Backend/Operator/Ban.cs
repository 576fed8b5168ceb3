namespace Server;

/// <summary>A ban of a player, who is named by id or short id.</summary>
public sealed record Ban(string Player)
{
    /// <summary>True if nobody else may play on the player's devices either.</summary>
    public bool Devices { get; init; }

    /// <summary>End of a temporary ban; null if it is permanent.</summary>
    public DateTimeOffset? Until { get; init; }
}
