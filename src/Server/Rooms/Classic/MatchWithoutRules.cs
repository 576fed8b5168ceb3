using Protocol.Rooms;

namespace Server.Rooms.Classic;

/// <summary>The start of a mode that this server cannot referee: the players hear that it begins, find no round and go; then the room closes.</summary>
sealed class MatchWithoutRules(ClassicRoom room) : ClassicMatch(room)
{
    const double kClosesAfter = 10;

    public override void Begin()
    {
        Room.SetStatus(Room.NextStatus ?? GameStatus.MATCH_INIT);
        Room.Later.After(kClosesAfter, () =>
        {
            foreach (ClassicSeat seat in Room.Seats.ToList()) Room.Evict(seat, LeaveGameReason.GAME_NO_LONGER_EXISTS);
        });
    }
}
