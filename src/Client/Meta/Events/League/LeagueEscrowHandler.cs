using System.Globalization;
using Api;

namespace Client;

/// <summary>The crates of the league road that wait at the server until the player takes them.</summary>
public sealed class LeagueEscrowHandler
{
    const string TOURAMENTID_KEY = "tid", LEVEL_KEY = "dv";

    Dictionary<string, EscrowEntry> escrowEntries = [];

    public int Count => escrowEntries.Count;

    public bool HasLeagueRewardToClaim(string tournamentId, int level) => escrowEntries.ContainsKey(GetEscrowEntryKey(tournamentId, level));

    /// <summary>Without an answer the last known stay.</summary>
    public async Task<bool> FetchLeagueEscrows()
    {
        if (await VLSDKManager.Instance.SDK.escrowClient.GetEscrows(
            VLConstants.ClientGameId, VLSDKManager.PlayerId) is not { IsSuccess: true, Response: { } entries }) return false;
        var known = new Dictionary<string, EscrowEntry>();
        foreach (var entry in entries.Where(entry => entry.Type == (int)KnownEscrowTypes.League))
            if (KeyOf(entry) is { } key) known[key] = entry;
        escrowEntries = known;
        return true;
    }

    /// <summary>One that the server no longer holds is forgotten; after any other failure it can be claimed again.</summary>
    public async Task<VLAPIResponse<List<Reward>>> ClaimTrophyLeagueRewards(string tournamentId, int level)
    {
        if (escrowEntries.GetValueOrDefault(GetEscrowEntryKey(tournamentId, level)) is not { } entry)
            return new(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
        var answer = new TaskCompletionSource<VLAPIResponse<List<Reward>>>();
        VLSDKManager.Instance.ClaimEscrow(entry.EscrowId, answer.SetResult);
        var response = await answer.Task;
        bool isGone = response.IsSuccess || response.Status is ErrorCode.PlayerClaimescrowItemAlreadyOwned or ErrorCode.PlayerClaimescrowNotFound;
        if (isGone) escrowEntries.Remove(GetEscrowEntryKey(tournamentId, level));
        if (isGone) await FetchLeagueEscrows();
        return response;
    }

    static string? KeyOf(EscrowEntry entry) => Protocol.Json.ReadObject(entry.JsonData) is { } data && data.GetValueOrDefault(LEVEL_KEY) is { } level
        ? GetEscrowEntryKey(data.GetValueOrDefault(TOURAMENTID_KEY) as string ?? "", Convert.ToInt32(level, CultureInfo.InvariantCulture))
        : null;

    static string GetEscrowEntryKey(string tournamentId, int level) => string.Create(CultureInfo.InvariantCulture, $"{tournamentId}_{level}");
}
