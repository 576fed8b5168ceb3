using System.Numerics;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>A player or bot who takes part in a hidden-role match.</summary>
public sealed class Suspect(ClassicSeat seat, bool isDevil)
{
    /// <summary>Number of recent positions that are kept. With one for each step of the room, they cover half a second.</summary>
    const int kRecentPlaceCount = 10;

    /// <summary>Distance at which a player has left the place to which the game has moved them, in world units.</summary>
    const float kLeftDistance = 5;

    readonly Queue<Vector2> mRecentPlaces = new(kRecentPlaceCount);
    Vector2? mBroughtTo;

    public ClassicSeat Seat { get; } = seat;
    public bool IsDevil { get; private set; } = isDevil;
    public bool HasLeft { get; set; }
    public DateTimeOffset? Died { get; private set; }
    public DeadReason DeadReason { get; private set; }

    /// <summary>Position of the player's body until the next meeting is over; null if there is none.</summary>
    public Position? Body { get; set; }

    /// <summary>Players who have seen this devil kill, and so know the role.</summary>
    public HashSet<Suspect> KnownAsDevilTo { get; } = [];

    /// <summary>True if the role was revealed to everybody when the player was ejected.</summary>
    public bool IsUnmasked { get; set; }

    public ClassicTimers Timers => Seat.Timers;
    public List<Chore> Chores { get; } = [];
    public bool HasDoneAllTasks => Chores.TrueForAll(chore => chore.IsDone);

    /// <summary>True if a ghost's tasks are done automatically.</summary>
    public bool HasAutomaticTasks { get; set; }

    /// <summary>True once the player has turned automatic tasks on or off themselves.</summary>
    public bool HasChosenAutomatic { get; set; }

    /// <summary>Time since which the player counts as idle. Only used for the automatic tasks of ghosts.</summary>
    public DateTimeOffset IdleSince { get; set; }

    /// <summary>The task that is being done automatically for a ghost; null if there is none.</summary>
    public Chore? AutomaticTask { get; set; }

    /// <summary>Number of times that the player may still ring the bell to call a meeting.</summary>
    public int CallsLeft { get; set; }

    /// <summary>Id of the player voted for, or "SKIP"; empty as long as the player hasn't voted.</summary>
    public string Vote { get; set; } = "";

    /// <summary>Number of players whom this devil has killed, found or captured.</summary>
    public int Kills { get; set; }
    public int ChoresDone { get; set; }

    /// <summary>Number of repairs that the player has finished.</summary>
    public int Mended { get; set; }

    /// <summary>Number of robbers whom the player has freed in Jailbreak.</summary>
    public int Freed { get; set; }

    public string Id => Seat.Id;
    public string Name => Seat.Account.Name;
    public bool IsBot => Seat.IsBot;
    public bool IsPlaying => !HasLeft && Seat.IsAlive;
    public bool IsGhost => !HasLeft && !Seat.IsAlive;

    /// <summary>True while the player is alive, connected, and hasn't minimised the game.</summary>
    public bool IsThere => IsPlaying && (IsBot || Seat is { Visitor: not null, IsAway: false });
    public bool IsInVent => Seat.Position is { VentId.Length: > 0 };
    public Vector2 Place => Seat.Position is { } position ? WalkCheck.PlaceOf(position) : default;

    /// <summary>Position of the player, and those of the last half second, since others see the figure with a delay.</summary>
    public IEnumerable<Vector2> SeenAt => mRecentPlaces.Append(Place);

    /// <summary>True while the player is still near the place to which they were brought at the start, or after a meeting or maze race.</summary>
    public bool WasBroughtHere => mBroughtTo is not null;

    public void NoteBrought() => mBroughtTo = Place;

    /// <summary>Adds the current position to the recent ones. Called with each step of the room while the match is running.</summary>
    public void NotePlace()
    {
        if (mBroughtTo is { } there && Vector2.Distance(there, Place) > kLeftDistance) mBroughtTo = null;
        if (mRecentPlaces.Count == kRecentPlaceCount) mRecentPlaces.Dequeue();
        mRecentPlaces.Enqueue(Place);
    }

    /// <summary>Forgets the recent positions, because the player was moved without walking.</summary>
    public void ForgetPlaces() => mRecentPlaces.Clear();

    /// <summary>Makes this player a devil in place of another one, who becomes a pumble.</summary>
    public void TakeRoleOf(Suspect devil)
    {
        devil.IsDevil = false;
        IsDevil = true;
    }

    public void Die(DeadReason reason, DateTimeOffset now)
    {
        Seat.IsAlive = false;
        DeadReason = reason;
        Died = IdleSince = now;
        if (reason == DeadReason.KILLED) Body = Seat.Position;
    }
}
