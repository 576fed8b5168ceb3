namespace Client;

/// <summary>The pretend store's own entry for something that it sells.</summary>
public sealed record StoreProduct(string Id, double LocalizedPrice, string LocalizedPriceString, string IsoCurrencyCode);
