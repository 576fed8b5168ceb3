namespace Client;

/// <summary>Rents items for one kind of payment.</summary>
public interface IRentalHandler
{
    RentalType Type { get; }

    /// <summary>Rents an item. The callback is called once: true if the item was rented, false if that failed, null if the player cancelled.</summary>
    void Rent(string itemId, RentalOption opn, string uiName, string uiLocation, Action<bool?> callback);
    bool CanUseForRenting { get; }
}
