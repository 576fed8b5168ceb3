using Protocol;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>
/// Base class for the rules of a match in a classic room. <see cref="GameModes"/> lists the class of each mode. The room does what all modes share, and
/// asks the match for the rest.
/// </summary>
public abstract class ClassicMatch
{
    /// <summary>Seconds between two checks whether everybody wants another match.</summary>
    const double kReplayCheckInterval = 0.25;

    protected ClassicMatch(ClassicRoom room)
    {
        Room = room;
        Report = new ClassicReport(room);
    }

    public ClassicRoom Room { get; }
    protected RoomWorld World => Room.World;

    protected ClassicReport Report { get; }

    /// <summary>Begins the match while clients load its scene. From here on, the match sets the status of the room.</summary>
    public abstract void Begin();

    /// <summary>Called every 50 ms of game time.</summary>
    public virtual void Step()
    {
    }

    /// <summary>
    /// Handles a player's command before the room does, so that the match can also restrict chat, emotes and votes. Returns true if nothing is left
    /// to do for the room.
    /// </summary>
    public virtual bool Receive(ClassicSeat sender, string command, KeyValues data) => false;

    /// <summary>
    /// Handles a position that a player's client reports. Returns true if the room is to put the player there, and false to refuse it. A player who can't have
    /// got that far yet is moved part of the way before the refusal.
    /// </summary>
    /// <remarks>Called once for each report, since each call uses up time in which the player can have walked.</remarks>
    public virtual bool ReceiveMove(ClassicSeat sender, Position to) => true;

    /// <summary>Called before the room sends positions to the players, so that the match can find out who sees whom.</summary>
    public virtual void LookRound()
    {
    }

    /// <summary>Whether the reader may know where another player is. A position that was hidden is sent as soon as this becomes true.</summary>
    public virtual bool Shows(ClassicSeat reader, ClassicSeat seat) => true;

    /// <summary>Position at which the reader sees another player.</summary>
    public virtual Position PlaceFor(ClassicSeat reader, ClassicSeat seat) => seat.Position!;

    /// <summary>True if all players know each other's roles.</summary>
    public virtual bool AreRolesOpen => false;

    /// <summary>Whether everybody may see this player's own countdowns.</summary>
    public virtual bool ShowsTimers(ClassicSeat seat) => false;

    /// <summary>Whether the reader gets messages from ghosts or, if `isGhost` is false, from living players.</summary>
    public virtual bool Hears(ClassicSeat reader, bool isGhost) => true;

    /// <summary>Called after a player has written in the chat, with the message as the others read it. Not called for bots.</summary>
    public virtual void Said(ClassicSeat speaker, string message)
    {
    }

    /// <summary>Called after a spectator has joined and received the whole state.</summary>
    public virtual void Joined(ClassicSeat spectator)
    {
    }

    /// <summary>Called when a player has lost the connection or minimised the game. The seat is kept for a while.</summary>
    public virtual void CutOff(ClassicSeat seat)
    {
    }

    /// <summary>Called after a player has rejoined and received the whole state.</summary>
    public virtual void CameBack(ClassicSeat seat) => Report.GoOn(seat);

    /// <summary>
    /// Called when a player has left for good. If their result isn't reported by the end of this call, the match counts as given up and lost for them.
    /// </summary>
    public virtual void Left(ClassicSeat seat)
    {
    }

    /// <summary>Whether a player who does nothing for long is evicted.</summary>
    public virtual bool MustAct(ClassicSeat seat) => true;

    /// <summary>Adds what this reader may know of the running match.</summary>
    public virtual void Describe(ClassicSeat reader, KeyValues game)
    {
    }

    /// <summary>Adds what this reader may know of a player in the match.</summary>
    public virtual void Describe(ClassicSeat reader, ClassicSeat seat, KeyValues player)
    {
    }

    /// <summary>Adds what everybody may still see of a player who has left.</summary>
    public virtual void DescribeLeft(ClassicSeat seat, KeyValues player)
    {
    }

    internal void Leave(ClassicSeat seat)
    {
        Left(seat);
        Report.GiveUp(seat);
    }

    /// <summary>Ends the match and returns to the lobby. Called after the last screen of the match.</summary>
    protected void Finish() => Room.MatchOver();

    /// <summary>Ends the match after some seconds, or as soon as all connected players want another one.</summary>
    protected void FinishAfter(double seconds)
    {
        DateTimeOffset end = World.Now + TimeSpan.FromSeconds(seconds);
        CheckReplay();

        void CheckReplay()
        {
            if (Room.Match != this) return;
            // Nobody waits for bots, or for players who have lost the connection.
            bool allWantAnother = Room.Players.Any(s => s.WantsReplay) && Room.Players.All(s => s.IsBot || s.Visitor is null || s.WantsReplay);
            if (allWantAnother || World.Now >= end) Finish();
            else Room.Later.MoveOnAfter(Math.Min(kReplayCheckInterval, (end - World.Now).TotalSeconds), CheckReplay);
        }
    }
}
