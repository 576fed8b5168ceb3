namespace Client;

/// <summary>Rents items, and knows which ones the player has rented.</summary>
public interface IRentalManager
{
    /// <summary>
    /// Rents an item with the first kind of payment that is available. The callback is called once: true if the item was rented, false if that failed,
    /// null if the player cancelled.
    /// </summary>
    void RentItem(string id, RentalType[] allowedRentalTypes, string uiName, string uiLocation, Action<bool?> callback);

    /// <summary>Whether the item is for rent, and the player isn't renting it at present.</summary>
    bool CanRent(string itemId);
    void Init();

    /// <summary>Reads the rentals from a new version of the player's data, and starts timers for those that haven't expired.</summary>
    void SetUpPlayerDetails(VLPlayerGame? playerGame);
    RentalDetail? GetCurrentRental(string itemId);
    RentalItem? GetRentalItem(string id);
    bool IsRented(string itemId);
    IEnumerable<RentalDetail> GetActiveRentals();

    /// <summary>Reads the list of items that can be rented.</summary>
    void RefreshData();
}
