using Api;

namespace Client;

/// <summary>The player's own discount on crates, while it lasts.</summary>
static class CrateDiscount
{
    public static ModItem? Current =>
        GameManager.GetInstance().GetAppliedRewardMode(KnownItems.CrateDiscount) is { } mod && mod.ExpiryTime > VLSDKManager.ServerTimestamp ? mod : null;

    /// <summary>As the server charges it.</summary>
    public static int Reduce(double price) => (int)Math.Round(Math.Ceiling(price) * (100 - (Current?.Quantity ?? 0)) / 100, MidpointRounding.ToEven);
}
