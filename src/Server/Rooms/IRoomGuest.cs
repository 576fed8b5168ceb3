namespace Server.Rooms;

/// <summary>A player, spectator or bot in a room of any kind.</summary>
public interface IRoomGuest
{
    RoomPlayer Account { get; }

    /// <summary>The connection; null for bots and disconnected players.</summary>
    Visitor? Visitor { get; }

    /// <summary>True for a bot. Only tests ever change it.</summary>
    bool IsBot { get; }
    bool IsSpectator { get; }

    /// <summary>True for a spectator who wanted to play but found no free seat, usually because the match had begun.</summary>
    bool CameTooLate { get; }
    bool WantsReplay { get; }
    RateLimit Chat { get; }

    /// <summary>
    /// Time of the player's last own action. Most matches reset it when play begins, since players could only wait until then.
    /// </summary>
    DateTimeOffset LastSign { get; set; }
    DateTimeOffset? SlowSince { get; set; }
}
