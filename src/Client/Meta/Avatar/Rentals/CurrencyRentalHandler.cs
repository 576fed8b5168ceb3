namespace Client;

/// <summary>Refuses every rental: for currency, items can only be bought.</summary>
public sealed class CurrencyRentalHandler : IRentalHandler
{
    public RentalType Type => RentalType.Currency;

    /// <summary>Always true, so <see cref="RentalManager"/> asks this handler and tries no other one after its refusal.</summary>
    public bool CanUseForRenting => true;

    public void Rent(string itemId, RentalOption opn, string uiName, string uiLocation, Action<bool?> callback) => callback(false);
}
