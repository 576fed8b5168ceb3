using Api;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>Keeps the details of the current match, and reports its start and end to the backend.</summary>
public sealed class GameMatchHandler : IGameMatchHandler, IDisposable
{
    /// <summary>
    /// Key in the local storage for the id of the current match. If the client is closed during a match, it can ask for the result after its next start.
    /// </summary>
    const string kCurrentMatchKey = "match_under_way";

    readonly VLGameMatchManager gameMatchManager = new();
    int currGameMode;
    bool isTutorial;
    string currMatchId = LocalStorage.Instance.GetStringOrDefault(kCurrentMatchKey);
    string eventId = "";
    Dictionary<string, object?>? currContext;

    public Action<GameEndResponse>? ResentEndConfirmed
    {
        set => gameMatchManager.ResentEndConfirmed = response =>
        {
            // Reports the rewards to the analytics.
            OnMatchEndResponse(response);
            value?.Invoke(response);
        };
    }

    public void Dispose() => gameMatchManager.Dispose();
    public int GetCurrentMode() => currGameMode;
    public string GetCurrentMatchId() => currMatchId;
    public bool IsEndRequested { get; private set; }
    public void SetGameMode(int mode) => currGameMode = mode;
    public void SetEventDetails(string eventId) => this.eventId = eventId;
    public void AddRoundStat(Dictionary<string, object?> roundStats) => gameMatchManager.AddRoundStat(currMatchId, roundStats);

    public void SetMatchDetails(bool isTutorial, string matchId, Dictionary<string, object?>? context)
    {
        this.isTutorial = isTutorial;
        currMatchId = matchId;
        currContext = context;
        IsEndRequested = false;
        LocalStorage.Instance.SetString(kCurrentMatchKey, matchId);
    }

    public void Reset()
    {
        SetMatchDetails(isTutorial: false, matchId: "", context: null);
        eventId = "";
        currGameMode = 0;
    }

    public Task<VLAPIResponse<StartMatchReply>> SendGameStart() =>
        gameMatchManager.StartMatch(VLSDKManager.PlayerId, eventId, currGameMode, isTutorial, currContext);

    public async Task<GameEndResponse> SendGameEndResults(Dictionary<string, object?>? matchEndStats, bool didQuit, bool isAlive)
    {
        IsEndRequested = true;
        if (currContext is null && currMatchId.Length > 0)
        {
            // The match began before the client was restarted, so its start is reported again. The backend recognises the match by its id.
            currContext = new() { [Game.MATCH_ID] = currMatchId };
            SendGameStart().Forget();
        }
        if (matchEndStats is not null)
        {
            // The id is missing if the start of the match wasn't reported, or after a reset.
            if (currMatchId.Length == 0) currMatchId = GameManager.GetInstance().GameData.GetMatchId();
            AddRoundStat(matchEndStats);
        }
        GameEndResponse response = await gameMatchManager.EndMatch(VLSDKManager.PlayerId, eventId, currGameMode, isTutorial, didQuit, isAlive);
        response.roundStats = matchEndStats;
        OnMatchEndResponse(response);
        return response;
    }

    /// <summary>Converts the player's gains and losses in a match to a transaction for the analytics.</summary>
    public static TransactionArgs ProcessResponse(List<Reward>? rewards, Dictionary<string, List<Reward>>? earnings)
    {
        var earned = earnings?.Values.SelectMany(category => category).ToList() ?? [];
        return new TransactionArgs
        {
            transactionName = "Game_End_Rewards",
            transactionType = GameAnalyticsEventTracker.kInGame,
            SpentProds = ItemsOf(earned.Where(reward => reward.Quantity < 0).Select(reward => new Reward(reward) { Quantity = -reward.Quantity })),
            RecvdProds = ItemsOf([.. rewards ?? [], .. earned.Where(reward => reward.Quantity >= 0)]),
        };

        static List<TransactionItem> ItemsOf(IEnumerable<Reward> rewards) =>
            GameAnalyticsEventTracker.Instance.GetTransactionItems(rewards, GameAnalyticsEventTracker.kInGame) ?? [];
    }

    static void OnMatchEndResponse(GameEndResponse response)
    {
        if (response.IsSuccess) LogGameEndTransaction(response);
    }

    static void LogGameEndTransaction(GameEndResponse response) =>
        GameAnalyticsEventTracker.Instance.LogTransaction(ProcessResponse(response.rewards, response.earnings));
}
