namespace Client;

/// <summary>A product of the pretend store and its price.</summary>
public sealed record StoreProduct(string Id, double LocalizedPrice, string LocalizedPriceString, string IsoCurrencyCode);
