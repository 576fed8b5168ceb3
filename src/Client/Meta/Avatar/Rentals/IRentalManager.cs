namespace Client;

/// <summary>Lends things, and tells which the player has for a while.</summary>
public interface IRentalManager
{
    /// <summary>Tries the ways to pay in that order. The callback is answered once, with null if the player thought better of it.</summary>
    void RentItem(string id, RentalType[] allowedRentalTypes, string uiName, string uiLocation, Action<bool?> callback);

    /// <summary>Not while it is rented.</summary>
    bool CanRent(string itemId);
    void Init();

    /// <summary>Every new record: its rentals are watched until they end, by the server's clock.</summary>
    void SetUpPlayerDetails(VLPlayerGame? playerGame);
    RentalDetail? GetCurrentRental(string itemId);
    RentalItem? GetRentalItem(string id);
    bool IsRented(string itemId);
    IEnumerable<RentalDetail> GetActiveRentals();

    /// <summary>A newer list of what can be rented has come.</summary>
    void RefreshData();
}
