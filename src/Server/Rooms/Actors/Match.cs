using System.Numerics;
using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>The rules of one match in an actor-component room, from the moment its scene loads to its end.</summary>
public abstract class Match(ActorRoom room)
{
    protected ActorRoom Room { get; } = room;
    protected RoomState State => Room.State;
    protected RoomWorld World => Room.World;

    /// <summary>Creates all that the players' scenes expect to find.</summary>
    public abstract void Prepare();

    /// <summary>The scenes load now.</summary>
    public abstract void Begin();

    public abstract void Step();

    /// <summary>A component that a player sends for himself or for a bot of his.</summary>
    public abstract void ReceiveComponent(Occupant sender, Occupant actor, string type, string id, KeyValues data);

    /// <summary>An action that a player asks for, for himself or for a bot of his.</summary>
    public abstract void ReceiveAction(Occupant sender, Occupant actor, string type, KeyValues data);

    /// <summary>The component that says where a figure stands.</summary>
    public virtual string PlaceType => Types.POSITION;

    /// <summary>Where a figure is that has gone there, says the sender, who speaks for himself or for a bot of his.</summary>
    public virtual Vector2 Follow(Occupant sender, Occupant actor, Vector2 from, Vector2 to) => to;

    /// <summary>A player left for good; his actor still stands in the room.</summary>
    public abstract void Left(Occupant occupant);

    /// <summary>Whether somebody who does nothing for long is put out.</summary>
    public virtual bool MustAct(Occupant occupant) => true;

    /// <summary>Whether somebody hears what another one says.</summary>
    public virtual bool Hears(Occupant reader, Occupant speaker) => true;

    public virtual void CutOff(Occupant occupant)
    {
    }

    /// <summary>His program was minimised, or is in front again.</summary>
    public virtual void AttentionChanged(Occupant occupant)
    {
    }

    public virtual void CameBack(Occupant occupant)
    {
    }

    /// <summary>Takes everything of the match out of the room again.</summary>
    public abstract void CleanUp();
}
