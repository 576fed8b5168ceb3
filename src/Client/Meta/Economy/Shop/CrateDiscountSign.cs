using System.Globalization;
using Api;

namespace Client;

/// <summary>Shows the original price of a crate, crossed out, and the player's discount in percent.</summary>
public sealed class CrateDiscountSign : Component
{
    [Field] Label m_priceValue = null!;
    [Field] Label m_discountValue = null!;

    /// <summary>Shows and returns the discount on a crate. Without one, hides the sign and returns null.</summary>
    internal ModItem? CheckForCrateDiscount(CrateData crate)
    {
        bool costsGameMoney = crate.CurrentPrice > 0 && !crate.IsInAppPurchase;
        var discount = costsGameMoney ? CrateDiscount.Current : null;
        Node.Active = discount != null;
        if (discount is null) return null;
        // Unlike GetDiscountedPrice, this doesn't subtract the player's discount.
        string originalPrice = crate.GetCurrentPriceAsString(crate.DefaultCurrencyType);
        m_priceValue.Text = originalPrice;
        m_discountValue.Text = string.Create(CultureInfo.InvariantCulture, $"-{discount.Quantity}%");
        return discount;
    }
}
