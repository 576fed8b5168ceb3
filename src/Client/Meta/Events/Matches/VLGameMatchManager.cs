using Api;

namespace Client;

/// <summary>
/// The player's current match as the backend knows it: begins it, gathers the statistics of its rounds, ends it.
/// One call that met an invalid session is repeated when the session is back.
/// </summary>
public sealed class VLGameMatchManager : IDisposable
{
    const string kTutorial = "tutorial";
    const string kMode = "mode";
    const string kBetToken = "_token_";
    const int kNoMode = -1;

    readonly Dictionary<string, VLProtoRoundStats> _roundStatsMap = [];
    string _matchId = "";
    int _gameMode = kNoMode;
    bool _isTutorial;
    StartMatchReply? _startMatchReply;
    VLPlayerGame? _PlayerGame;
    GenericAction? _cachedRetryCall;
    Func<Task>? mMissedStart;
    Task mStarting = Task.CompletedTask;

    public VLGameMatchManager() => GameActionManager.SDKActions.OnSessionResponse += OnSessionResponse;

    public void Dispose() => GameActionManager.SDKActions.OnSessionResponse -= OnSessionResponse;

    public static OnMatchStartDel? OnMatchStarted { get; set; }
    public static OnMatchEndDel? OnMatchEnded { get; set; }

    /// <summary>The player's record as a match has just fetched it.</summary>
    public Action<VLPlayerGame>? OnPlayerGameFetched { get; set; }

    /// <summary>The answer to an end that had to be sent once more.</summary>
    public Action<GameEndResponse>? EndedLater { get; set; }

    /// <summary>The round to which statistics were last added.</summary>
    public string? CurrentRoundId { get; private set; }

    public VLProtoRoundStats? CurrentRoundStats => string.IsNullOrEmpty(CurrentRoundId) ? null : GetRoundStats(CurrentRoundId);

    static bool IsSessionValid => VLSessionManager.GetInstance().IsSessionValid;

    public Task<VLAPIResponse<StartMatchReply>> StartMatch(
        string playerId, string? eventId, int gameMode, bool isTutorial, IReadOnlyDictionary<string, object?>? context)
    {
        ClearMatchRelatedData();
        _gameMode = gameMode;
        _isTutorial = isTutorial;
        _cachedRetryCall = null;
        var start = SendStart(playerId, eventId, gameMode, context);
        mStarting = start;
        return start;
    }

    /// <summary>Sent a second time, it finds the statistics that the match has gathered meanwhile.</summary>
    async Task<VLAPIResponse<StartMatchReply>> SendStart(string playerId, string? eventId, int gameMode, IReadOnlyDictionary<string, object?>? context)
    {
        if (_PlayerGame is null && await RegisterOrRestorePlayerGame(playerId) is { IsSuccess: false } failed)
        {
            Miss();
            return new VLAPIResponse<StartMatchReply>(failed.Status, failed.StatusMessage);
        }
        if (VLMatchManager.Instance.Client is not { } client)
            return new VLAPIResponse<StartMatchReply>(ErrorCode.UnknownError, "Failed");
        var response = await client.StartMatch(VLConstants.ClientGameId, playerId, eventId, gameMode, context);
        if (response is { IsSuccess: true, Response: { } reply })
        {
            _matchId = reply.MatchId;
            _startMatchReply = reply;
            OnMatchStarted?.Invoke(reply);
        }
        else if (response.Status == ErrorCode.PlayerGetplayerforgameNotRegisteredForGame)
        {
            await RegisterOrRestorePlayerGame(playerId);
        }
        if (!response.IsSuccess) Miss();
        return response;

        void Miss()
        {
            mMissedStart = () => SendStart(playerId, eventId, gameMode, context);
            RetryLater(mMissedStart);
        }
    }

    public VLProtoRoundStats? GetRoundStats(string roundId) => _roundStatsMap.GetValueOrDefault(roundId);

    public void AddRoundStat(string roundId, IReadOnlyDictionary<string, object?> stats)
    {
        UpdateRoundStats(roundId, stats);
        SetCurrentRoundId(roundId);
    }

    public void SetCurrentRoundId(string? roundId) => CurrentRoundId = roundId;

    public void RemoveRoundStat(string roundId) => _roundStatsMap.Remove(roundId);

