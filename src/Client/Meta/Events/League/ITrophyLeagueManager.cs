using Api;

namespace Client;

/// <summary>Gives access to the current season of the trophy league and to the player's unclaimed crates.</summary>
public interface ITrophyLeagueManager
{
    int RewardsToClaim { get; }
    Task Init();

    /// <param name="fetchCached">If true, the server is asked only if no running season is cached.</param>
    Task<League?> FetchCurrentTrophyLeague(bool fetchCached);

    /// <summary>The league of a division. Divisions are counted from 0 across all leagues.</summary>
    TrophyLeague GetTrophyLeague(int division);
    Task<VLAPIResponse<List<Reward>>> ClaimTrophyLeagueRewards(int level);

    /// <summary>Despite the name, true while the crate of that level can still be claimed.</summary>
    bool IsLeagueRewardClaimed(int level);

    /// <summary>Fetches the unclaimed crates. After an error, keeps the cached crates and returns false.</summary>
    Task<bool> FetchLeagueEscrows();
}
