namespace Client;

/// <summary>Gems are hard to come by: whatever costs some is bought only after a question that names the price.</summary>
static class GemQuestion
{
    /// <param name="buy">Follows at once where there is nothing to ask: it costs something else, or more than he has, as he will hear.</param>
    public static void Before(IPurchaseItem item, string currency, Action buy, Action leave)
    {
        double price = Math.Ceiling(item.GetCurrentPrice(currency));
        if (currency != GameElementCurrencyType.Gem || price <= 0 || price > PurchaseManager.Instance.GetWalletDetails(currency)
            || QZPopUpManager.Instance is not { } popups)
        {
            buy();
            return;
        }
        string question = ScriptLocalization.Format("GEM_QUESTION", ScriptLocalization.Get(item.Name != "" ? item.Name : item.Description), price);
        popups.ShowDefaultAlertDialog(question, leave, buy, ScriptLocalization.Get("BUY"), leave, QZ_UI_Screen_Strings.CANCEL);
    }
}
