using System.Globalization;
using Api;

namespace Client;

/// <summary>The crates of the league road that wait at the server until the player takes them.</summary>
public sealed class LeagueEscrowHandler
{
    const string TOURAMENTID_KEY = "tid", LEVEL_KEY = "dv";

    readonly Dictionary<string, EscrowEntry> escrowEntries = [];

    public int Count => escrowEntries.Count;

    public bool HasLeagueRewardToClaim(string tournamentId, int level) => GetCachedEscrowForLeague(tournamentId, level) != null;

    public EscrowEntry? GetCachedEscrowForLeague(string tournamentId, int level) => escrowEntries.GetValueOrDefault(GetEscrowEntryKey(tournamentId, level));

    /// <summary>Without an answer the last known stay.</summary>
    public async Task<bool> FetchLeagueEscrows()
    {
        var response = await VLSDKManager.Instance.SDK.escrowClient.GetEscrows(VLConstants.ClientGameId, VLSDKManager.PlayerId);
        if (response is not { IsSuccess: true, Response: { } entries }) return false;
        escrowEntries.Clear();
        foreach (var entry in entries.Where(entry => entry.Type == (int)KnownEscrowTypes.League)) CacheEscrow(entry);
        return true;
    }

    /// <summary>One that the server no longer holds is forgotten; after any other failure it can be claimed again.</summary>
    public async Task<VLAPIResponse<List<Reward>>> ClaimTrophyLeagueRewards(string tournamentId, int level)
    {
        if (GetCachedEscrowForLeague(tournamentId, level) is not { } entry)
            return new(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
        var before = new WalletBefore();
        var answer = new TaskCompletionSource<VLAPIResponse<List<Reward>>>();
        VLSDKManager.Instance.ClaimEscrow(entry.EscrowId, answer.SetResult);
        var response = await answer.Task;
        bool isGone = response.IsSuccess || response.Status is ErrorCode.PlayerClaimescrowItemAlreadyOwned or ErrorCode.PlayerClaimescrowNotFound;
        if (isGone) RemoveEscrowForLeague(tournamentId, level);
        if (isGone) await FetchLeagueEscrows();
        // the answer alone may have been lost: then the crate waits no longer, and the wallet has what was in it
        if (response.Status == ErrorCode.UnknownError && await FetchLeagueEscrows() && !HasLeagueRewardToClaim(tournamentId, level)
            && before.GetGains() is { Count: > 0 } contents)
            return new(ErrorCode.Success, "", contents);
        return response;
    }

    /// <summary>One that does not say to which level it belongs is left out.</summary>
    public void CacheEscrow(EscrowEntry entry)
    {
        if (Protocol.Json.ReadObject(entry.JsonData) is not { } data || data.GetValueOrDefault(LEVEL_KEY) is not { } level) return;
        string tournamentId = data.GetValueOrDefault(TOURAMENTID_KEY) as string ?? "";
        escrowEntries[GetEscrowEntryKey(tournamentId, Convert.ToInt32(level, CultureInfo.InvariantCulture))] = entry;
    }

    public void RemoveEscrowForLeague(string tournamentId, int level) => escrowEntries.Remove(GetEscrowEntryKey(tournamentId, level));

    public void RemoveAllEscrowsForLeague(string tournamentId)
    {
        var itsKeys = escrowEntries.Keys.Where(key => key.StartsWith(tournamentId + "_", StringComparison.Ordinal)).ToList();
        foreach (string key in itsKeys) escrowEntries.Remove(key);
    }

    static string GetEscrowEntryKey(string tournamentId, int level) => string.Create(CultureInfo.InvariantCulture, $"{tournamentId}_{level}");
}
