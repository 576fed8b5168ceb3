namespace Client;

/// <summary>Loads content by label or name, and adds it to the caller's lists.</summary>
public static class AddressablesUtility
{
    /// <summary>Adds all content with a label to a list. The callback receives whether any could be loaded. It isn't called for an unknown label.</summary>
    public static async Task LoadAddressableByLabel<T>(string label, List<T> list, Action<bool>? onResult = null) where T : class =>
        list.AddRange(await LoadLabel<T>(label, onResult));

    /// <summary>
    /// Adds all content with a label to a list that also holds other types. The callback receives whether any could be loaded. It isn't called for an unknown
    /// label.
    /// </summary>
    public static async Task LoadAddressableByLabel<T>(string label, List<object> list, Action<bool>? onResult = null) where T : class =>
        list.AddRange(await LoadLabel<T>(label, onResult));

    public static Task InitByNameOrLabel<T>(string assetNameOrLabel, List<T?> createdObjs) where T : class
    {
        var locations = Content.Locate(assetNameOrLabel);
        DebugLogger.Log($"Total locations {locations.Length}");
        return CreateAssetsThenUpdateCollection(locations, createdObjs);
    }

    public static Task IniByLoadedAddress<T>(IReadOnlyList<string> locations, List<T?> createdObjs) where T : class =>
        CreateAssetsThenUpdateCollection(locations, createdObjs);

    /// <summary>
    /// Creates a node from the template at each location, and adds it to the list. If <typeparamref name="T"/> is a type of component, the node's component is
    /// added instead, or null if it has none.
    /// </summary>
    public static async Task CreateAssetsThenUpdateCollection<T>(IReadOnlyList<string> locations, List<T?> createdObjs) where T : class
    {
        foreach (var location in locations)
        {
            DebugLogger.Log($" locations {location}");
            var made = await Content.Make(location) ?? throw new InvalidOperationException($"{location} is no template");
            createdObjs.Add(made as T ?? made.Get<T>());
        }
    }

    public static Task LoadAllAssetLocationsByLabel(string label, List<string> locations)
    {
        locations.AddRange(Content.Locate(label));
        return Task.CompletedTask;
    }

    /// <summary>Adds all sprites with a label, each as a sheet of its own.</summary>
    public static async Task LoadSpriteSheetAddressableByLabel(string label, List<Sprite[]> sheets)
    {
        foreach (var sprite in await Content.LoadAll<Sprite>(label) ?? []) sheets.Add([sprite]);
    }

    /// <summary>The name by which an asset is found; empty for an unknown kind.</summary>
    public static string NameOf(object asset) => asset switch
    {
        SkeletonData figure => figure.Name,
        AnimatorData states => states.Name,
        Sprite sprite => sprite.Name,
        Template template => template.Name,
        Sound sound => sound.Name,
        _ => "",
    };

    static async Task<T[]> LoadLabel<T>(string label, Action<bool>? onResult) where T : class
    {
        if (Content.Locate(label).Length == 0) return [];
        var loaded = await Content.LoadAll<T>(label) ?? [];
        onResult?.Invoke(loaded.Length > 0);
        if (loaded.Length > 0) DebugLogger.Log($"{label} assets loaded successfully.");
        else DebugLogger.LogError($"{label} loading failed.");
        return loaded;
    }
}
