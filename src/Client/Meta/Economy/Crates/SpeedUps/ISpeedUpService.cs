namespace Client;

/// <summary>One way to shorten the wait for a crate.</summary>
public interface ISpeedUpService
{
    SpeedupType Type { get; }
    bool IsInitialized { get; }
    bool CanPurchase { get; }

    /// <summary>Number of ads that the player has watched for the crate. Means nothing for gems.</summary>
    int Progress { get; }
    string ItemId { get; }

    /// <summary>Price in gems for skipping the wait, or the number of ads allowed; -1 if unknown.</summary>
    int GetSpeedUpCost(long durationInSecs);

    /// <summary>Seconds by which one ad, or the item's price in gems, shortens the wait; -1 if unknown.</summary>
    int GetSpeedUpValueInSeconds();
    void PurchaseSpeedUp(int amountToSpend, Action<SpeedUpResult> callback, Dictionary<string, object?> data);
}
