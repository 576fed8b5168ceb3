using Protocol.Rooms;

namespace Client;

/// <summary>Counts down the timers of a classic room and its players between the server's messages.</summary>
public sealed class RoomClock : Component
{
    /// <summary>Fraction of a millisecond left over from the last frame. Without it, the timers would run slow.</summary>
    float mRemainder;

    protected override void OnFrame()
    {
        mRemainder += Clock.Delta * 1000;
        int passed = (int)mRemainder;
        mRemainder -= passed;
        var data = GameManager.GetInstance().GameData;
        RunDown(data.Game?.Timers, passed);
        foreach (var player in data.Game?.Players ?? []) RunDown(player.Timers, passed);
    }

    static void RunDown(Dictionary<TimerType, Protocol.Rooms.Classic.Timer>? timers, int passed)
    {
        if (timers is null) return;
        foreach (var timer in timers.Values) timer.UpdateTimerLeft(passed);
    }
}
