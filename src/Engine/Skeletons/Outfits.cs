namespace Engine;

/// <summary>All that figures wear now: equal ones share their drawings.</summary>
static class Outfits
{
    const int kPatience = 600;

    static readonly Dictionary<Outfit.Key, Outfit> sAll = [];

    internal static Outfit Get(Outfit.Key key)
    {
        if (!sAll.TryGetValue(key, out var outfit)) sAll[key] = outfit = new(key);
        outfit.LastUsed = Renderer.Frame;
        return outfit;
    }

    /// <summary>Ends those that nobody wore for some time.</summary>
    internal static void EndFrame()
    {
        if (Renderer.Frame % 120 != 0) return;
        foreach (var (key, outfit) in sAll)
        {
            if (Renderer.Frame - outfit.LastUsed < kPatience || !outfit.IsReady) continue;
            outfit.Forget();
            sAll.Remove(key);
        }
    }

    internal static void Clear()
    {
        foreach (var outfit in sAll.Values) outfit.Forget();
        sAll.Clear();
    }
}
