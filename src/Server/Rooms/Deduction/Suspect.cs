using System.Numerics;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>Somebody who started in a match of hidden roles, with what the match knows of him.</summary>
public sealed class Suspect(ClassicSeat seat, bool isDevil)
{
    /// <summary>Steps of the room: half a second.</summary>
    const int kSeenBehind = 10;

    /// <summary>So far he must have gone to have left a place behind.</summary>
    const float kAway = 5;

    readonly Queue<Vector2> mLately = new(kSeenBehind);
    Vector2? mBroughtTo;

    public ClassicSeat Seat { get; } = seat;
    public bool IsDevil { get; private set; } = isDevil;
    public bool HasLeft { get; set; }
    public DateTimeOffset? Died { get; private set; }
    public DeadReason DeadReason { get; private set; }

    /// <summary>Where his body lies until the next meeting.</summary>
    public Position? Body { get; set; }

    /// <summary>Those who saw him do what only devils do.</summary>
    public HashSet<Suspect> SeenThroughBy { get; } = [];

    /// <summary>Everybody has been told what he is.</summary>
    public bool IsUnmasked { get; set; }

    public ClassicTimers Timers => Seat.Timers;
    public List<Chore> Chores { get; } = [];

    /// <summary>Has done all his tasks.</summary>
    public bool IsThrough => Chores.TrueForAll(chore => chore.IsDone);
    public bool LetsChoresDoThemselves { get; set; }

    /// <summary>Has said himself whether they shall.</summary>
    public bool HasChosen { get; set; }

    /// <summary>Since when he could have done something for his tasks and has not.</summary>
    public DateTimeOffset IdleSince { get; set; }
    public Chore? DoingItself { get; set; }
    public int CallsLeft { get; set; }

    /// <summary>A player or "SKIP"; empty before he has voted.</summary>
    public string Vote { get; set; } = "";
    public int Kills { get; set; }
    public int ChoresDone { get; set; }
    public int Mended { get; set; }

    public string Id => Seat.Id;
    public string Name => Seat.Account.Name;
    public bool IsBot => Seat.IsBot;
    public bool IsPlaying => !HasLeft && Seat.IsAlive;
    public bool IsGhost => !HasLeft && !Seat.IsAlive;

    /// <summary>Neither cut off nor minimised.</summary>
    public bool IsThere => IsPlaying && (IsBot || Seat is { Visitor: not null, IsAway: false });
    public bool IsInVent => Seat.Position is { VentId.Length: > 0 };
    public Vector2 Place => Seat.Position is { } position ? Footing.PlaceOf(position) : default;

    /// <summary>Where he is, and where he was a moment ago: on the others' screens he glides behind.</summary>
    public IEnumerable<Vector2> SeenAt => mLately.Append(Place);

    /// <summary>The game has brought him here, and he has not gone away since: that he is seen here says nothing about him.</summary>
    public bool WasBroughtHere => mBroughtTo is not null;

    public void NoteBrought() => mBroughtTo = Place;

    /// <summary>With each step of the room.</summary>
    public void NotePlace()
    {
        if (mBroughtTo is { } there && Vector2.Distance(there, Place) > kAway) mBroughtTo = null;
        if (mLately.Count == kSeenBehind) mLately.Dequeue();
        mLately.Enqueue(Place);
    }

    /// <summary>He did not walk where he is now.</summary>
    public void ForgetPlaces() => mLately.Clear();

    /// <summary>Plays the devil in his place.</summary>
    public void StandInFor(Suspect devil) => (IsDevil, devil.IsDevil) = (true, false);

    public void Die(DeadReason reason, DateTimeOffset now)
    {
        Seat.IsAlive = false;
        DeadReason = reason;
        Died = IdleSince = now;
        if (reason == DeadReason.KILLED) Body = Seat.Position;
    }
}
