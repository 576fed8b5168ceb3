using Api;

namespace Client;

/// <summary>Knows the trophy league that runs, its steps and the crates that wait there.</summary>
public sealed class TrophyLeagueManager
{
    const string levelsConfigId = "levels";

    readonly LeagueEscrowHandler escrowHandler = new();
    string tournamentId = "";

    /// <summary>Null until the server has answered, and while its table cannot be read.</summary>
    public TrophyLeagueData? CurrentLeague { get; private set; }

    public int RewardsToClaim => escrowHandler.Count;

    static VLTournamentClient Tournaments => VLSDKManager.Instance.SDK.gameService.Tournaments.GetTournamentClientService();

    public async Task Init()
    {
        await FetchCurrentTrophyLeague(false);
        await FetchLeagueEscrows();
    }

    /// <summary>Without an answer the league stays the one that was known.</summary>
    public async Task<TrophyLeagueData?> FetchCurrentTrophyLeague(bool fetchCached)
    {
        if (fetchCached && CurrentLeague != null) return CurrentLeague;
        var open = await Tournaments.GetAvailableTournaments(VLConstants.ClientGameId, VLSDKManager.PlayerId, [TournamentType.League]);
        if (open.Response?.FirstOrDefault() is not { } league) return CurrentLeague;
        tournamentId = league.id;
        var table = await Tournaments.FetchTournamentConfig(league.id, levelsConfigId);
        return CurrentLeague = ConfigFile.Parse<TrophyLeagueData>(table.Response?.Data) ?? CurrentLeague;
    }

    /// <summary>The league to which a division belongs: two in the lowest, then three each.</summary>
    public static TrophyLeague GetTrophyLeague(int division) =>
        division < 2 ? TrophyLeague.Training : (TrophyLeague)Math.Min((division + 1) / 3, (int)TrophyLeague.Immortals);

    public bool HasLeagueRewardToClaim(int level) => escrowHandler.HasLeagueRewardToClaim(tournamentId, level);

    public Task<bool> FetchLeagueEscrows() => escrowHandler.FetchLeagueEscrows();

    public Task<VLAPIResponse<List<Reward>>> ClaimTrophyLeagueRewards(int level) => escrowHandler.ClaimTrophyLeagueRewards(tournamentId, level);
}
