using System.Globalization;
using Api;

namespace Client;

/// <summary>The pass rewards that the server keeps until the player claims them.</summary>
public sealed class BattlePassEscrowHandler
{
    const string TOURAMENTID_KEY = "tid", LEVEL_KEY = "lvl", PASS_KEY = "bp";

    readonly Dictionary<string, EscrowEntry> escrowEntries = [];

    public int CountFor(string passId) => KeysFor(passId).Count();
    public bool HasBattlePassRewardsToClaim(string passId) => CountFor(passId) > 0;

    public bool HasBattlePassRewardToClaim(string passId, int level, BattlePassTierType tier) =>
        GetCachedEscrowForBattlePassLevel(passId, level, tier) != null;

    /// <summary>Fetches the unclaimed rewards. If the server doesn't respond, the known ones stay.</summary>
    public async Task FetchBattlePassEscrows()
    {
        var response = await VLSDKManager.Instance.SDK.escrowClient.GetEscrows(VLConstants.ClientGameId, VLSDKManager.PlayerId);
        if (response is not { IsSuccess: true, Response: { } entries }) return;
        escrowEntries.Clear();
        foreach (var entry in entries.Where(entry => entry.Type == (int)KnownEscrowTypes.PumblePass)) CacheEscrow(entry);
    }

    public EscrowEntry? GetCachedEscrowForBattlePassLevel(string passId, int level, BattlePassTierType tier) =>
        escrowEntries.GetValueOrDefault(GetEscrowEntryKey(passId, level, NameOf(tier)));

    public Task<VLAPIResponse<List<Reward>>> ClaimBattlePassReward(BattlePassRewardDetails details) =>
        Claim([GetEscrowEntryKey(details.BattlePassId, details.Level, NameOf(details.TierType))]);

    public Task<VLAPIResponse<List<Reward>>> ClaimAllUnclaimedBattlePassRewards(IEnumerable<string> passIds) => Claim([.. passIds.SelectMany(KeysFor)]);

    /// <summary>Claims several rewards in one call, so that none can get lost halfway.</summary>
    async Task<VLAPIResponse<List<Reward>>> Claim(List<string> keys)
    {
        keys.RemoveAll(key => !escrowEntries.ContainsKey(key));
        if (keys.Count == 0) return new(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
        var before = new WalletBefore();
        var notYetOwned = keys.SelectMany(key => escrowEntries[key].Rewards).Where(reward => !IsOwned(reward)).ToList();
        var answer = new TaskCompletionSource<VLAPIResponse<List<Reward>>>();
        VLSDKManager.Instance.ClaimEscrows(keys.ConvertAll(key => escrowEntries[key].EscrowId), answer.SetResult);
        var response = await answer.Task;
        // PlayerClaimescrowNotFound means that the rewards were paid earlier, for example on another computer.
        bool areClaimed = response.Status is ErrorCode.Success or ErrorCode.PlayerClaimescrowNotFound;
        if (areClaimed)
        {
            // If the server doesn't respond to the next request, the known rewards stay. The claimed ones must be gone even then.
            keys.ForEach(RemoveEscrowForBattlePassLevel);
            await FetchBattlePassEscrows();
            return response;
        }
        await FetchBattlePassEscrows();
        // If only the response was lost, the server has paid the rewards and no longer keeps them.
        bool isOnlyResponseLost = response.Status == ErrorCode.UnknownError && !keys.Exists(escrowEntries.ContainsKey);
        if (!isOnlyResponseLost) return response;
        var paid = FindPaidRewards(before, notYetOwned);
        return paid.Count > 0 ? new(ErrorCode.Success, message: "", paid) : response;
    }

    /// <summary>Finds out from the player's data what a claim has paid: the currencies gained since then, and the items that are new.</summary>
    /// <param name="before">The wallet before the claim.</param>
    /// <param name="notYetOwned">The claimed rewards that the player didn't own before.</param>
    static List<Reward> FindPaidRewards(WalletBefore before, List<Reward> notYetOwned)
    {
        var currencies = before.GetGains();
        var newItems = notYetOwned.FindAll(reward => IsOwned(reward) && !currencies.Exists(gain => gain.ItemId == reward.ItemId));
        return [.. currencies, .. newItems];
    }

    static bool IsOwned(Reward reward) => VLSDKManager.CurrentPlayerGame?.IsItemOwned(reward.ItemId) == true;

    void CacheEscrow(EscrowEntry entry)
    {
        if (KeyOf(entry) is { } key) escrowEntries[key] = entry;
    }

    void RemoveEscrowForBattlePassLevel(string key) => escrowEntries.Remove(key);

    IEnumerable<string> KeysFor(string passId) => escrowEntries.Keys.Where(key => key.StartsWith(passId + "_", StringComparison.Ordinal));

    /// <summary>Returns the key under which a reward is cached, or null if the entry's data doesn't name pass, tier and level.</summary>
    static string? KeyOf(EscrowEntry entry)
    {
        if (Protocol.Json.ReadObject(entry.JsonData) is not { } data || data.GetValueOrDefault(LEVEL_KEY) is not { } level) return null;
        // Contrary to its name, PASS_KEY leads to the tier.
        if (data.GetValueOrDefault(TOURAMENTID_KEY) is not string pass || data.GetValueOrDefault(PASS_KEY) is not string tier) return null;
        return GetEscrowEntryKey(pass, Convert.ToInt32(level, CultureInfo.InvariantCulture), tier);
    }

    static string NameOf(BattlePassTierType tier) => tier == BattlePassTierType.FREE ? "free" : "golden";
    static string GetEscrowEntryKey(string passId, int level, string tier) => string.Create(CultureInfo.InvariantCulture, $"{passId}_{tier}_{level}");
}
