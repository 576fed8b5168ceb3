using Protocol;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>
/// The rules of one match in a classic room: a class for each mode, entered in <see cref="GameModes"/>.
/// The room does what all modes share and asks here for the rest.
/// </summary>
public abstract class ClassicMatch
{
    const double kLooks = 0.25;

    protected ClassicMatch(ClassicRoom room)
    {
        Room = room;
        Report = new ClassicReport(room);
    }

    protected ClassicRoom Room { get; }
    protected RoomWorld World => Room.World;

    /// <summary>Tells the players and their accounts that the match began, and what each did in it.</summary>
    protected ClassicReport Report { get; }

    /// <summary>The scenes load; the match tells its own statuses from here on.</summary>
    public abstract void Begin();

    /// <summary>Every 50 ms of the room's time.</summary>
    public virtual void Step()
    {
    }

    /// <summary>
    /// A command of somebody who plays. The match hears it before the room does, so it can also rule over words, gestures and votes;
    /// true when nothing is left to do.
    /// </summary>
    public virtual bool Receive(ClassicSeat sender, string command, KeyValues data) => false;

    /// <summary>Whether a player may stand there now.</summary>
    public virtual bool LetsMove(ClassicSeat sender, Position to) => true;

    /// <summary>Everybody is about to be told where the others are.</summary>
    public virtual void LookRound()
    {
    }

    /// <summary>Whether one player may know where another is. He hears of it as soon as he may.</summary>
    public virtual bool Shows(ClassicSeat reader, ClassicSeat seat) => true;

    /// <summary>Where one player takes another to be.</summary>
    public virtual Position PlaceFor(ClassicSeat reader, ClassicSeat seat) => seat.Position!;

    /// <summary>Everybody knows who hunts whom.</summary>
    public virtual bool AreRolesOpen => false;

    /// <summary>Whether everybody knows that player's own countdowns.</summary>
    public virtual bool ShowsTimers(ClassicSeat seat) => false;

    /// <summary>Whether somebody hears what the living or the ghosts say.</summary>
    public virtual bool Hears(ClassicSeat reader, bool isGhost) => true;

    /// <summary>A person has said something, as the others read it.</summary>
    public virtual void Said(ClassicSeat speaker, string message)
    {
    }

    /// <summary>Somebody came to watch; he has the whole state.</summary>
    public virtual void Joined(ClassicSeat spectator)
    {
    }

    /// <summary>A player's connection broke, or his program sleeps; his seat is kept for a while.</summary>
    public virtual void CutOff(ClassicSeat seat)
    {
    }

    /// <summary>A player who was cut off is back and has the whole state.</summary>
    public virtual void CameBack(ClassicSeat seat) => Report.GoOn(seat);

    /// <summary>Gone for good. Who has played to his end by then is reported here; all others have given up.</summary>
    public virtual void Left(ClassicSeat seat)
    {
    }

    /// <summary>Whether somebody who does nothing for long is put out.</summary>
    public virtual bool MustAct(ClassicSeat seat) => true;

    /// <summary>Adds what this reader may know of the running match.</summary>
    public virtual void Describe(ClassicSeat reader, KeyValues game)
    {
    }

    /// <summary>Adds what this reader may know of a player in it.</summary>
    public virtual void Describe(ClassicSeat reader, ClassicSeat seat, KeyValues player)
    {
    }

    /// <summary>Adds what everybody goes on seeing of somebody who has left.</summary>
    public virtual void DescribeLeft(ClassicSeat seat, KeyValues player)
    {
    }

    internal void Leave(ClassicSeat seat)
    {
        Left(seat);
        Report.GiveUp(seat);
    }

    /// <summary>The last screen has been shown: the room goes back to its lobby.</summary>
    protected void Finish() => Room.MatchOver();

    /// <summary>Gives everybody time for his pay, but waits no longer than until the last person wants another match.</summary>
    protected void FinishAfter(double seconds)
    {
        DateTimeOffset end = World.Now + TimeSpan.FromSeconds(seconds);
        Look();

        void Look()
        {
            if (Room.Match != this) return;
            bool allWantAnother = Room.Players.Any(s => s.WantsReplay) && Room.Players.All(s => s.IsBot || s.Visitor is null || s.WantsReplay);
            if (allWantAnother || World.Now >= end) Finish();
            else Room.Later.MoveOnAfter(Math.Min(kLooks, (end - World.Now).TotalSeconds), Look);
        }
    }
}
