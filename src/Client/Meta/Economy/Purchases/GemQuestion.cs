namespace Client;

/// <summary>Gems are hard to come by: whatever costs some is bought only after a question that names the price.</summary>
static class GemQuestion
{
    [Sprite] const string kKeen = "alert_buy", kWorried = "alert_question";

    /// <param name="buy">Follows at once where there is nothing to ask: it costs something else, or more than he has, as he will hear.</param>
    /// <param name="question">Where more than the price is to be known.</param>
    public static void Before(IPurchaseItem item, string currency, Action buy, Action leave, string? question = null)
    {
        double price = Math.Ceiling(item.GetCurrentPrice(currency));
        if (currency != GameElementCurrencyType.Gem || price <= 0 || price > PurchaseManager.Instance.GetWalletDetails(currency)
            || QZPopUpManager.Instance == null)
        {
            buy();
            return;
        }
        question ??= ScriptLocalization.Format("GEM_QUESTION", ScriptLocalization.Get(item.Name != "" ? item.Name : item.Description), price);
        Ask(question, buy, ScriptLocalization.Get("BUY"), leave, QZ_UI_Screen_Strings.CANCEL);
    }

    /// <summary>Somebody who would love to have it asks, in place of the worried face of other questions.</summary>
    public static void Ask(string question, Action buy, string yes, Action leave, string no) => Show(kKeen, question, buy, yes, leave, no, leave);

    /// <summary>Whoever has too few worries, and may get more.</summary>
    /// <param name="back">What the key for the way back does, if that is more than a no.</param>
    public static void TellShort(string message, Action getMore, string yes, Action leave, string no, Action? back = null) =>
        Show(kWorried, message, getMore, yes, leave, no, back ?? leave);

    static void Show(string figure, string message, Action act, string yes, Action leave, string no, Action back) =>
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(new DefaultAlertInfo
        {
            message = message,
            onClickOfPosBtn = act,
            posBtnText = yes,
            onClickOfNegBtn = leave,
            negBtnText = no,
            onCloseBtnClicked = back,
            iconSprite = Content.Get<Sprite>(figure),
        });
}
