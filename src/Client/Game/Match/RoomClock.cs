using Protocol.Rooms;

namespace Client;

/// <summary>Lets the countdowns of a classic room, and mine, run on between its messages.</summary>
public sealed class RoomClock : Component
{
    /// <summary>What is left of a thousandth; at many frames a second that adds up.</summary>
    float mRest;

    protected override void OnFrame()
    {
        mRest += Clock.Delta * 1000;
        int passed = (int)mRest;
        mRest -= passed;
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
