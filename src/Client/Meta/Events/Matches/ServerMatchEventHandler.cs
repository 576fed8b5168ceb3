namespace Client;

/// <summary>Reports the matches that the realtime server announces, and gathers what the screens after them show.</summary>
public abstract class ServerMatchEventHandler(IGameMatchHandler gameMatchHandler, GameManager gameManager, Action<GameEndResponse> gameEndCallback)
{
    /// <summary>Trophies that count for the league.</summary>
    const string kLeagueTrophies = "trpLC";

    GameEndDisplayStats gameEndDisplayStats;

    protected GameManager gameManager { get; } = gameManager;

    /// <summary>Only who plays is reported.</summary>
    protected bool IsPlaying => gameManager.GameData.GetCurrentGamePlayer() is { IsSpectator: false };

    public GameEndDisplayStats GetGameEndDisplayStats() => gameEndDisplayStats;
    public void SetEndStats(GameEndResponse response) => gameEndDisplayStats = new GameEndDisplayStats(response, response.roundStats);
    public void ResetEndStats() => gameEndDisplayStats = default;

    public void HandleMatchStart(Dictionary<string, object?> stats, int mode, string eventId, string matchId)
    {
        ResetEndStats();
        gameManager.RestGameEndResponse();
        gameMatchHandler.SetGameMode(mode);
        gameMatchHandler.SetEventDetails(eventId);
        gameMatchHandler.SetMatchDetails(false, matchId, stats);
        SendGameStart().Forget();
    }

    public void HandleMatchEnd(Dictionary<string, object?> stats, bool didQuit, bool isAlive) => SendGameEnd(stats, didQuit, isAlive).Forget();

    async Task SendGameStart()
    {
        await gameMatchHandler.SendGameStart();
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId);
        // a new day or a new stage may have brought other missions
        await gameManager.BattlePassManager.FetchCurrentBattlePass(false);
    }

    async Task SendGameEnd(Dictionary<string, object?> stats, bool didQuit, bool isAlive)
    {
        gameMatchHandler.EndedLater = response => Finish(response, stats).Forget();
        await Finish(await gameMatchHandler.SendGameEndResults(stats, didQuit, isAlive), stats);
    }

    async Task Finish(GameEndResponse response, Dictionary<string, object?> stats)
    {
        response.roundStats = stats;
        if (response.IsSuccess)
        {
            SetEndStats(response);
            if (VLSDKManager.CurrentPlayerGame is { } record) gameManager.GameData.ProfileStats = new ProfileStats(record);
            CountLeagueTrophies();
            gameMatchHandler.Reset();
            if (gameManager.CrateManager is { } crates) await crates.FetchCrateSlots();
            UnseenRewards.Note(response);
        }
        gameEndCallback(response);
    }

    void CountLeagueTrophies()
    {
        int trophies = gameEndDisplayStats.GetTotalEarnedPointsFor(kLeagueTrophies);
        if (trophies > 0) MissionManager.Instance.SetClientStat(kLeagueTrophies, trophies);
        if (trophies >= 0) return;
        gameManager.ProfileManager.LastMatchTrophyCount = trophies;
        QZ_GameEventHandler.Instance().OnPlayerTrophyUpdated?.Invoke();
    }
}
