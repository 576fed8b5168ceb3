using QZ_MiniTasks;
using VelMora.UI;

namespace Client;

/// <summary>A stall of the shop: its goods, and the button that sells them.</summary>
public abstract class OfferItemDetail : BaseCellView
{
    protected const string kFree = "good", kGameMoney = "primary", kDollars = "good", kClaimed = "off";

    [Field] protected Label m_itemNameTxt = null!;
    [Field] Button mBuy = null!;
    [Field] AmountView mPrice = null!;
    [Field] CustomButtonView m_purchaseButton = null!;
    [Field] protected CustomButtonView infoBtn = null!;

    bool mIsBuying;

    protected static GameManager Game => GameManager.GetInstance();

    protected string m_itemId { get; private set; } = "";

    protected override void OnCreated()
    {
        m_purchaseButton.Init("", AudioClipHandler.ClickBuy, OnPurchaseButtonClicked);
        infoBtn.Init("", AudioClipHandler.ClickDefault, OnInfoClicked);
    }

    public void SetOfferItemDetails(string itemId)
    {
        m_itemId = itemId;
        Refresh();
    }

    /// <summary>Calls back once, when the player has it or does not want it.</summary>
    protected abstract void Buy(Action<bool> done);

    protected virtual void CardInfo() { }

    protected void SetPrice(string text, Sprite? icon, string style, bool canBuy = true)
    {
        mPrice.Show(icon, text);
        (mBuy.Style, mBuy.Interactable) = (style, canBuy && !mIsBuying);
    }

    protected static Sprite? Coin(string currency) => OfferGoods.CoinOf(currency);

    void OnPurchaseButtonClicked()
    {
        if (mIsBuying || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        (mIsBuying, mBuy.Interactable) = (true, false);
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
