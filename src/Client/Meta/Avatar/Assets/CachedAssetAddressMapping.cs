namespace Client;

/// <summary>The labels that are loaded at the start, and the location in the avatar cache where their content is kept.</summary>
public readonly record struct CachedAssetAddressMapping(List<string> addresses, string cacheLocationLabel);
