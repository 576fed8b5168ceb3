using Client;

namespace VelMora.Core;

/// <summary>Holds the running timers and advances them once a second. Time while the game is minimised counts too.</summary>
public sealed class GameTimerManager : ITimerMediator, IDisposable
{
    const float kSecond = 1;

    static readonly PlayerOwned<GameTimerManager> _Instance = new(() => new GameTimerManager());

    readonly List<GameTimer> TimerList = [];
    CancellationTokenSource? _cts;
    Task? TimerJob;

    /// <summary>App time at which the game was minimised; 0 while it isn't.</summary>
    double timeSinceBG;

    /// <summary>App time of the next tick.</summary>
    double mNextTick;

    GameTimerManager()
    {
        GameActionManager.ApplicationActions.OnApplicationPause += OnApplicationPause;
        StartTimer();
    }

    public static GameTimerManager Instance => _Instance.Value;

    public bool isTimerRunning => TimerJob is { IsCompleted: false };

    /// <summary>Returns the timer with the same id if there is one, or else starts a new one.</summary>
    public GameTimer AddTimer(TimerArgs timerArgs)
    {
        if (!string.IsNullOrEmpty(timerArgs.id) && GetTimerWithId(timerArgs.id) is { } running) return running;
        var timer = new GameTimer(this, timerArgs);
        TimerList.Add(timer);
        return timer;
    }

    public void AddTimer(GameTimer? timer)
    {
        if (timer != null && !TimerList.Contains(timer)) TimerList.Add(timer);
    }

    public GameTimer? GetTimerWithId(string timerId) => TimerList.Find(timer => timer.Id == timerId);

    public void RemoveTimer(string? timerId)
    {
        if (string.IsNullOrEmpty(timerId) || GetTimerWithId(timerId) is not { } timer) return;
        timer.Dispose();
        TimerList.Remove(timer);
    }

    /// <summary>Removes the timer, but keeps its callbacks, so that it can be added again.</summary>
    public void RemoveTimer(GameTimer timer) => TimerList.Remove(timer);

    public void UpdateTimer(TimerTypes type, string? id, long startTime, long endTime) =>
        TimerList.Find(timer => timer.Type == type && (string.IsNullOrEmpty(id) || timer.Id == id))?.UpdateTime(startTime, endTime);

    public void TimerEnded(GameTimer timer)
    {
        Safely.Call(GameActionManager.TimerActions.OnTimerEnded, timer);
        if (!timer.CanDestroy) return;
        timer.Dispose();
        TimerList.Remove(timer);
    }

    public void StopTimer()
    {
        _cts?.Cancel();
        _cts = null;
    }

    public void ReloadTimer()
    {
        StopTimer();
        StartTimer();
    }

    public void ClearTimers()
    {
        TimerList.ForEach(timer => timer.Dispose());
        TimerList.Clear();
    }

    public void Dispose()
    {
        GameActionManager.ApplicationActions.OnApplicationPause -= OnApplicationPause;
        StopTimer();
        ClearTimers();
    }

    void StartTimer()
    {
        _cts = new CancellationTokenSource();
        TimerJob = RunTimer(_cts.Token);
        TimerJob.Forget();
    }

    async Task RunTimer(CancellationToken stop)
    {
        mNextTick = Clock.AppNow;
        while (!stop.IsCancellationRequested)
        {
            // Counts from the previous tick and not from the current frame. Otherwise small delays would add up.
            mNextTick += kSecond;
            await Clock.Delay((float)(mNextTick - Clock.AppNow), stop);
            // Iterates over a copy, since timers that end may be removed from the list.
            foreach (var timer in TimerList.ToArray()) timer.Tick();
        }
    }

    void OnApplicationPause(bool isPaused)
    {
        if (isPaused)
        {
            timeSinceBG = Clock.AppNow;
            return;
        }
        float away = (float)(Clock.AppNow - timeSinceBG);
        if (timeSinceBG > 0 && away > 0)
        {
            TimerList.ForEach(timer => timer.AdjustStartTimeBy(away));
            // The loop must not make up for the seconds that the timers have just skipped.
            mNextTick += away;
        }
        timeSinceBG = 0;
    }
}
