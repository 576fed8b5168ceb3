namespace Client;

/// <summary>One way to shorten the wait for a crate.</summary>
public interface ISpeedUpService
{
    SpeedupType Type { get; }
    bool IsInitialized { get; }
    bool CanPurchase { get; }
    int Progress { get; }
    string ItemId { get; }

    /// <summary>Price in gems for skipping the wait, or the number of ads allowed; -1 if unknown.</summary>
    int GetSpeedUpCost(long durationInSecs);
    int GetSpeedUpValueInSeconds();
    void PurchaseSpeedUp(int amountToSpend, Action<SpeedUpResult> callback, Dictionary<string, object?> data);
}
