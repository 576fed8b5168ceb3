namespace Client;

/// <summary>Keeps figures and their animators once they were loaded, so that the next who asks gets them at once.</summary>
sealed class AvatarAssetCache(List<CachedAssetAddressMapping> m_cache)
{
    readonly Dictionary<string, List<object>> m_cachedObjects = [];

    /// <summary>Begins afresh and loads one label after the other; false if one of them failed.</summary>
    public async Task<bool> Fill()
    {
        bool isWhole = true;
        m_cachedObjects.Clear();
        foreach (var mapping in m_cache)
            foreach (var label in mapping.addresses.Where(label => !string.IsNullOrEmpty(label)))
                await AddressablesUtility.LoadAddressableByLabel<SkeletonData>(label, ListAt(mapping.cacheLocationLabel), isLoaded => isWhole &= isLoaded);
        return isWhole;
    }

    /// <summary>What is called exactly so wins over what only has the key in its name, whichever was loaded first.</summary>
    public async Task<T?> Find<T>(string key, string locationLabel) where T : class
    {
        if (key == "") return null;
        var assets = ListAt(GetCacheLocationForKey(locationLabel));
        if (Named<T>(assets, key) is { } cached) return cached;
        await AddressablesUtility.LoadAddressableByLabel<T>(key, assets);
        return Named<T>(assets, key) ?? assets.OfType<T>().FirstOrDefault(asset => Matches(asset, key));
    }

    public bool Holds(string key, string locationLabel) => GetAssetsForCacheLocation(locationLabel)?.Exists(asset => Matches(asset, key)) ?? false;

    /// <summary>All labels that no mapping knows share the place without a name.</summary>
    public string GetCacheLocationForKey(string label) => m_cache.Exists(mapping => mapping.cacheLocationLabel == label) ? label : "";

    public List<object>? GetAssetsForCacheLocation(string locationLabel) => m_cachedObjects.GetValueOrDefault(GetCacheLocationForKey(locationLabel));

    List<object> ListAt(string location) => m_cachedObjects.TryGetValue(location, out var assets) ? assets : m_cachedObjects[location] = [];

    static T? Named<T>(List<object> assets, string key) where T : class => assets.Find(asset => asset is T && AddressablesUtility.NameOf(asset) == key) as T;

    static bool Matches(object asset, string key) => AddressablesUtility.NameOf(asset).Contains(key, StringComparison.Ordinal);
}
