using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>
/// Collects the positions of players in a classic room and sends them at the room's rate, to each player only those that they may know.
/// </summary>
sealed class ClassicMoves(ClassicRoom room)
{
    DateTimeOffset mNextUpdateAt = room.World.Now;

    bool CanMove => room.Status is GameStatus.LOBBY or GameStatus.STARTING_MATCH or GameStatus.IN_PROGRESS or GameStatus.REPLAY_LOBBY
        or GameStatus.IN_PROGRESS_CUTSCENE or GameStatus.IN_ISLAND or GameStatus.IN_ISLAND_INT;

    public void Take(ClassicSeat sender, KeyValues data)
    {
        if (!CanMove || sender.IsSpectator) return;
        Position to = new Position().WithSFS(data);
        bool isAccepted = room.Match is null || room.Match.ReceiveMove(sender, to);
        if (isAccepted)
        {
            sender.MoveTo(to);
            return;
        }
        // Sends the position that the player really has: the old one, or one on the way to where they wanted. Without an answer, the client couldn't tell a
        // refusal from a bad connection.
        room.Tell(sender, RoomHandleCommands.GAME_POSITIONS_UPDATED, about: null, PlacesOf([sender], seat => seat.Position!));
    }

    public void Step()
    {
        if (room.World.Now < mNextUpdateAt) return;
        mNextUpdateAt += TimeSpan.FromSeconds(1.0 / room.RefreshRate);
        // Updates that were missed during a delay aren't made up for.
        if (mNextUpdateAt < room.World.Now) mNextUpdateAt = room.World.Now;
        NoteMoved();
        // A player can appear to others, or disappear from their view, without moving. The match adds those others to the player's Unaware set here.
        room.Match?.LookRound();
        List<ClassicSeat> unsent = [.. room.Seats.Where(s => s.Unaware.Count > 0)];
        if (unsent.Count == 0) return;
        ClassicMatch? match = room.Match;
        // One message serves everybody if the positions are no secret.
        if (match is null || unsent.TrueForAll(seat => IsKnownToAll(seat, match))) SendToAll(unsent);
        else SendToEach(unsent, match);
    }

    /// <summary>Notes for each player who has moved that nobody has received the new position yet.</summary>
    void NoteMoved()
    {
        List<ClassicSeat> moved = [.. room.Seats.Where(s => s.HasMoved)];
        foreach (ClassicSeat seat in moved)
        {
            seat.HasMoved = false;
            seat.Unaware.UnionWith(room.Seats);
        }
    }

    void SendToAll(List<ClassicSeat> unsent)
    {
        room.Tell(RoomHandleCommands.GAME_POSITIONS_UPDATED, about: null, PlacesOf(unsent, s => s.Position!));
        unsent.ForEach(s => s.Unaware.Clear());
    }

    /// <summary>Sends each player the new positions that they may know.</summary>
    void SendToEach(List<ClassicSeat> unsent, ClassicMatch match)
    {
        foreach (ClassicSeat reader in room.Seats)
        {
            List<ClassicSeat> seen = unsent.FindAll(s => match.Shows(reader, s) && s.Unaware.Contains(reader));
            // Disconnected players needn't be told later, since they get the whole state when they return.
            foreach (ClassicSeat seat in seen) seat.Unaware.Remove(reader);
            if (seen.Count == 0 || reader.Visitor is null) continue;
            room.Tell(reader, RoomHandleCommands.GAME_POSITIONS_UPDATED, about: null, PlacesOf(seen, s => match.PlaceFor(reader, s)));
        }
    }

    /// <summary>Whether everybody may see the player, and at the true position.</summary>
    bool IsKnownToAll(ClassicSeat seat, ClassicMatch match) =>
        room.Seats.All(reader => match.Shows(reader, seat) && match.PlaceFor(reader, seat) == seat.Position);

    static KeyValues PlacesOf(List<ClassicSeat> seats, Func<ClassicSeat, Position> place) =>
        new KeyValues(capacity: 1).PutObjects(Game.PLAYERS, seats.Select(s => s.BeginRecord().PutObject(Player.POSITION, place(s).ToSFS())));
}
