namespace Client;

/// <summary>Asks players for confirmation before they spend gems, which are hard to get, and tells them if they have too few.</summary>
static class GemQuestion
{
    [Sprite] const string kKeen = "alert_buy", kWorried = "alert_question";

    /// <summary>Asks the player to confirm a purchase that costs gems. Other purchases go on without a question.</summary>
    /// <param name="buy">Called when the player agrees. Called without a question if the item costs no gems, or more than they have.</param>
    /// <param name="question">Replaces the usual question if the player should know more than the price.</param>
    public static void Before(IPurchaseItem item, string currency, Action buy, Action leave, string? question = null)
    {
        double price = Math.Ceiling(item.GetCurrentPrice(currency));
        bool costsGems = currency == GameElementCurrencyType.Gem && price > 0;
        // If the player has too few gems, the purchase fails, and they are told why.
        if (!costsGems || price > PurchaseManager.Instance.GetWalletDetails(currency) || QZPopUpManager.Instance == null)
        {
            buy();
            return;
        }
        string name = item.Name != "" ? item.Name : item.Description;
        question ??= ScriptLocalization.Format("GEM_QUESTION", ScriptLocalization.Get(name), price);
        Ask(question, buy, ScriptLocalization.Get("BUY"), leave, QZ_UI_Screen_Strings.CANCEL);
    }

    /// <summary>Asks the player to confirm a purchase.</summary>
    public static void Ask(string question, Action buy, string yes, Action leave, string no) => Show(kKeen, question, buy, yes, leave, no, back: leave);

    /// <summary>Tells the player that they have too few gems, beside a worried figure, and offers a way to get more.</summary>
    /// <param name="back">Called if the player goes back without choosing a button; by default <paramref name="leave"/>.</param>
    public static void TellTooFewGems(string message, Action getMore, string yes, Action leave, string no, Action? back = null) =>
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
