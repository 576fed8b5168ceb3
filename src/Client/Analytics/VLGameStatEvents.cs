namespace Client;

/// <summary>Events that report the statistics of a match. None of the game's modes raises them.</summary>
public static class VLGameStatEvents
{
    static readonly PlayerOwned<VLGameStats?> _GameStats = new(() => null);

    public static Action? OnTutorialFinish { get; set; }
    public static Action? OnGameCancel { get; set; }
    public static Action<VLGameStats>? OnStatsUpdate { get; set; }
    public static Action<string>? OnSingleStatUpdate { get; set; }
    public static Action<string, bool>? OnResetKey { get; set; }
    public static Action? OnInGameCurrSpent { get; set; }
    public static Action? OnInGameCurrPurchased { get; set; }

    /// <summary>Called with the id of the match, its mode, whether it was won, the rank and the score.</summary>
    public static Action<string, int, bool, int, int>? OnGameEnded { get; set; }

    public static VLGameStats GameStats => _GameStats.Value ??= new();

    public static void ClearGameStats() => _GameStats.Value = null;

    /// <summary>Reports the statistics of the match and discards them. Does nothing without listeners.</summary>
    public static void RaiseStatsUpdateEvent()
    {
        if (_GameStats.Value is not { } stats || OnStatsUpdate is null) return;
        Safely.Call(OnStatsUpdate, stats);
        ClearGameStats();
    }

    public static void RaiseResetKeyEvent(string key, bool value) => Safely.Call(OnResetKey, key, value);

    /// <summary>Reports one of the statistics and resets it. Does nothing without listeners.</summary>
    public static void RaiseSingleStatUpdateFor(string key)
    {
        if (_GameStats.Value is not { } stats || OnSingleStatUpdate is null) return;
        Safely.Call(OnSingleStatUpdate, key);
        stats.ClearDataForKey(key);
    }
}
