using System.Numerics;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>One of those who play the rounds: how far he got, and with whom.</summary>
public sealed class Contestant(ClassicSeat seat)
{
    public ClassicSeat Seat { get; } = seat;
    public string Id => Seat.Id;
    public bool IsBot => Seat.IsBot;
    public bool HasLeft { get; set; }

    /// <summary>The round that put him out; none while he is in.</summary>
    public SquidGameType OutIn { get; private set; }
    public int OutInRound { get; private set; }
    public DateTimeOffset? WentOut { get; private set; }
    public Position? Body { get; private set; }
    public bool IsIn => !HasLeft && Seat.IsAlive;

    /// <summary>He has done what the running round asks.</summary>
    public bool HasPassed { get; set; }
    public int Passed { get; set; }

    /// <summary>He can't do it any more in the running round, wherever that puts nobody out.</summary>
    public bool HasFailed { get; set; }

    /// <summary>His side in the running round, if it has any.</summary>
    public string Team { get; set; } = "";
    public HoneycombShape Shape { get; set; }
    public Vector2 Place => Seat.Position is { } at ? Footing.PlaceOf(at) : default;

    public void GoOut(SquidGameType round, int number, DateTimeOffset now)
    {
        (OutIn, OutInRound, WentOut, Body) = (round, number, now, Seat.Position);
        Seat.IsAlive = false;
    }

    public void Stand(Vector2 at, Pose pose, Direction looks = Direction.RIGHT) => Seat.MoveTo(new Position(at.X, at.Y, null, null, looks, (int)pose));
}
