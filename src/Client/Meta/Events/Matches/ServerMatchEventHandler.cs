using Protocol;

namespace Client;

/// <summary>
/// Base class that reports the start and end of matches to the backend when the realtime server announces them, and keeps their results for the
/// screens that follow.
/// </summary>
/// <param name="getMatchHandler">Returns the match handler of the player who is signed in.</param>
public abstract class ServerMatchEventHandler(
    Func<IGameMatchHandler> getMatchHandler, GameManager gameManager, Action<GameEndResponse> gameEndCallback)
{
    /// <summary>Id of the trophies that count for the league.</summary>
    const string kLeagueTrophies = PlayerStatistics.TROPHIES;

    /// <summary>Seconds before the backend is asked again for the result of a match. Each further delay is longer by the same time.</summary>
    const float kRetryDelay = 5;
    const int kMaxRetries = 6;

    readonly PlayerOwned<GameEndDisplayStats> gameEndDisplayStats = new();

    protected GameManager gameManager { get; } = gameManager;
    IGameMatchHandler gameMatchHandler => getMatchHandler();

    /// <summary>True if the player takes part in the match. Matches that they only watch aren't reported.</summary>
    protected bool IsPlaying => gameManager.GameData.GetCurrentGamePlayer() is { IsSpectator: false };

    public GameEndDisplayStats GetGameEndDisplayStats() => gameEndDisplayStats.Value;
    public void SetEndStats(GameEndResponse response) => gameEndDisplayStats.Value = new GameEndDisplayStats(response, response.roundStats);
    public void ResetEndStats() => gameEndDisplayStats.Value = default;

    public void HandleMatchStart(Dictionary<string, object?> stats, int mode, string eventId, string matchId)
    {
        ResetEndStats();
        gameManager.RestGameEndResponse();
        UnseenRewards.MarkRewardsShown();
        gameMatchHandler.SetGameMode(mode);
        gameMatchHandler.SetEventDetails(eventId);
        gameMatchHandler.SetMatchDetails(isTutorial: false, matchId, stats);
        SendGameStart().Forget();
    }

    /// <param name="isAlive">False if the player had already been eliminated. Only noted in the result, where nothing reads it.</param>
    public void HandleMatchEnd(Dictionary<string, object?> stats, bool didQuit, bool isAlive) => SendGameEnd(stats, didQuit, isAlive).Forget();

    /// <summary>Called on the home screen. Asks the backend for the result if the room couldn't report the end of the player's last match.</summary>
    public void RequestMissedResult()
    {
        // The match then counts as abandoned in missions and analytics.
        if (!gameMatchHandler.IsEndRequested && gameMatchHandler.GetCurrentMatchId().Length > 0) HandleMatchEnd([], didQuit: true, isAlive: true);
    }

    async Task SendGameStart()
    {
        await gameMatchHandler.SendGameStart();
        // The server has taken the event's entry fee, so the player's data is fetched again.
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId);
        // A new day or a new stage of the season pass may have brought new missions.
        await gameManager.BattlePassManager.FetchCurrentBattlePass(fetchCached: false);
    }

    async Task SendGameEnd(Dictionary<string, object?> stats, bool didQuit, bool isAlive)
    {
        var match = gameMatchHandler;
        var answer = match.SendGameEndResults(stats, didQuit, isAlive);
        // Read after the call, which sets the id if it was missing.
        string matchId = match.GetCurrentMatchId();
        match.ResentEndConfirmed = response => ApplyResult(match, response, stats, matchId).Forget();
        var result = await answer;
        await ApplyResult(match, result, stats, matchId);
        for (int retry = 1; retry <= kMaxRetries && result.statusCode == Api.ErrorCode.UnknownError; retry++)
        {
            await WaitForServer(retry * kRetryDelay);
            if (!IsResultMissing()) return;
            // Players who are waiting for their next match aren't shown the result of the last one.
            if (gameManager.gameState == SubState.Lobby) continue;
            result = await gameMatchHandler.SendGameEndResults(stats, didQuit, isAlive);
            if (result.IsSuccess) await ApplyResult(match, result, stats, matchId);
        }

        // False if the result has already come in another way, if the next match has begun, or if the player has rejoined this one.
        bool IsResultMissing() => matchId.Length > 0 && gameMatchHandler.GetCurrentMatchId() == matchId && gameMatchHandler.IsEndRequested;
    }

    /// <summary>Waits for some seconds, and repeats that until the server can be reached.</summary>
    static async Task WaitForServer(float delay)
    {
        do
        {
            await Clock.Delay(delay);
        }
        while (!ServerContact.IsThere);
    }

    /// <summary>Applies the result of a match. If the next match has already begun, the result is shown later, on the home screen.</summary>
    async Task ApplyResult(IGameMatchHandler match, GameEndResponse response, Dictionary<string, object?> stats, string matchId)
    {
        // Another player has signed in.
        if (match != gameMatchHandler) return;
        // The match hasn't ended: the player has rejoined it.
        if (!response.IsSuccess && !match.IsEndRequested) return;
        response.roundStats = stats;
        if (response.IsSuccess)
        {
            if (!HasNextMatchBegun()) SetEndStats(response);
            if (VLSDKManager.CurrentPlayerGame is { } record) gameManager.GameData.ProfileStats = new ProfileStats(record);
            CountLeagueTrophies(new GameEndDisplayStats(response));
            if (!HasNextMatchBegun()) gameMatchHandler.Reset();
            if (gameManager.CrateManager is { } crates) await crates.FetchCrateSlots();
            UnseenRewards.Remember(response);
        }
        if (!HasNextMatchBegun()) gameEndCallback(response);

        // Asked anew each time, since the next match may begin in the meantime.
        bool HasNextMatchBegun() => gameMatchHandler.GetCurrentMatchId() is { Length: > 0 } current && current != matchId;
    }

    void CountLeagueTrophies(GameEndDisplayStats earned)
    {
        int trophies = earned.GetTotalEarnedPointsFor(kLeagueTrophies);
        if (trophies > 0) MissionManager.Instance.SetClientStat(kLeagueTrophies, trophies);
        // UnseenRewards stores gains, and the code below losses. The home screen then counts from the old number of trophies to the new one.
        if (trophies >= 0) return;
        gameManager.ProfileManager.LastMatchTrophyCount = trophies;
        QZ_GameEventHandler.Instance().OnPlayerTrophyUpdated?.Invoke();
    }
}
