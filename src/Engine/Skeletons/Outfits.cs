using SkiaSharp;

namespace Engine;

/// <summary>The outfits in memory. Figures that look the same in the same size share one.</summary>
static class Outfits
{
    static readonly Dictionary<Outfit.Key, Outfit> sAll = [];

    internal static Outfit Get(Outfit.Key key)
    {
        if (!sAll.TryGetValue(key, out var outfit)) sAll[key] = outfit = new(key);
        outfit.LastUsed = Renderer.Frame;
        return outfit;
    }

    /// <summary>
    /// Finds the same outfit in another size that is ready to be shown; null if there is none yet. Starts to upload those that aren't ready, so that a later
    /// call can find them.
    /// </summary>
    internal static Outfit? FindOrUploadInAnotherSize(Outfit outfit, GRContext? context)
    {
        foreach (var other in sAll.Values)
        {
            if (other == outfit || !other.LooksLike(outfit)) continue;
            bool canBeShown = other.RequestUpload(context);
            if (canBeShown) return other;
        }
        return null;
    }

    /// <summary>Releases outfits that were not used for some time.</summary>
    internal static void Sweep()
    {
        foreach (var (key, outfit) in sAll)
        {
            if (!ImageCleanup.IsStale(outfit.LastUsed) || outfit.IsBeingDrawn) continue;
            outfit.Forget();
            // Entries of a dictionary may be removed during the loop.
            sAll.Remove(key);
        }
    }

    internal static void Clear()
    {
        foreach (var outfit in sAll.Values) outfit.Forget();
        sAll.Clear();
    }
}
