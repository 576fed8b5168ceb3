namespace Client;

/// <summary>A button that shows a price and can make the purchase.</summary>
public sealed class PurchaseButtonView : CustomButtonView
{
    [Field] PurchaseScript? m_purchase;

    public override void Init(string? text, Action? onClick, Sprite? icon = null)
    {
        base.Init(text, onClick, icon);
        // The base class shows a plain text. Here it may be a price.
        SetButtonWithIcon(text ?? "", icon);
    }

    public override void SetButtonWithIcon(string text, Sprite? icon) => ShowPrice(text, icon);

    /// <param name="caption">Term of the caption above the text. By default, a price has the caption BUY, and other texts have none.</param>
    public void ShowPrice(string text, Sprite? coin, string? caption = null) => btn.ShowPrice(text, coin, caption);

    public void CheckAndPurchasePart(GameElement item, string itemName, PurchaseCallback purchaseCallback, string via = "") =>
        m_purchase?.CheckAndPurchasePart(item, itemName, purchaseCallback, via);

    public void ShowInsufficientFundsPopup(string currencyType) => m_purchase?.ShowInsufficientFundsPopup(currencyType);

    public void ShowGoldAlert(int amountNeeded, string currencyType)
    {
        if (m_purchase?.HasEnoughGemForGold(amountNeeded) == true) m_purchase.ShowGoldAlert(amountNeeded, currencyType);
        else ShowInsufficientFundsPopup(currencyType);
    }
}
