using System.Globalization;
using Api;

namespace Client;

/// <summary>A picture and the number or word beside it, together in the middle of their place.</summary>
public sealed class AmountView : Component
{
    const float kLetter = 0.57f, kMargin = 10, kGap = 6;

    [Field] Image mIcon = null!;
    [Field] Label mAmount = null!;

    /// <summary>As many places as there are things; the others are hidden.</summary>
    public static void Fill(List<AmountView> places, IReadOnlyList<Reward> rewards)
    {
        // all at once: each is as wide as its share
        for (int i = 0; i < places.Count; i++) places[i].Node.Active = i < rewards.Count;
        foreach (var (place, reward) in places.Zip(rewards)) place.Show(OfferGoods.IconOf(reward.ItemId), TextOf(reward, isAlone: rewards.Count == 1));
    }

    public void Show(Sprite? icon, string text)
    {
        mIcon.Node.Active = icon != null;
        mIcon.Sprite = icon;
        mAmount.Text = text;
        float iconSize = icon is null ? 0 : mIcon.Rect.Size.X + kGap;
        float textSize = Math.Min(text.Length * mAmount.Size * kLetter + kMargin, Rect.Size.X - iconSize);
        mAmount.Rect.Size = new(textSize, mAmount.Rect.Size.Y);
        mIcon.Rect.Position = new(-textSize / 2, mIcon.Rect.Position.Y);
        mAmount.Rect.Position = new(iconSize / 2, mAmount.Rect.Position.Y);
    }

    /// <summary>What something costs; false, and nothing, where it costs nothing or there is none.</summary>
    public bool ShowPrice(IPurchaseItem? item)
    {
        bool isPaid = Node.Active = item is { CurrentPrice: > 0 };
        if (isPaid) Show(item!.IsInAppPurchase ? null : OfferGoods.CoinOf(item.DefaultCurrencyType), item.GetCurrentPriceAsString(item.DefaultCurrencyType));
        return isPaid;
    }

    /// <summary>Beside other things there is no room for the name of an outfit.</summary>
    static string TextOf(Reward reward, bool isAlone) =>
        isAlone && OfferGoods.SkinOf(reward.ItemId) is { } skin
            ? ScriptLocalization.Get(skin.Name)
            : reward.Quantity.ToString("N0", CultureInfo.InvariantCulture);
}
