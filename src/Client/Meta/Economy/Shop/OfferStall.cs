/*
 * Draws one offer from its pack: title, background, contents, tag, remaining time and price. The
 * base class stores the offer's id, calls Refresh, and handles the purchase, after which it
 * refreshes again. The same code serves stalls with different layouts, so parts that a layout
 * lacks are null and their steps are skipped.
 */
using Quorrels.UI.Screens;

namespace Client;

/// <summary>Shop stall of an offer, for example an outfit, a bundle or the golden pass.</summary>
public sealed class OfferStall : OfferItemDetail
{
    [Field] Image m_offerBg = null!;
    [Field] Image? mStripes;
    [Field] Skeleton? mHero;
    [Field] Image? m_offerIcon;

    /// <summary>Position and scale of the icon beside a figure. Null if the stall has no room for both.</summary>
    [Field] Node? mIconBeside;
    [Field] Image? m_offerTag;
    [Field] Label? m_offerText;
    [Field] List<AmountView> mGoods = [];
    [Field] Node m_offerTimeObj = null!;
    [Field] EventCountDownTimer m_offerTextTime = null!;

    public override void Refresh()
    {
        // If the offer can't be found, Pack is a default value whose Exists is false, and the
        // stall stays as it was.
        if (Pack is not { Exists: true, PackCustomData: { } look } pack) return;
        m_itemNameTxt.Text = ScriptLocalization.Get(pack.Title).ToUpperInvariant();
        IconManager.Instance.DownloadAndSetIconSprite(look.BackgroundElement?.StoreBg, m_offerBg);
        if (mStripes != null) mStripes.Color = IconManager.Instance.GetStoreCardColorData(look.Rarity).MiddleColor;
        SetItemIcon(pack, look);
        ShowTag(look);
        m_offerTimeObj.Active = look.ShowOfferTime || look.showTimer;
        if (m_offerTimeObj.Active) m_offerTextTime.SetEventCountDownTimer(pack.EndTime, EventCountDownTimer.kNoCaption);
        string currency = pack.DefaultCurrencyType;
        // Checked first, so an offer that costs nothing is shown as free whichever way it is sold.
        if (pack.CurrentPrice <= 0) SetPrice(QZ_UI_Screen_Strings.FREE, icon: null, style: kFree);
        else if (pack.IsInAppPurchase) SetPrice(pack.GetCurrentPriceAsString(currency), icon: null, style: kDollars);
        else SetPrice(pack.GetCurrentPriceAsString(currency), Coin(currency), style: kGameMoney);
    }

    protected override void CardInfo()
    {
        // The pass has its own popup. Without pack data the comparison fails, and the base method
        // then checks whether the offer exists.
        if (Pack.PackCustomData?.ItemType == OfferPopupManager.bpId) PumblePassPopup.Open();
        else base.CardInfo();
    }

    /// <summary>Shows the contents of the offer. The first hero or outfit is shown on an animated figure.</summary>
    void SetItemIcon(OfferPack pack, OfferPackCustomData look)
    {
        // Comes before the check below, so that stalls without a figure or icon still list their
        // goods.
        AmountView.Fill(mGoods, pack.Rewards);
        if (mHero is null || m_offerIcon is null) return;
        // Stops at the first reward with a figure; null if no reward has one, as with gold alone.
        string? figure = pack.Rewards.Select(reward => OfferGoods.FigureOf(reward.ItemId)).FirstOrDefault(skin => skin != null);
        mHero.Node.Active = figure != null;
        if (figure != null) mHero.Wear(figure);
        bool isIconAlone = figure is null;
        // An outfit with 500 gold shows figure and icon if the layout has room; an outfit alone
        // shows only the figure.
        bool isIconBesideFigure = !isIconAlone && mIconBeside != null && pack.Rewards.Count > 1;
        m_offerIcon.Node.Active = isIconAlone || isIconBesideFigure;
        IconManager.Instance.DownloadAndSetIconSprite(look.BackgroundElement?.StoreIcon, m_offerIcon);
        if (mIconBeside is null) return;
        // Sets the place and scale in both cases, since an earlier Refresh may have moved the icon
        // beside a figure.
        m_offerIcon.Node.Position = isIconAlone ? default : mIconBeside.Position;
        m_offerIcon.Node.Scale = isIconAlone ? Vector2.One : mIconBeside.Scale;
    }

    void ShowTag(OfferPackCustomData look)
    {
        if (m_offerTag is null || m_offerText is null) return;
        // An exclusive offer shows its own text instead of the usual tag; if the chosen text is
        // empty, the tag is hidden.
        string tag = look.IsExclusive ? look.ExclusiveText : look.Tag;
        m_offerTag.Node.Active = tag.Length > 0;
        m_offerTag.Sprite = IconManager.Instance.GetOfferImages((int)Rarity.Parse(look.Rarity));
        m_offerText.Text = ScriptLocalization.Get(tag).ToUpperInvariant();
    }
}
