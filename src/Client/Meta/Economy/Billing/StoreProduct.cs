namespace Client;

/// <summary>What the pretend store knows of something that it sells.</summary>
/// <param name="Kind">"c" can be bought again and again, all else once.</param>
public sealed record StoreProduct(string Id, string Kind, double LocalizedPrice, string LocalizedPriceString, string IsoCurrencyCode);
