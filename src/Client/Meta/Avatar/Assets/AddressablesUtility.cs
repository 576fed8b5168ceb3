namespace Client;

/// <summary>Loads all content that carries a label into a list of the caller's. Nothing is ever sorted out or released.</summary>
public static class AddressablesUtility
{
    /// <summary>Never fails. A label that nobody knows loads nothing and reports nothing; one of which nothing can be read reports false.</summary>
    public static async Task LoadAddressableByLabel<T>(string label, List<T> list, Action<bool>? onResult = null) where T : class =>
        list.AddRange(await LoadLabel<T>(label, onResult));

    /// <summary>The same for a list that holds content of several kinds.</summary>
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

    /// <summary>Makes one after the other; what is neither a node nor carries that component is listed as null.</summary>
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

    /// <summary>Each picture of ours is a sheet of one.</summary>
    public static async Task LoadSpriteSheetAddressableByLabel(string label, List<Sprite[]> sheets)
    {
        foreach (var sprite in await Content.LoadAll<Sprite>(label) ?? []) sheets.Add([sprite]);
    }

    /// <summary>By this name content of any kind is looked for.</summary>
    public static string NameOf(object asset) => asset switch
    {
        SkeletonData figure => figure.Name,
        AnimatorData states => states.Name,
        Sprite picture => picture.Name,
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
