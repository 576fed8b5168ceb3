namespace Server.Rooms;

/// <summary>Somebody in a room, whichever kind it is.</summary>
public interface IRoomGuest
{
    RoomPlayer Account { get; }

    /// <summary>The connection; null for bots and for those who are cut off.</summary>
    Visitor? Visitor { get; }

    /// <summary>It never changes in the game; only tests make players of bots.</summary>
    bool IsBot { get; }
    bool IsSpectator { get; }

    /// <summary>He only watches because the match had begun when he came.</summary>
    bool CameTooLate { get; }
    bool WantsReplay { get; }
    RateLimit Chat { get; }

    /// <summary>When he last did something himself.</summary>
    DateTimeOffset LastSign { get; set; }
    DateTimeOffset? SlowSince { get; set; }
}
