using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>Somebody in an actor-component room: a person, who may be cut off for a while, or a bot.</summary>
public sealed class Occupant : IRoomGuest
{
    /// <summary>More than a quick shot and his bots bring about.</summary>
    const double kNewsPerSecond = 20;

    public required RoomPlayer Account { get; set; }
    public required Actor Actor { get; set; }
    public required HeroNumbers Hero { get; set; }

    /// <summary>The connection; null for bots and for those who are cut off.</summary>
    public Visitor? Visitor { get; set; }
    public int SfsUserId { get; init; }
    public bool IsBot { get; internal set; }
    public bool IsSpectator { get; set; }
    public bool CameTooLate { get; init; }

    /// <inheritdoc cref="Visitor.Follows"/>
    public string Follows { get; init; } = "";
    public int Seat { get; set; }
    public string SquadId { get; set; } = "";
    public bool WantsReplay { get; set; }
    public int Kicks { get; set; }
    public bool IsActive { get; set; } = true;

    /// <summary>Neither cut off nor minimised: his program plays, for its bots too.</summary>
    public bool IsThere => IsActive && Visitor is { IsSilent: false };

    /// <summary>Was there when the match began, or came back to it: it counts for him.</summary>
    public bool HasBegun { get; set; }

    /// <summary>Has moved in the match, so its scene is open.</summary>
    public bool IsReady { get; set; }

    /// <summary>What he was told at the end of the match, or would have been.</summary>
    public KeyValues? Deeds { get; set; }
    public Schedule.Entry? SeatExpires { get; set; }
    public DateTimeOffset LastSign { get; set; }
    public DateTimeOffset? SlowSince { get; set; }
    public Schedule.Entry? PingEnds { get; set; }
    public RateLimit Chat { get; init; } = new();
    public RateLimit Pings { get; init; } = new();
    public RateLimit Emotes { get; init; } = new();

    /// <summary>Whether he looks at his game.</summary>
    internal LastWish Attention { get; init; } = null!;

    /// <summary>Of what he changes in the room: so much all are told at once.</summary>
    public Allowance News { get; } = new(kNewsPerSecond, kNewsPerSecond);

    public RoomId Id => Actor.Id;
}
