using Api;

namespace Client;

/// <summary>What the player can spend in the pretend store, so that nothing is held before him that he can't buy while it runs.</summary>
static class PocketMoney
{
    const int kCents = 100;

    static readonly PlayerOwned<LookReply?> sMoney = new();

    /// <summary>Asks the store again; without an answer the last one holds.</summary>
    public static async Task Count()
    {
        if (await new PretendStoreClient(VLSDKManager.Instance.SDK.GetGRPCChannel()).Look() is { IsSuccess: true, Response: { } money }) sMoney.Value = money;
    }

    /// <summary>With what he gets before the offer ends.</summary>
    public static bool Reaches(OfferPack pack) => !pack.IsInAppPurchase || (sMoney.Value is { } money && Reaches(pack, money));

    internal static bool Reaches(OfferPack pack, LookReply money)
    {
        int comes = pack.EndTime > money.RefillTime ? money.RefillCents : 0;
        return Math.Round(pack.CurrentPrice * kCents) <= money.Cents + comes;
    }
}
