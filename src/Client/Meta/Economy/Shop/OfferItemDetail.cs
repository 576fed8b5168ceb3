using QZ_MiniTasks;
using Quorrels.UI.Screens;
using VelMora.UI;

namespace Client;

/// <summary>Base class for shop stalls that sell an offer or a crate.</summary>
public abstract class OfferItemDetail : BaseCellView
{
    protected const string kShop = "Shop_Screen";

    /// <summary>Styles of the button for free items, prices in gold or gems, prices in dollars, and items that are already claimed.</summary>
    protected const string kFree = "good", kGameMoney = "primary", kDollars = "good", kClaimed = "off";

    [Field] protected Label m_itemNameTxt = null!;
    [Field] Button mBuy = null!;
    [Field] AmountView mPrice = null!;

    /// <summary>Runs the action of the buy button. <see cref="mBuy"/> is the same button, and sets its look.</summary>
    [Field] CustomButtonView m_purchaseButton = null!;
    [Field] protected CustomButtonView infoBtn = null!;

    bool mIsBuying;

    protected static GameManager Game => GameManager.GetInstance();

    protected string m_itemId { get; private set; } = "";

    /// <summary>The offer that the stall sells. On a <see cref="CrateStand"/>, <see cref="OfferPack.Exists"/> is false.</summary>
    protected OfferPack Pack => Game.GameOfferManager?.GetOfferPack(m_itemId) ?? default;

    protected override void OnCreated()
    {
        m_purchaseButton.Init(text: "", AudioClipHandler.ClickBuy, OnPurchaseButtonClicked);
        infoBtn.Init(text: "", AudioClipHandler.ClickDefault, OnInfoClicked);
    }

    public void SetOfferItemDetails(string itemId)
    {
        m_itemId = itemId;
        Refresh();
    }

    /// <summary>Buys the item. Calls back when the purchase has succeeded, failed or been cancelled.</summary>
    protected virtual void Buy(Action<bool> done) =>
        ShopCounter.OfferPurchase(Pack, new UIInteractionData(uiName: kShop, eventLocation: kShop, uiAction: "Click"), WalletFlight.From(Node), done);

    protected virtual void CardInfo()
    {
        if (Pack is { Exists: true } pack) OfferPopup.Open(pack, location: kShop, action: "Info_Click", type: "Offers");
    }

    protected void SetPrice(string text, Sprite? icon, string style, bool canBuy = true)
    {
        mPrice.Show(icon, text);
        mBuy.Style = style;
        mBuy.Interactable = canBuy && !mIsBuying;
    }

    protected static Sprite? Coin(string currency) => OfferGoods.CoinOf(currency);

    void OnPurchaseButtonClicked()
    {
        if (mIsBuying || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        mIsBuying = true;
        mBuy.Interactable = false;
        Buy(_ =>
        {
            mIsBuying = false;
            if (this.IsAlive()) Refresh();
        });
    }

    void OnInfoClicked()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) CardInfo();
    }
}
