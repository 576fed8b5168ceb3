namespace Client;

/// <summary>Lets players pay gems to end the wait for a crate. The price is proportional to the remaining time.</summary>
public sealed class GameCurrencySpeedUpService(GameElement speedUpElement) : ISpeedUpService
{
    public SpeedupType Type => SpeedupType.Gems;
    public bool IsInitialized => true;
    public bool CanPurchase => true;
    /// <summary>Not used, since only ads are counted.</summary>
    public int Progress => int.MaxValue;

    public string ItemId => speedUpElement.Id;

    public int GetSpeedUpCost(long durationInSecs)
    {
        int secondsPerPrice = speedUpElement.Value;
        if (secondsPerPrice <= 0) return -1; // unknown
        double gems = (double)durationInSecs * (int)speedUpElement.DefaultPrice / secondsPerPrice;
        return (int)Math.Ceiling(gems);
    }

    public int GetSpeedUpValueInSeconds() => speedUpElement.Value;

    /// <param name="amountToSpend">Price in gems; 0 for a crate that can be opened at once for free.</param>
    public void PurchaseSpeedUp(int amountToSpend, Action<SpeedUpResult> callback, Dictionary<string, object?> data)
    {
        PurchaseManager.Instance.Purchase(new PurchaseRequestArgs
        {
            itemId = ItemId,
            itemName = "SPEEDUP",
            spendAmount = amountToSpend,
            currencyTypeUsed = amountToSpend > 0 ? speedUpElement.DefaultCurrencyType : GameElementCurrencyType.CUSTOM,
            context = data,
            callback = OnPurchased,
        }, data.GetValueOrDefault("via") as string ?? "");

        void OnPurchased(PurchaseResponse response)
        {
            var rewards = response.IsSuccess ? response.ItemResponse!.Rewards : null;
            callback(new SpeedUpResult(response.IsSuccess, response.FailureReason, rewards));
        }
    }
}
