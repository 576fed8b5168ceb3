using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>A player, spectator or bot in an actor room.</summary>
public sealed class Occupant : IRoomGuest
{
    /// <summary>Number of a player's changes per second that are sent immediately.</summary>
    const double kNewsPerSecond = 20;

    public required RoomPlayer Account { get; set; }
    public required Actor Actor { get; set; }
    public required HeroNumbers Hero { get; set; }

    /// <summary>The connection; null for bots and disconnected players.</summary>
    public Visitor? Visitor { get; set; }

    /// <summary>Number of the connection with which the player entered the room; negative for bots.</summary>
    public int SfsUserId { get; init; }
    public bool IsBot { get; internal set; }
    public bool IsSpectator { get; set; }
    public bool CameTooLate { get; init; }

    /// <inheritdoc cref="Visitor.Follows"/>
    public string Follows { get; init; } = "";

    /// <summary>Number of the seat; -1 for spectators.</summary>
    public int Seat { get; set; }
    public string SquadId { get; set; } = "";
    public bool WantsReplay { get; set; }

    /// <summary>Number of players whom this player has kicked from the current lobby.</summary>
    public int Kicks { get; set; }
    public bool IsActive { get; set; } = true;

    /// <summary>True while the player's client is connected, responds and isn't minimised.</summary>
    public bool IsThere => IsActive && Visitor is { IsSilent: false };

    /// <summary>True once the match counts for the player. If they were disconnected at its start, it counts only from their return.</summary>
    public bool HasBegun { get; set; }

    /// <summary>True once the player's client has sent a position in the match, which shows that its scene is open.</summary>
    public bool IsReady { get; set; }

    /// <summary>The player's result; null until the match has ended for them. It is sent again if they reconnect.</summary>
    public KeyValues? Deeds { get; set; }

    /// <summary>The scheduled removal of the player, which is cancelled if they reconnect in time.</summary>
    public Schedule.Entry? SeatExpires { get; set; }

    /// <summary>Time from which the player's inactivity is counted.</summary>
    public DateTimeOffset LastSign { get; set; }
    public DateTimeOffset? SlowSince { get; set; }

    /// <summary>The scheduled end of the player's latest ping that stays on the map.</summary>
    public Schedule.Entry? PingEnds { get; set; }
    public RateLimit Chat { get; init; } = new();
    public RateLimit Pings { get; init; } = new();
    public RateLimit Emotes { get; init; } = new();

    /// <summary>Throttles messages that the player has minimised the game or returned to it.</summary>
    internal Throttle AttentionThrottle { get; init; } = null!;

    /// <summary>Limits how many of the player's changes are sent immediately. Further ones wait for the next step.</summary>
    public Allowance News { get; } = new(perSecond: kNewsPerSecond, reserve: kNewsPerSecond);

    public RoomId Id => Actor.Id;
}
