using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Acs;

namespace Server.Rooms;

/// <summary>Takes the positions that players report for themselves and their bots, and sends them to everybody at the room's rate.</summary>
sealed class ActorMoves(ActorRoom room)
{
    readonly PositionBoard mBoard = new(room.State);
    DateTimeOffset mNext = room.World.Now;

    public void Step()
    {
        if (room.World.Now < mNext) return;
        mNext = room.World.Now + TimeSpan.FromSeconds(1.0 / room.Settings.refreshRate);
        // In a lobby, nothing is sent while nobody moves: minimised clients store all messages, and may stay there for hours.
        if (room.IsPlaying || !mBoard.IsStill) room.SendToAll(AcsContract.SILENT_DIFF, mBoard.TakeMessage());
    }

    public void Take(Occupant sender, KeyValues data)
    {
        if (sender.IsSpectator || data.GetBytes(StateHelper.MovementsKey) is not { } bytes) return;
        var reader = new InlineReader(bytes);
        bool isWhole = Move(sender, occupant: sender, ref reader);
        // A position that is sent during the match shows that the player's scene is open.
        if (isWhole && room.IsPlaying) sender.IsReady = true;
    }

    public void TakeBots(Occupant sender, KeyValues data)
    {
        if (data.GetBytes(StateHelper.MovementsKey) is not { } bytes) return;
        var reader = new InlineReader(bytes);
        // The message contains a part for each actor up to the one with the highest number. A negative byte stands for an actor that hasn't moved.
        int highest = reader.SByte();
        for (int a = 0; a <= highest && !reader.IsOver; a++)
        {
            bool hasMoved = reader.Peek() >= 0;
            if (!hasMoved)
            {
                reader.SByte();
                continue;
            }
            // Nothing but an actor's own components tells where its part ends. So if the actor is gone, the rest can't be read.
            if (room.State.Indexed[a] is not { } actor || room.Find(actor.Id) is not { } bot || !room.Owns(sender, bot)) return;
            if (!Move(sender, bot, ref reader)) return;
        }
    }

    /// <summary>Takes a movement component that the player has sent in full.</summary>
    public void Take(Occupant sender, Occupant occupant, Comp moving, KeyValues data)
    {
        // A figure has other components about movement, too, for example for its aim. Only the position is limited.
        bool isPosition = moving == PositionOf(occupant);
        IPlaced? before = isPosition ? moving.Data as IPlaced : null;
        moving.Data = StateHelper.CompFromSFS(data, occupant.Id).Data;
        if (before is not null && moving.Data is IPlaced place) LimitToReach(sender, occupant, before.Place, place);
        if (room.IsPlaying && occupant == sender) sender.IsReady = true;
        mBoard.Moved(occupant.Actor);
    }

    /// <summary>Puts a figure somewhere else at once.</summary>
    public void PutAt(Occupant occupant, Vector2 there)
    {
        if (PlaceOf(occupant) is not { } place) return;
        place.Place = (Thousandths.From(there.X), Thousandths.From(there.Y));
        mBoard.Moved(occupant.Actor);
    }

    /// <summary>Replaces a figure's position, pose and direction, without checking whether the figure can have got there.</summary>
    public void MoveTo(Occupant occupant, Position place)
    {
        if (occupant.Actor.FindOneComp(Types.POSITION, occupant.Id) is not { } comp) return;
        comp.Data = place;
        mBoard.Moved(occupant.Actor);
    }

    /// <summary>
    /// Applies what a player reports about their own figure or a bot's, except a position that the figure can't have reached. Returns false if the
    /// report can't be read to its end.
    /// </summary>
    bool Move(Occupant sender, Occupant occupant, ref InlineReader reader)
    {
        IPlaced? place = PlaceOf(occupant);
        var before = place?.Place ?? default;
        // This may change `place` itself.
        bool isWhole = mBoard.Take(occupant.Actor, ref reader);
        if (place is not null) LimitToReach(sender, occupant, before, place);
        return isWhole;
    }

    IPlaced? PlaceOf(Occupant occupant) => PositionOf(occupant)?.Data as IPlaced;

    /// <summary>
    /// The component with the figure's position. Players who have fought in this room have two such components, so the match decides which one counts.
    /// </summary>
    Comp? PositionOf(Occupant occupant) => occupant.Actor.FindOneComp(room.Match?.PlaceType ?? Types.POSITION, occupant.Id);

    void LimitToReach(Occupant sender, Occupant occupant, (int X, int Y) before, IPlaced place)
    {
        var now = place.Place;
        if (before == now || room.Match is null) return;
        var from = new Vector2(Thousandths.ToUnits(before.X), Thousandths.ToUnits(before.Y));
        var to = new Vector2(Thousandths.ToUnits(now.X), Thousandths.ToUnits(now.Y));
        Vector2 reached = room.Match.Follow(sender, occupant, from, to);
        if (reached != to) place.Place = (Thousandths.From(reached.X), Thousandths.From(reached.Y));
    }
}
