namespace Client;

/// <summary>Refuses every rental: for currency, items can only be bought.</summary>
public sealed class CurrencyRentalHandler : IRentalHandler
{
    public RentalType Type => RentalType.Currency;

    /// <summary>
    /// Always true. If this handler were set up, <see cref="RentalManager"/> would try no other one after its refusal. At present, only
    /// <see cref="AdRentalHandler"/> is set up.
    /// </summary>
    public bool CanUseForRenting => true;

    public void Rent(string itemId, RentalOption opn, string uiName, string uiLocation, Action<bool?> callback) => callback(false);
}
