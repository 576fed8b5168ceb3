namespace Client;

/// <summary>The labels that are loaded at the start into one place of the figures' cache.</summary>
public readonly record struct CachedAssetAddressMapping(List<string> addresses, string cacheLocationLabel);
