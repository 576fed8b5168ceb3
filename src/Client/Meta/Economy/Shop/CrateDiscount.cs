using Api;

namespace Client;

/// <summary>The player's discount on crates.</summary>
static class CrateDiscount
{
    public static ModItem? Current =>
        GameManager.GetInstance().GetAppliedRewardMode(KnownItems.CrateDiscount) is { } mod && mod.ExpiryTime > VLSDKManager.ServerTimestamp ? mod : null;

    /// <summary>The price after the discount, rounded in the same way as on the server.</summary>
    public static int Reduce(double price) => (int)Math.Round(Math.Ceiling(price) * (100 - (Current?.Quantity ?? 0)) / 100, MidpointRounding.ToEven);
}
