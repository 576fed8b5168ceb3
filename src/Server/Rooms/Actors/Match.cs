using System.Numerics;
using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>Base class for the rules of a match in an actor room.</summary>
public abstract class Match(ActorRoom room)
{
    public ActorRoom Room { get; } = room;
    public RoomState State => Room.State;
    protected RoomWorld World => Room.World;

    /// <summary>Creates what the clients' scenes expect to find.</summary>
    public abstract void Prepare();

    /// <summary>Called when the clients begin to load the scene.</summary>
    public abstract void Begin();

    public abstract void Step();

    /// <summary>Handles a component that a player sends for themselves or for a bot that they play.</summary>
    public abstract void ReceiveComponent(Occupant sender, Occupant actor, string type, string id, KeyValues data);

    /// <summary>Handles an action that a player requests for themselves or for a bot that they play.</summary>
    public abstract void ReceiveAction(Occupant sender, Occupant actor, string type, KeyValues data);

    /// <summary>Type of the component that contains a figure's position.</summary>
    public virtual string PlaceType => Types.POSITION;

    /// <summary>
    /// Decides where a figure is after the sender has reported that it has moved. The figure is the sender's own or that of a bot that they play.
    /// </summary>
    public virtual Vector2 Follow(Occupant sender, Occupant actor, Vector2 from, Vector2 to) => to;

    /// <summary>Called when a player has left for good. Their actor is still in the room.</summary>
    public abstract void Left(Occupant occupant);

    /// <summary>Whether a player who does nothing for long is evicted.</summary>
    public virtual bool MustAct(Occupant occupant) => true;

    /// <summary>Whether the reader gets the speaker's messages.</summary>
    public virtual bool Hears(Occupant reader, Occupant speaker) => true;

    /// <summary>Called when a player is disconnected. The seat is kept for a while.</summary>
    public virtual void CutOff(Occupant occupant)
    {
    }

    /// <summary>Called when a player has minimised the game, or has returned to it.</summary>
    public virtual void AttentionChanged(Occupant occupant)
    {
    }

    /// <summary>Called after a player has rejoined and received the whole state.</summary>
    public virtual void CameBack(Occupant occupant)
    {
    }

    /// <summary>Removes the match's actors and components from the room.</summary>
    public abstract void CleanUp();
}
