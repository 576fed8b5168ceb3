using Api;

namespace Client;

/// <summary>The player's balance in the pretend store, and which offers it is enough for.</summary>
static class PocketMoney
{
    const int kCentsPerDollar = 100;

    static readonly PlayerOwned<LookReply?> sMoney = new();

    /// <summary>Fetches the balance. Without a response the last known one stays.</summary>
    public static async Task FetchBalance()
    {
        var store = new PretendStoreClient(VLSDKManager.Instance.SDK.GetGRPCChannel());
        if (await store.FetchPocketMoney() is { IsSuccess: true, Response: { } money }) sMoney.Value = money;
    }

    /// <summary>
    /// Whether the player can afford the offer before it ends, including the next pocket money; false while the balance is unknown. Always true for offers
    /// that cost no pocket money.
    /// </summary>
    public static bool CanAfford(OfferPack pack) => !pack.IsInAppPurchase || (sMoney.Value is { } money && CanAfford(pack, money));

    internal static bool CanAfford(OfferPack pack, LookReply money)
    {
        int refill = pack.EndTime > money.RefillTime ? money.RefillCents : 0;
        return Math.Round(pack.CurrentPrice * kCentsPerDollar) <= money.Cents + refill;
    }
}
