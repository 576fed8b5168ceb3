namespace Client;

/// <summary>Gems are hard to come by: whatever costs some is bought only after a question that names the price.</summary>
static class GemQuestion
{
    /// <param name="buy">Follows at once where there is nothing to ask: it costs something else, or more than he has, as he will hear.</param>
    public static void Before(IPurchaseItem item, string currency, Action buy, Action leave)
    {
        double price = Math.Ceiling(item.GetCurrentPrice(currency));
        if (currency != GameElementCurrencyType.Gem || price <= 0 || price > PurchaseManager.Instance.GetWalletDetails(currency)
            || QZPopUpManager.Instance == null)
        {
            buy();
            return;
        }
        string name = ScriptLocalization.Get(item.Name != "" ? item.Name : item.Description);
        Ask(ScriptLocalization.Format("GEM_QUESTION", name, price), buy, ScriptLocalization.Get("BUY"), leave, QZ_UI_Screen_Strings.CANCEL);
    }

    /// <summary>Somebody who would love to have it asks, in place of the worried face of other questions.</summary>
    public static void Ask(string question, Action buy, string yes, Action leave, string no)
    {
        var info = new DefaultAlertInfo
        {
            message = question,
            onClickOfPosBtn = buy,
            posBtnText = yes,
            onClickOfNegBtn = leave,
            negBtnText = no,
            onCloseBtnClicked = leave,
            iconSprite = Content.Get<Sprite>("alert_buy"),
        };
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(info);
    }
}
