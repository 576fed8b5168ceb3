using Api;

namespace Client;

/// <summary>Copy of the player's wallet before a claim. If the reply to the claim is lost, the next record shows what was gained.</summary>
sealed class WalletBefore
{
    readonly string mPlayer = VLSDKManager.PlayerId;
    readonly Dictionary<string, int> mAmounts = new(VLSDKManager.CurrentPlayerGame?.Wallet ?? []);

    /// <summary>Currencies gained since the copy was made; empty if another player has signed in.</summary>
    public List<Reward> GetGains()
    {
        if (mPlayer != VLSDKManager.PlayerId || VLSDKManager.CurrentPlayerGame?.Wallet is not { } wallet) return [];
        return [.. wallet.Where(entry => entry.Value > mAmounts.GetValueOrDefault(entry.Key))
            .Select(entry => new Reward { ItemId = entry.Key, Quantity = entry.Value - mAmounts.GetValueOrDefault(entry.Key) })];
    }
}
