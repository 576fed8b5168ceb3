using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>Sends the countdowns of a classic room and its players every second. Clients let them run on in between.</summary>
sealed class ClassicClock(ClassicRoom room)
{
    /// <summary>
    /// Sent as the countdown that has just begun if none has, since each update names one. Clients do nothing when a countdown of this type begins.
    /// </summary>
    const TimerType kNoneHasBegun = TimerType.STATUS_CHANGE_IN;

    static readonly TimeSpan sSecond = TimeSpan.FromSeconds(1);

    DateTimeOffset mNext;

    DateTimeOffset Now => room.World.Now;

    /// <summary>Restarts the interval, so that a countdown that begins now is sent at whole seconds.</summary>
    public void CountFromNow() => mNext = Now + sSecond;

    public void Step()
    {
        if (Now < mNext) return;
        mNext += sSecond;
        // After a delay, the missed seconds are skipped.
        if (mNext < Now) CountFromNow();
        if (!room.Timers.IsEmpty)
        {
            foreach (TimerType ended in room.Timers.TakeEnded(Now))
                room.SendToAll(RoomHandleCommands.GAME_TIMER_DONE, new KeyValues(capacity: 1).PutByte(ResponseKeys.TIMER_TYPE, (byte)ended));
            Tell(kNoneHasBegun);
        }
        foreach (ClassicSeat seat in room.Seats)
        {
            if (seat.Timers.IsEmpty) continue;
            foreach (TimerType ended in seat.Timers.TakeEnded(Now)) TellEnd(seat, ended);
            Tell(seat);
        }
    }

    /// <summary>Sends everybody all of the room's own countdowns.</summary>
    /// <param name="begun">The countdown that has just begun, or <see cref="kNoneHasBegun"/>.</param>
    public void Tell(TimerType begun)
    {
        KeyValues about = new KeyValues(capacity: 1).PutByte(ResponseKeys.TIMER_TYPE, (byte)begun);
        KeyValues timers = new KeyValues(capacity: 1).PutObjects(Game.TIMERS, room.Timers.Describe(Now));
        room.Tell(RoomHandleCommands.GAME_TIMER_UPDATE, about, timers);
    }

    /// <summary>Sends a player's own countdowns: to everybody if the match shows them, otherwise only to the player.</summary>
    public void Tell(ClassicSeat seat)
    {
        KeyValues timers = ClassicRoom.PlayerChanges(seat.BeginRecord().PutObjects(Player.TIMERS, seat.Timers.Describe(Now)));
        if (AreShownToAll(seat)) room.Tell(RoomHandleCommands.PLAYER_TIMER_UPDATE, ClassicRoom.AboutPlayer(seat), timers);
        else room.Tell(seat, RoomHandleCommands.PLAYER_TIMER_UPDATE, ClassicRoom.AboutPlayer(seat), timers);
    }

    void TellEnd(ClassicSeat seat, TimerType ended)
    {
        KeyValues about = new KeyValues(capacity: 2).PutUtf(ResponseKeys.PLAYER_ID, seat.Id).PutByte(ResponseKeys.TIMER_TYPE, (byte)ended);
        if (AreShownToAll(seat)) room.SendToAll(RoomHandleCommands.PLAYER_TIMER_DONE, about);
        else seat.Visitor?.Send(RoomHandleCommands.PLAYER_TIMER_DONE, about);
    }

    bool AreShownToAll(ClassicSeat seat) => room.Match?.ShowsTimers(seat) == true;
}
