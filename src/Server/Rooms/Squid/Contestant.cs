using System.Numerics;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>A player or bot in the rounds of the playground or the island: their progress and their team.</summary>
public sealed class Contestant(ClassicSeat seat)
{
    public ClassicSeat Seat { get; } = seat;
    public string Id => Seat.Id;
    public bool IsBot => Seat.IsBot;
    public bool HasLeft { get; set; }

    /// <summary>The kind of round that has eliminated the player; NONE if none has.</summary>
    public SquidGameType OutIn { get; private set; }
    public int OutInRound { get; private set; }
    public DateTimeOffset? WentOut { get; private set; }
    public Position? Body { get; private set; }
    public bool IsIn => !HasLeft && Seat.IsAlive;

    /// <summary>True once the player has passed the present round.</summary>
    public bool HasPassed { get; set; }
    /// <summary>Number of rounds that the player has passed in this match.</summary>
    public int Passed { get; set; }

    /// <summary>True if the player can't pass the present round any more. On the island, players who fail stay in the match.</summary>
    public bool HasFailed { get; set; }

    /// <summary>The player's team in the present round; empty if there are no teams.</summary>
    public string Team { get; set; } = "";
    public HoneycombShape Shape { get; set; }
    public Vector2 Place => Seat.Position is { } at ? WalkCheck.PlaceOf(at) : default;

    public void GoOut(SquidGameType kindOfRound, int number, DateTimeOffset now)
    {
        OutIn = kindOfRound;
        OutInRound = number;
        WentOut = now;
        Body = Seat.Position;
        Seat.IsAlive = false;
    }

    public void Stand(Vector2 at, Pose pose, Direction looks = Direction.RIGHT) =>
        Seat.MoveTo(new Position(at.X, at.Y, ventId: null, hiddenAtId: null, looks, (int)pose));
}
