namespace Client;

/// <summary>Refuses every rental: for currency, items can only be bought.</summary>
public sealed class CurrencyRentalHandler : IRentalHandler
{
    public RentalType Type => RentalType.Currency;

    /// <summary>Always true, so <see cref="RentalManager"/> would try no other handler after it. The game only uses <see cref="AdRentalHandler"/>.</summary>
    public bool CanUseForRenting => true;

    public void Rent(string itemId, RentalOption opn, string uiName, string uiLocation, Action<bool?> callback) => callback(false);
}
