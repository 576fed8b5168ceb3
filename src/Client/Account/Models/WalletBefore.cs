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
        var gains = new List<Reward>();
        foreach (var (currency, amount) in wallet)
        {
            int gain = amount - mAmounts.GetValueOrDefault(currency);
            if (gain > 0) gains.Add(new Reward { ItemId = currency, Quantity = gain });
        }
        return gains;
    }
}
