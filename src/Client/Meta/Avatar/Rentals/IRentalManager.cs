namespace Client;

/// <summary>Rents items, and knows which ones the player has rented.</summary>
public interface IRentalManager
{
    /// <summary>
    /// Rents an item, and uses the first kind of payment that is available. The callback is called once: true if the item was rented, false if that
    /// failed, null if the player cancelled.
    /// </summary>
    void RentItem(string id, RentalType[] allowedRentalTypes, string uiName, string uiLocation, Action<bool?> callback);

    /// <summary>Whether the item can be rented. False while the player already rents it.</summary>
    bool CanRent(string itemId);
    void Init();

    /// <summary>Called with each new version of the player's data. Starts a timer for each rental in it, by the server's clock.</summary>
    void SetUpPlayerDetails(VLPlayerGame? playerGame);
    RentalDetail? GetCurrentRental(string itemId);
    RentalItem? GetRentalItem(string id);
    bool IsRented(string itemId);
    IEnumerable<RentalDetail> GetActiveRentals();

    /// <summary>Reads the list of items for rent again, after a newer one has arrived.</summary>
    void RefreshData();
}
