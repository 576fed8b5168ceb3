namespace Client;

/// <summary>Ends the wait for a crate for gems. The price is proportional to the remaining time.</summary>
public sealed class GameCurrencySpeedUpService(GameElement speedUpElement) : ISpeedUpService
{
    public SpeedupType Type => SpeedupType.Gems;
    public bool IsInitialized => true;
    public bool CanPurchase => true;
    public int Progress => int.MaxValue;
    public string ItemId => speedUpElement.Id;

    public int GetSpeedUpCost(long durationInSecs) =>
        speedUpElement.Value > 0 ? (int)Math.Ceiling((double)durationInSecs * (int)speedUpElement.DefaultPrice / speedUpElement.Value) : -1;

    public int GetSpeedUpValueInSeconds() => speedUpElement.Value;

    /// <param name="amountToSpend">Price in gems; 0 for a crate that can be opened at once for free.</param>
    public void PurchaseSpeedUp(int amountToSpend, Action<SpeedUpResult> callback, Dictionary<string, object?> data) =>
        PurchaseManager.Instance.Purchase(new PurchaseRequestArgs
        {
            itemId = ItemId,
            itemName = "SPEEDUP",
            spendAmount = amountToSpend,
            currencyTypeUsed = amountToSpend > 0 ? speedUpElement.DefaultCurrencyType : GameElementCurrencyType.CUSTOM,
            context = data,
            callback = response => callback(new SpeedUpResult(response.IsSuccess,
                response.FailureReason, response.IsSuccess ? response.ItemResponse!.Rewards : null)),
        }, data.GetValueOrDefault("via") as string ?? "");
}
