using Api;

namespace Client;

/// <summary>The player's discount on crates.</summary>
static class CrateDiscount
{
    /// <summary>The discount that applies now, or null. Its quantity is the percentage.</summary>
    public static ModItem? Current
    {
        get
        {
            var discount = GameManager.GetInstance().GetAppliedRewardMode(KnownItems.CrateDiscount);
            return discount?.ExpiryTime > VLSDKManager.ServerTimestamp ? discount : null;
        }
    }

    /// <summary>The price after the discount, rounded in the same way as on the server.</summary>
    public static int Reduce(double price)
    {
        int percentOff = Current?.Quantity ?? 0;
        double reduced = Math.Ceiling(price) * (100 - percentOff) / 100;
        return (int)Math.Round(reduced, MidpointRounding.ToEven);
    }
}
