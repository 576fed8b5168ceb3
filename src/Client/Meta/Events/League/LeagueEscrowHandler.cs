using System.Globalization;
using Api;

namespace Client;

/// <summary>Caches the player's unclaimed league crates, and claims them.</summary>
public sealed class LeagueEscrowHandler
{
    const string TOURAMENTID_KEY = "tid", LEVEL_KEY = "dv";

    readonly Dictionary<string, EscrowEntry> escrowEntries = [];

    public int Count => escrowEntries.Count;

    public bool HasLeagueRewardToClaim(string tournamentId, int level) => GetCachedEscrowForLeague(tournamentId, level) != null;

    public EscrowEntry? GetCachedEscrowForLeague(string tournamentId, int level) => escrowEntries.GetValueOrDefault(GetEscrowEntryKey(tournamentId, level));

    /// <summary>Fetches the unclaimed crates. After an error, keeps the cached crates and returns false.</summary>
    public async Task<bool> FetchLeagueEscrows()
    {
        var response = await VLSDKManager.Instance.SDK.escrowClient.GetEscrows(VLConstants.ClientGameId, VLSDKManager.PlayerId);
        if (response is not { IsSuccess: true, Response: { } entries }) return false;
        escrowEntries.Clear();
        foreach (var entry in entries.Where(entry => entry.Type == (int)KnownEscrowTypes.League)) CacheEscrow(entry);
        return true;
    }

    public async Task<VLAPIResponse<List<Reward>>> ClaimTrophyLeagueRewards(string tournamentId, int level)
    {
        if (GetCachedEscrowForLeague(tournamentId, level) is not { } entry)
            return new(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
        var walletBefore = new WalletBefore();
        var answer = new TaskCompletionSource<VLAPIResponse<List<Reward>>>();
        VLSDKManager.Instance.ClaimEscrow(entry.EscrowId, answer.SetResult);
        var response = await answer.Task;
        bool isNoLongerHeld = response.IsSuccess || response.Status is ErrorCode.PlayerClaimescrowItemAlreadyOwned or ErrorCode.PlayerClaimescrowNotFound;
        if (isNoLongerHeld)
        {
            // If the next call fails, the cache stays as it is. So the crate is removed from it first.
            RemoveEscrowForLeague(tournamentId, level);
            await FetchLeagueEscrows();
            return response;
        }
        // An unknown error can mean that only the response was lost. Then the crate's contents are already in the player's wallet.
        if (response.Status != ErrorCode.UnknownError) return response;
        bool isUpdated = await FetchLeagueEscrows();
        if (!isUpdated || HasLeagueRewardToClaim(tournamentId, level)) return response;
        return walletBefore.GetGains() is { Count: > 0 } contents ? new(ErrorCode.Success, message: "", contents) : response;
    }

    /// <summary>Adds a crate to the cache if its data names the level.</summary>
    public void CacheEscrow(EscrowEntry entry)
    {
        if (Protocol.Json.ReadObject(entry.JsonData) is not { } data || data.GetValueOrDefault(LEVEL_KEY) is not { } level) return;
        string tournamentId = data.GetValueOrDefault(TOURAMENTID_KEY) as string ?? "";
        escrowEntries[GetEscrowEntryKey(tournamentId, Convert.ToInt32(level, CultureInfo.InvariantCulture))] = entry;
    }

    public void RemoveEscrowForLeague(string tournamentId, int level) => escrowEntries.Remove(GetEscrowEntryKey(tournamentId, level));

    public void RemoveAllEscrowsForLeague(string tournamentId)
    {
        var keys = escrowEntries.Keys.Where(key => key.StartsWith(tournamentId + "_", StringComparison.Ordinal)).ToList();
        foreach (string key in keys) escrowEntries.Remove(key);
    }

    static string GetEscrowEntryKey(string tournamentId, int level) => string.Create(CultureInfo.InvariantCulture, $"{tournamentId}_{level}");
}
