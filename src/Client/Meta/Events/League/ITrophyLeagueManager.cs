using Api;

namespace Client;

/// <summary>The trophy league that runs, and the crates that wait there for the player.</summary>
public interface ITrophyLeagueManager
{
    int RewardsToClaim { get; }
    Task Init();

    /// <param name="fetchCached">Asks the server only if no league is known that still runs.</param>
    Task<League?> FetchCurrentTrophyLeague(bool fetchCached);

    /// <summary>The league to which a division belongs: two in the lowest, then three each.</summary>
    TrophyLeague GetTrophyLeague(int division);
    Task<VLAPIResponse<List<Reward>>> ClaimTrophyLeagueRewards(int level);

    /// <summary>True while the crate of that level still waits; false when there is none to be had.</summary>
    bool IsLeagueRewardClaimed(int level);
    Task<bool> FetchLeagueEscrows();
}
