using System.Globalization;
using Api;

namespace Client;

/// <summary>The crossed-out price of a crate, and how much less the player pays.</summary>
public sealed class CrateDiscountSign : Component
{
    [Field] Label m_priceValue = null!;
    [Field] Label m_discountValue = null!;

    /// <summary>Answers the discount; null if that crate has none, and then nothing is shown.</summary>
    internal ModItem? CheckForCrateDiscount(CrateData crate)
    {
        var discount = crate.CurrentPrice > 0 && !crate.IsInAppPurchase ? CrateDiscount.Current : null;
        Node.Active = discount != null;
        if (discount is null) return null;
        m_priceValue.Text = crate.GetCurrentPriceAsString(crate.DefaultCurrencyType);
        m_discountValue.Text = string.Create(CultureInfo.InvariantCulture, $"-{discount.Quantity}%");
        return discount;
    }
}
