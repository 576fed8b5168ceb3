using Api;

namespace Client;

/// <summary>Fetches and caches the seasons of the trophy league, their levels and the player's unclaimed crates.</summary>
public sealed class TrophyLeagueManager : ITrophyLeagueManager, IDisposable
{
    const string levelsConfigId = "levels";

    readonly Dictionary<string, League> leagueCache = [];
    readonly LeagueEscrowHandler escrowHandler = new();
    League? currentLeague;
    string tournamentId = "";
    long mEndTime;
    int mDivision;

    public TrophyLeagueManager() => GameManager.GetInstance().OnProfileStatsUpdated += OnProfileStatsUpdated;

    public int RewardsToClaim => escrowHandler.Count;

    static IVLTournamentClientService tournamentFetchService => VLTournamentManager.Instance.GetTournamentClientService();

    public async Task Init()
    {
        mDivision = ProfileStats.Mine.GetTrophyLeagueDivision();
        await FetchCurrentTrophyLeague(fetchCached: false);
        await FetchLeagueEscrows();
    }

    public void Dispose() => GameManager.GetInstance().OnProfileStatsUpdated -= OnProfileStatsUpdated;

    /// <summary>Fetches the crates when the division has changed, since each division brings one when it is first reached.</summary>
    void OnProfileStatsUpdated(ProfileStats stats)
    {
        int division = stats.GetTrophyLeagueDivision();
        if (division == mDivision) return;
        mDivision = division;
        FetchLeagueEscrows().Forget();
    }

    public async Task<League?> FetchCurrentTrophyLeague(bool fetchCached)
    {
        if (fetchCached && currentLeague != null && VLSDKManager.ServerTimestamp < mEndTime) return currentLeague;
        await FetchAvailableLeague(refreshCache: true);
        // The call above has changed tournamentId if a new season has begun.
        currentLeague = GetCachedLeague(tournamentId);
        return currentLeague;
    }

    /// <summary>Fetches the available seasons and their levels. Returns all that are cached, or null if there is no response.</summary>
    /// <param name="refreshCache">If true, levels that are already cached are fetched again.</param>
    public async Task<List<League>?> FetchAvailableLeague(bool refreshCache)
    {
        var available = await tournamentFetchService.GetAvailableTournaments(VLConstants.ClientGameId, VLSDKManager.PlayerId, TournamentType.League);
        if (available.Response is not { } leagues) return null;
        // The server only lists the current season.
        foreach (var entry in leagues) SetLeagueTournament(entry);
        var outdated = leagues.Where(entry => refreshCache || GetCachedLeague(entry.id)?.GetLeagueLevels() == null);
        await Task.WhenAll(outdated.Select(entry => FetchBattlePassLevelData(entry.id)));
        return GetCachedLeagueList();
    }

    /// <summary>Fetches and caches the levels of a season of the trophy league. Returns null if there is no valid response.</summary>
    public async Task<TrophyLeagueData?> FetchBattlePassLevelData(string tournamentId)
    {
        var config = await tournamentFetchService.FetchTournamentConfig(tournamentId, levelsConfigId);
        var levels = GetLeagueLevelInfo(config.Response);
        if (levels != null) GetCachedLeague(tournamentId)?.SetLevelData(levels);
        return levels;
    }

    public static TrophyLeagueData? GetLeagueLevelInfo(TournamentConfig? config) => ConfigFile.Parse<TrophyLeagueData>(config?.Data);

    public League? GetCachedLeague(string tournamentId) => leagueCache.GetValueOrDefault(tournamentId);
    public List<League> GetCachedLeagueList() => [.. leagueCache.Values];

    public TrophyLeague GetTrophyLeague(int division) => division switch
    {
        < 2 => TrophyLeague.Training,
        < 5 => TrophyLeague.Warrior,
        < 8 => TrophyLeague.Elite,
        < 11 => TrophyLeague.Ace,
        < 14 => TrophyLeague.Champions,
        < 17 => TrophyLeague.Mythic,
        < 20 => TrophyLeague.UltraStar,
        _ => TrophyLeague.Immortals,
    };

    /// <summary>Despite the name, true while the crate of that level can still be claimed.</summary>
    public bool IsLeagueRewardClaimed(int level) => escrowHandler.HasLeagueRewardToClaim(tournamentId, level);

    public Task<bool> FetchLeagueEscrows() => escrowHandler.FetchLeagueEscrows();

    public Task<VLAPIResponse<List<Reward>>> ClaimTrophyLeagueRewards(int level) => escrowHandler.ClaimTrophyLeagueRewards(tournamentId, level);

    /// <summary>Makes a season the current one, and adds it to the cache.</summary>
    void SetLeagueTournament(VLTournamentEntry entry)
    {
        tournamentId = entry.id;
        mEndTime = entry.endTime;
        leagueCache.TryAdd(entry.id, new League());
    }
}
