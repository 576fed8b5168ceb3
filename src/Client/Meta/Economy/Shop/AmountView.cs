using System.Globalization;
using Api;

namespace Client;

/// <summary>An icon with a number or text beside it, centred together.</summary>
public sealed class AmountView : Component
{
    /// <summary>Average width of a letter, as a share of the font size.</summary>
    const float kLetterWidth = 0.57f;
    const float kMargin = 10, kGap = 6;

    [Field] Image mIcon = null!;
    [Field] Label mAmount = null!;

    /// <summary>Shows one reward in each view, and hides the views that are left over.</summary>
    public static void Fill(List<AmountView> views, IReadOnlyList<Reward> rewards)
    {
        // All views are shown or hidden before they are filled, since the visible ones share the width.
        for (int i = 0; i < views.Count; i++) views[i].Node.Active = i < rewards.Count;
        bool isAlone = rewards.Count == 1;
        foreach (var (view, reward) in views.Zip(rewards)) view.Show(OfferGoods.IconOf(reward.ItemId), TextOf(reward, isAlone));
    }

    public void Show(Sprite? icon, string text)
    {
        mIcon.Node.Active = icon != null;
        mIcon.Sprite = icon;
        mAmount.Text = text;
        float iconWidth = icon is null ? 0 : mIcon.Rect.Size.X + kGap;
        float fullTextWidth = text.Length * mAmount.Size * kLetterWidth + kMargin;
        float textWidth = Math.Min(fullTextWidth, Rect.Size.X - iconWidth);
        mAmount.Rect.Size = new(textWidth, mAmount.Rect.Size.Y);
        // Both are placed by their middles, so that icon and text are centred together.
        mIcon.Rect.Position = new(-textWidth / 2, mIcon.Rect.Position.Y);
        mAmount.Rect.Position = new(iconWidth / 2, mAmount.Rect.Position.Y);
    }

    /// <summary>Shows the price of an item. Without a price, hides the view and returns false.</summary>
    public bool ShowPrice(IPurchaseItem? item)
    {
        bool hasPrice = item is { CurrentPrice: > 0 };
        Node.Active = hasPrice;
        if (!hasPrice) return false;
        string currency = item!.DefaultCurrencyType;
        var coin = item.IsInAppPurchase ? null : OfferGoods.CoinOf(currency);
        Show(coin, item.GetCurrentPriceAsString(currency));
        return true;
    }

    /// <summary>The amount, or the name of an outfit if it is the only reward. Beside others there is no room for a name.</summary>
    static string TextOf(Reward reward, bool isAlone)
    {
        if (isAlone && OfferGoods.SkinOf(reward.ItemId) is { } skin) return ScriptLocalization.Get(skin.Name);
        return reward.Quantity.ToString("N0", CultureInfo.InvariantCulture);
    }
}
