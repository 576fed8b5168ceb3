/*
 * Fills a popup from the offer pack that the pushed data holds under "offerPack": OnSetup connects
 * the buttons, then OnPush writes the texts and makes one card for each reward. Both buttons close
 * the popup.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows an offer with all its items, and a button to the shop.</summary>
/// <remarks>Unused: offers are shown in <see cref="Quorrels.UI.Screens.OfferPopup"/>.</remarks>
public sealed class OfferPackPopup : PopUp
{
    [Field] Label m_headerTxt = null!;
    [Field] Label m_msgTxt = null!;
    [Field] Button m_purchaseBtn = null!;
    [Field] Button m_closeBtn = null!;
    [Field] Node mGoods = null!;
    [Field] Template mCard = null!;

    public override void OnSetup()
    {
        m_purchaseBtn.WhenPressed(AudioClipHandler.ClickPositive, Purchase);
        m_closeBtn.Tapped += Hide;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        InitPopup(data.Get<OfferPack>("offerPack"));
    }

    public override void OnPop() => PopFinished();

    void InitPopup(OfferPack offerPack)
    {
        // The offer holds keys of texts, not the texts themselves. The invariant upper case
        // doesn't vary with the device's culture, as "i" would in Turkish.
        m_headerTxt.Text = ScriptLocalization.Get(offerPack.Title).ToUpperInvariant();
        m_msgTxt.Text = ScriptLocalization.Get(offerPack.Description);
        foreach (var reward in offerPack.Rewards)
        {
            var rarity = Rarity.Parse(GameElementManager.GetGameElementById(reward.ItemId)?.Rarity);
            var card = mCard.Make(mGoods).Get<RewardCard>()!;
            card.Show(rarity, RewardLook.PictureOf(reward), RewardLook.NameOf(reward), RewardLook.AmountOf(reward));
        }
    }

    /// <summary>
    /// Despite its name, this buys nothing: it closes the popup and opens the shop at its offers.
    /// </summary>
    void Purchase()
    {
        Hide();
        OfferShopScreen.Open(ShopStreet.kOffer);
    }

    void Hide() => UIManager.Instance.CloseScreenById(id.name);
}
