using Api;

namespace Client;

/// <summary>Gives access to the current trophy league and the player's unclaimed crates.</summary>
public interface ITrophyLeagueManager
{
    int RewardsToClaim { get; }
    Task Init();

    /// <param name="fetchCached">If true, the server is asked only if no running league is cached.</param>
    Task<League?> FetchCurrentTrophyLeague(bool fetchCached);

    /// <summary>The league of a division, counted across all leagues from 0. The lowest league has two divisions, the next ones three each.</summary>
    TrophyLeague GetTrophyLeague(int division);
    Task<VLAPIResponse<List<Reward>>> ClaimTrophyLeagueRewards(int level);

    /// <summary>True if the crate of that level is still to be claimed, contrary to the name.</summary>
    bool IsLeagueRewardClaimed(int level);
    Task<bool> FetchLeagueEscrows();
}
