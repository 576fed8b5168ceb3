namespace Server.Rooms;

/// <summary>A player, spectator or bot in a room of any kind.</summary>
public interface IRoomGuest
{
    RoomPlayer Account { get; }

    /// <summary>The connection; null for bots and disconnected players.</summary>
    Visitor? Visitor { get; }
    bool IsBot { get; }
    bool IsSpectator { get; }

    /// <summary>True if the player wanted to play but had to watch at first, usually because the match had begun.</summary>
    bool CameTooLate { get; }
    bool WantsReplay { get; }
    RateLimit Chat { get; }

    /// <summary>Time from which a player's inactivity is counted: that of their last action or, for example, the beginning of play.</summary>
    DateTimeOffset LastSign { get; set; }

    /// <summary>Since when the player's connection has been slow; null while it is fast enough.</summary>
    DateTimeOffset? SlowSince { get; set; }
}
