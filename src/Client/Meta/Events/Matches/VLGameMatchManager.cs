using Api;

namespace Client;

/// <summary>Registers the player's current match with the backend: sends its start, collects the statistics of its rounds and sends its end.</summary>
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

    /// <summary>Sends the start or the end of a match again after it failed because the session was invalid. Called as soon as the session is valid.</summary>
    GenericAction? _cachedRetryCall;

    /// <summary>Sends the start of the match again; null if no attempt has failed. <see cref="EndMatch"/> calls it if the match still has no id.</summary>
    Func<Task>? mResendStart;
    Task mStarting = Task.CompletedTask;

    public VLGameMatchManager() => GameActionManager.SDKActions.OnSessionResponse += OnSessionResponse;

    public void Dispose() => GameActionManager.SDKActions.OnSessionResponse -= OnSessionResponse;

    public static OnMatchStartDel? OnMatchStarted { get; set; }
    public static OnMatchEndDel? OnMatchEnded { get; set; }

    /// <summary>Called when this manager has fetched the player's data.</summary>
    public Action<VLPlayerGame>? OnPlayerGameFetched { get; set; }

    /// <summary>
    /// Called with the response if the end of a match had to be sent again because the session was invalid. If this is null, the end isn't sent again.
    /// </summary>
    public Action<GameEndResponse>? ResentEndConfirmed { get; set; }

    /// <summary>Id of the round to which statistics were last added.</summary>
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

    /// <summary>Sends the start of a match. Keeps the statistics collected so far, so that the call can be repeated during the match.</summary>
    async Task<VLAPIResponse<StartMatchReply>> SendStart(string playerId, string? eventId, int gameMode, IReadOnlyDictionary<string, object?>? context)
    {
        if (_PlayerGame is null)
        {
            var player = await RegisterOrRestorePlayerGame(playerId);
            if (!player.IsSuccess)
            {
                RetryStartLater();
                return new VLAPIResponse<StartMatchReply>(player.Status, player.StatusMessage);
            }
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
        if (!response.IsSuccess) RetryStartLater();
        return response;

        void RetryStartLater()
        {
            mResendStart = () => SendStart(playerId, eventId, gameMode, context);
            RetryWithValidSession(mResendStart);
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

    /// <summary>Asks the backend whether it would accept the statistics of the current round.</summary>
    public async Task<(bool IsValid, string Message)> ValidateMatch(string gameId, string playerId)
    {
        if (CurrentRoundStats is not { } round) return (false, "Current round stats is empty or round id is empty");
        if (VLMatchManager.Instance.Client is not { } client) return (false, "Failed");
        return await client.ValidateMatch(gameId, playerId, round);
    }

    /// <summary>Adds statistics to a round, together with the match's mode, tutorial flag and bet token.</summary>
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
        // A player who reconnects after the end receives both start and end of the match at once, but the start must be registered first.
        await mStarting;
        // Statistics that are added from now on contain this mode and tutorial flag, for example if the end fails and is reported again.
        _gameMode = gameMode;
        _isTutorial = isTutorial;
        // Drops what still waits for a valid session: an earlier attempt to send this end, or the start of the match. If that start were sent after the end,
        // it would open a match that nobody ends.
        _cachedRetryCall = null;
        if (_matchId.Length == 0) await SendMissingStart();
        if (_matchId.Length == 0 || VLMatchManager.Instance.Client is not { } client)
            return new GameEndResponse(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
        string matchId = _matchId;
        GameEndResponse response = await client.EndMatch(VLConstants.ClientGameId, playerId, eventId, matchId, _roundStatsMap.Values);
        response.didQuit = didQuit;
        response.isDead = !isAlive;
        if (response.IsSuccess)
        {
            OnMatchEnded?.Invoke(response);
            // The next match may have begun in the meantime.
            if (_matchId == matchId) ClearMatchRelatedData();
            await RegisterOrRestorePlayerGame(playerId);
        }
        else
        {
            RetryWithValidSession(EndAgain);
        }
        return response;

        async Task EndAgain()
        {
            if (ResentEndConfirmed is not { } confirm) return;
            var repeated = await EndMatch(playerId, eventId, gameMode, isTutorial, didQuit, isAlive);
            confirm(repeated);
        }
    }

    /// <summary>
    /// Sends the start of the match again if it has failed. By now the backend knows the match from the room, and responds with the match's id. If the session
    /// is still invalid, the start waits until it is valid.
    /// </summary>
    Task SendMissingStart() => mResendStart is { } resend ? resend() : Task.CompletedTask;

    /// <summary>Fetches the player's data; null if that fails.</summary>
    /// <param name="isOfflineGame">True if the game also works offline. Without a network, the method then returns at once.</param>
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

    /// <summary>
    /// Repeats a call once the session is valid again. Does nothing if the session is valid now, since the call then failed for another reason.
    /// </summary>
    void RetryWithValidSession(Func<Task> call)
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
        mResendStart = null;
    }
}
