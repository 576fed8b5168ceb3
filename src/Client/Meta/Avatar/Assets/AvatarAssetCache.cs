namespace Client;

/// <summary>Keeps figures and animators that have been loaded.</summary>
/// <param name="m_cache">Which labels are kept at which location of the cache.</param>
sealed class AvatarAssetCache(List<CachedAssetAddressMapping> m_cache)
{
    /// <summary>The loaded assets by their location.</summary>
    readonly Dictionary<string, List<object>> m_cachedObjects = [];

    /// <summary>Clears the cache, then loads all labels of its mappings. Returns false if one of them failed.</summary>
    public async Task<bool> Fill()
    {
        bool isComplete = true;
        m_cachedObjects.Clear();
        // Only figures are loaded in advance, so all labels are theirs.
        foreach (var mapping in m_cache)
            foreach (var label in mapping.addresses.Where(label => !string.IsNullOrEmpty(label)))
                await AddressablesUtility.LoadAddressableByLabel<SkeletonData>(label, ListAt(mapping.cacheLocationLabel), OnLoaded);
        return isComplete;

        void OnLoaded(bool isLoaded) => isComplete &= isLoaded;
    }

    /// <summary>Finds an asset, and loads it if necessary. An exact name wins over one that only contains the key.</summary>
    public async Task<T?> Find<T>(string key, string locationLabel) where T : class
    {
        if (key == "") return null;
        var assets = ListAt(GetCacheLocationForKey(locationLabel));
        if (Named<T>(assets, key) is { } cached) return cached;
        // This adds what it finds to the cached assets.
        await AddressablesUtility.LoadAddressableByLabel<T>(key, assets);
        return Named<T>(assets, key) ?? assets.OfType<T>().FirstOrDefault(asset => Matches(asset, key));
    }

    public bool Holds(string key, string locationLabel) => GetAssetsForCacheLocation(locationLabel)?.Exists(asset => Matches(asset, key)) ?? false;

    /// <summary>Returns the location in which assets with this label are kept. Labels without a mapping share one location, whose name is empty.</summary>
    public string GetCacheLocationForKey(string label) => m_cache.Exists(mapping => mapping.cacheLocationLabel == label) ? label : "";

    public List<object>? GetAssetsForCacheLocation(string locationLabel) => m_cachedObjects.GetValueOrDefault(GetCacheLocationForKey(locationLabel));

    List<object> ListAt(string location)
    {
        m_cachedObjects.TryAdd(location, []);
        return m_cachedObjects[location];
    }

    static T? Named<T>(List<object> assets, string key) where T : class => assets.Find(asset => asset is T && AddressablesUtility.NameOf(asset) == key) as T;

    static bool Matches(object asset, string key) => AddressablesUtility.NameOf(asset).Contains(key, StringComparison.Ordinal);
}
