using Protocol;

namespace Client;

/// <summary>Reports the matches that the realtime server announces, and gathers what the screens after them show.</summary>
/// <param name="getMatchHandler">That of whoever is signed in.</param>
public abstract class ServerMatchEventHandler(
    Func<IGameMatchHandler> getMatchHandler, GameManager gameManager, Action<GameEndResponse> gameEndCallback)
{
    /// <summary>Trophies that count for the league.</summary>
    const string kLeagueTrophies = PlayerStatistics.TROPHIES;

    /// <summary>Seconds before the accounts are asked again about a match of which they could not tell; each pause is longer by as much.</summary>
    const float kPause = 5;
    const int kMostQuestions = 6;

    readonly PlayerOwned<GameEndDisplayStats> gameEndDisplayStats = new();

    protected GameManager gameManager { get; } = gameManager;
    IGameMatchHandler gameMatchHandler => getMatchHandler();

    /// <summary>Only who plays is reported.</summary>
    protected bool IsPlaying => gameManager.GameData.GetCurrentGamePlayer() is { IsSpectator: false };

    public GameEndDisplayStats GetGameEndDisplayStats() => gameEndDisplayStats.Value;
    public void SetEndStats(GameEndResponse response) => gameEndDisplayStats.Value = new GameEndDisplayStats(response, response.roundStats);
    public void ResetEndStats() => gameEndDisplayStats.Value = default;

    public void HandleMatchStart(Dictionary<string, object?> stats, int mode, string eventId, string matchId)
    {
        ResetEndStats();
        gameManager.RestGameEndResponse();
        UnseenRewards.ForgetPay();
        gameMatchHandler.SetGameMode(mode);
        gameMatchHandler.SetEventDetails(eventId);
        gameMatchHandler.SetMatchDetails(false, matchId, stats);
        SendGameStart().Forget();
    }

    public void HandleMatchEnd(Dictionary<string, object?> stats, bool didQuit, bool isAlive) => SendGameEnd(stats, didQuit, isAlive).Forget();

    /// <summary>Every way out of a match leads home. If its room could not tell him any more how it ended, the accounts know.</summary>
    public void AskAtHome()
    {
        if (!gameMatchHandler.IsEndAsked && gameMatchHandler.GetCurrentMatchId().Length > 0) HandleMatchEnd([], didQuit: true, isAlive: true);
    }

    async Task SendGameStart()
    {
        await gameMatchHandler.SendGameStart();
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, VLSDKManager.PlayerId);
        // a new day or a new stage may have brought other missions
        await gameManager.BattlePassManager.FetchCurrentBattlePass(false);
    }

    async Task SendGameEnd(Dictionary<string, object?> stats, bool didQuit, bool isAlive)
    {
        var match = gameMatchHandler;
        var answer = match.SendGameEndResults(stats, didQuit, isAlive);
        string matchId = match.GetCurrentMatchId();
        match.EndedLater = response => Finish(match, response, stats, matchId).Forget();
        var told = await answer;
        await Finish(match, told, stats, matchId);
        for (int i = 1; i <= kMostQuestions && told.statusCode == Api.ErrorCode.UnknownError; i++)
        {
            do await Clock.Delay(i * kPause);
            while (!ServerContact.IsThere);
            // the next match has begun, or he is back in this one
            if (matchId.Length == 0 || gameMatchHandler.GetCurrentMatchId() != matchId || !gameMatchHandler.IsEndAsked) return;
            // whoever waits for his next match is not told of the last one
            if (gameManager.gameState == SubState.Lobby) continue;
            told = await gameMatchHandler.SendGameEndResults(stats, didQuit, isAlive);
            if (told.IsSuccess) await Finish(match, told, stats, matchId);
        }
    }

    /// <summary>An answer that comes after the next match has begun is not taken for that one's; home shows what it has brought.</summary>
    async Task Finish(IGameMatchHandler match, GameEndResponse response, Dictionary<string, object?> stats, string matchId)
    {
        // another player has signed in
        if (match != gameMatchHandler) return;
        // it has not ended: he is back in it
        if (!response.IsSuccess && !match.IsEndAsked) return;
        response.roundStats = stats;
        if (response.IsSuccess)
        {
            if (!IsNextOn()) SetEndStats(response);
            if (VLSDKManager.CurrentPlayerGame is { } record) gameManager.GameData.ProfileStats = new ProfileStats(record);
            CountLeagueTrophies(new GameEndDisplayStats(response));
            if (!IsNextOn()) gameMatchHandler.Reset();
            if (gameManager.CrateManager is { } crates) await crates.FetchCrateSlots();
            UnseenRewards.Note(response);
        }
        if (!IsNextOn()) gameEndCallback(response);

        bool IsNextOn() => gameMatchHandler.GetCurrentMatchId() is { Length: > 0 } current && current != matchId;
    }

    void CountLeagueTrophies(GameEndDisplayStats earned)
    {
        int trophies = earned.GetTotalEarnedPointsFor(kLeagueTrophies);
        if (trophies > 0) MissionManager.Instance.SetClientStat(kLeagueTrophies, trophies);
        if (trophies >= 0) return;
        gameManager.ProfileManager.LastMatchTrophyCount = trophies;
        QZ_GameEventHandler.Instance().OnPlayerTrophyUpdated?.Invoke();
    }
}
