using System.Globalization;
using Api;

namespace Client;

/// <summary>The rewards of passes that wait at the server until the player takes them.</summary>
public sealed class BattlePassEscrowHandler
{
    const string TOURAMENTID_KEY = "tid", LEVEL_KEY = "lvl", PASS_KEY = "bp";

    Dictionary<string, EscrowEntry> escrowEntries = [];

    public int CountFor(string passId) => escrowEntries.Keys.Count(key => key.StartsWith(passId + "_", StringComparison.Ordinal));
    public bool HasBattlePassRewardsToClaim(string passId) => CountFor(passId) > 0;

    public bool HasBattlePassRewardToClaim(string passId, int level, BattlePassTierType tier) =>
        escrowEntries.ContainsKey(GetEscrowEntryKey(passId, level, NameOf(tier)));

    /// <summary>Without an answer the last known stay.</summary>
    public async Task FetchBattlePassEscrows()
    {
        if (await VLSDKManager.Instance.SDK.escrowClient.GetEscrows(
            VLConstants.ClientGameId, VLSDKManager.PlayerId) is not { IsSuccess: true, Response: { } entries }) return;
        var known = new Dictionary<string, EscrowEntry>();
        foreach (var entry in entries.Where(entry => entry.Type == (int)KnownEscrowTypes.PumblePass))
            if (KeyOf(entry) is { } key) known[key] = entry;
        escrowEntries = known;
    }

    public Task<VLAPIResponse<List<Reward>>> ClaimBattlePassReward(BattlePassRewardDetails details) =>
        Claim([GetEscrowEntryKey(details.BattlePassId, details.Level, NameOf(details.TierType))]);

    public Task<VLAPIResponse<List<Reward>>> ClaimAllUnclaimedBattlePassRewards(string passId) =>
        Claim([.. escrowEntries.Keys.Where(key => key.StartsWith(passId + "_", StringComparison.Ordinal))]);

    /// <summary>In one call, which also trades what the player has already: nothing can be lost halfway.</summary>
    async Task<VLAPIResponse<List<Reward>>> Claim(List<string> keys)
    {
        var answer = new TaskCompletionSource<VLAPIResponse<List<Reward>>>();
        VLSDKManager.Instance.ClaimEscrows([.. keys.Where(escrowEntries.ContainsKey).Select(key => escrowEntries[key].EscrowId)], answer.SetResult);
        var response = await answer.Task;
        await FetchBattlePassEscrows();
        return response;
    }

    static string? KeyOf(EscrowEntry entry) => Protocol.Json.ReadObject(entry.JsonData) is { } data
        && data.GetValueOrDefault(TOURAMENTID_KEY) is string pass && data.GetValueOrDefault(PASS_KEY) is string tier
            && data.GetValueOrDefault(LEVEL_KEY) is { } level
            ? GetEscrowEntryKey(pass, Convert.ToInt32(level, CultureInfo.InvariantCulture), tier)
            : null;

    static string NameOf(BattlePassTierType tier) => tier == BattlePassTierType.FREE ? "free" : "golden";
    static string GetEscrowEntryKey(string passId, int level, string tier) => string.Create(CultureInfo.InvariantCulture, $"{passId}_{tier}_{level}");
}
