using Api;

namespace Client;

/// <summary>The player's wallet before a claim. If only the answer to that was lost, the next record tells what was paid.</summary>
sealed class WalletBefore
{
    readonly string mPlayer = VLSDKManager.PlayerId;
    readonly Dictionary<string, int> mAmounts = new(VLSDKManager.CurrentPlayerGame?.Wallet ?? []);

    /// <summary>What has come since; nothing for another player.</summary>
    public List<Reward> GetGains()
    {
        if (mPlayer != VLSDKManager.PlayerId || VLSDKManager.CurrentPlayerGame?.Wallet is not { } wallet) return [];
        return [.. wallet.Where(entry => entry.Value > mAmounts.GetValueOrDefault(entry.Key))
            .Select(entry => new Reward { ItemId = entry.Key, Quantity = entry.Value - mAmounts.GetValueOrDefault(entry.Key) })];
    }
}
