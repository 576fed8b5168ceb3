using Protocol.Rooms;

namespace Client;

/// <summary>Lets the countdowns of a classic room, and mine, run on between its messages.</summary>
public sealed class RoomClock : Component
{
    protected override void OnFrame()
    {
        int passed = (int)MathF.Round(Clock.Delta * 1000);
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
