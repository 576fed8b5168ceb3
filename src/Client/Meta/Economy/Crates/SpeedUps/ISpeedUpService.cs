namespace Client;

/// <summary>One way to shorten the wait for a crate.</summary>
public interface ISpeedUpService
{
    SpeedupType Type { get; }
    bool IsInitialized { get; }
    bool CanPurchase { get; }
    int Progress { get; }
    string ItemId { get; }

    /// <summary>Gems for so long a wait, or the clips allowed; -1 if unknown.</summary>
    int GetSpeedUpCost(long durationInSecs);
    int GetSpeedUpValueInSeconds();
    void PurchaseSpeedUp(int amountToSpend, Action<SpeedUpResult> callback, Dictionary<string, object?> data);
}