    /// <summary>Asks the backend whether it would accept the current round as it stands.</summary>
    public async Task<(bool IsValid, string Message)> ValidateMatch(string gameId, string playerId) =>
        CurrentRoundStats is not { } round ? (false, "Current round stats is empty or round id is empty")
        : VLMatchManager.Instance.Client is not { } client ? (false, "Failed")
        : await client.ValidateMatch(gameId, playerId, round);

    /// <summary>Adds to what is known of a round; mode, tutorial and bet token are always the match's own.</summary>
    public void UpdateRoundStats(string roundId, IReadOnlyDictionary<string, object?> stats)
    {
        if (!_roundStatsMap.TryGetValue(roundId, out VLProtoRoundStats? round)) _roundStatsMap[roundId] = round = new VLProtoRoundStats(roundId);
        round.SetStatsFromDictionary(stats);
        if (_isTutorial) round.AddStat(kTutorial, true);
        round.AddStat(kMode, _gameMode);
        if (_startMatchReply is { BetToken.Length: > 0 }) round.AddStat(kBetToken, _startMatchReply.BetToken);
    }

    public async Task<GameEndResponse> EndMatch(string playerId, string? eventId, int gameMode, bool isTutorial, bool didQuit, bool isAlive)
    {
        // who comes back when all is over hears of both at once, and only a match that has begun can be asked about
        await mStarting;
        // a start that still waits for its session would open a match that nobody ends
        _gameMode = gameMode;
        _isTutorial = isTutorial;
        _cachedRetryCall = null;
        // out of reach when the match began, the accounts know it from its room, and tell its name also now
        if (_matchId.Length == 0 && mMissedStart is { } start) await start();
        if (_matchId.Length == 0 || VLMatchManager.Instance.Client is not { } client)
            return new GameEndResponse(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
        string matchId = _matchId;
        GameEndResponse response = await client.EndMatch(VLConstants.ClientGameId, playerId, eventId, matchId, _roundStatsMap.Values);
        response.didQuit = didQuit;
        response.isDead = !isAlive;
        if (response.IsSuccess)
        {
            OnMatchEnded?.Invoke(response);
            // the next match may have begun meanwhile
            if (_matchId == matchId) ClearMatchRelatedData();
            await RegisterOrRestorePlayerGame(playerId);
        }
        else
        {
            RetryLater(EndAgain);
        }
        return response;

        async Task EndAgain() => EndedLater?.Invoke(await EndMatch(playerId, eventId, gameMode, isTutorial, didQuit, isAlive));
    }

    /// <summary>The record, or why there is none.</summary>
    /// <param name="isOfflineGame">It is for a game that goes on without the network, so nobody need wait for an answer there.</param>
    public async Task<(VLPlayerGame? Record, string Message)> RegisterOrRestorePlayerGame(string playerId, bool isOfflineGame)
    {
        if (isOfflineGame && Device.Network == Network.None) return (null, ErrorMessages.NO_INTERNET);
        var response = await RegisterOrRestorePlayerGame(playerId);
        return (response.Response, response.Status == ErrorCode.ServiceUnavailable ? ErrorMessages.NO_INTERNET : "");
    }

    async Task<VLAPIResponse<VLPlayerGame>> RegisterOrRestorePlayerGame(string playerId)
    {
        var answer = new TaskCompletionSource<VLAPIResponse<VLPlayerGame>>();
        VLSDKManager.Instance.GetPlayerGame(VLConstants.ClientGameId, playerId, answer.SetResult);
        var response = await answer.Task;
        if (response is { IsSuccess: true, Response: { } record })
        {
            _PlayerGame = record;
            OnPlayerGameFetched?.Invoke(record);
        }
        return response;
    }

    /// <summary>A call that failed for want of a session is repeated when there is one again.</summary>
    void RetryLater(Func<Task> call)
    {
        if (!IsSessionValid) _cachedRetryCall = _ => call().Forget();
    }

    void OnSessionResponse(VLAPIResponse<VLPlayerProfile> response, string token, bool isForced)
    {
        if (!response.IsSuccess || _cachedRetryCall is not { } retry) return;
        _cachedRetryCall = null;
        retry();
    }

    public void ClearRoundStatsMap() => _roundStatsMap.Clear();

    void ClearMatchRelatedData()
    {
        SetCurrentRoundId(null);
        ClearRoundStatsMap();
        _matchId = "";
        _gameMode = kNoMode;
        _isTutorial = false;
        _startMatchReply = null;
        mMissedStart = null;
    }
}
