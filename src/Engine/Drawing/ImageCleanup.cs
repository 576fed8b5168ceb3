namespace Engine;

/// <summary>Decides how long images that are no longer shown stay in memory.</summary>
static class ImageCleanup
{
    // In frames. An image of the old scene that the new one hasn't shown after a short while will hardly be needed.
    const int kMaxLifetime = 600, kMinLifetime = 150, kOldSceneLifetime = 30, kSweepInterval = 30, kOldSceneGoneAfter = 150;

    // In frames. Images that were last shown from shortly before a screen is left until it has faded out belong to that screen.
    const int kRecentFrames = 3, kFadeOutTime = 20;

    /// <summary>Milliseconds for which unused resources stay on the graphics card, since they may soon be needed again.</summary>
    const int kResourceLifetime = 1000;

    /// <summary>Seconds that unused images are kept. On a slow machine these are fewer frames than <see cref="kMaxLifetime"/>.</summary>
    const double kLifetimeSeconds = 10;

    // Frames in which a large screen was left. Another one may be left soon afterwards.
    static readonly List<int> sLeftAt = [];

    static int sSceneBegan, sLifetime = kMaxLifetime;
    static double sLastSweep;

    /// <summary>Called between two scenes. Releases all images but those of the loading screen, since the new scene needs as much memory again.</summary>
    internal static void BeginScene()
    {
        sSceneBegan = Renderer.Frame;
        sLifetime = kRecentFrames;
        Sweep(0);
    }

    /// <summary>Called when a large screen is left for some time. Images that only this screen has shown are released early.</summary>
    internal static void Leave()
    {
        sLeftAt.RemoveAll(static frame => Renderer.Frame - frame >= kMaxLifetime);
        sLeftAt.Add(Renderer.Frame);
    }

    /// <param name="lastUsed">The frame in which the image was last shown.</param>
    internal static bool IsStale(int lastUsed) =>
        Renderer.Frame - lastUsed >= sLifetime
        || lastUsed <= sSceneBegan && Renderer.Frame - sSceneBegan >= kOldSceneLifetime
        || Renderer.Frame - lastUsed >= kOldSceneLifetime && HasLeft(lastUsed);

    static bool HasLeft(int lastUsed)
    {
        foreach (int left in sLeftAt)
            if (lastUsed >= left - kRecentFrames && lastUsed <= left + kFadeOutTime) return true;
        return false;
    }

    internal static void EndFrame()
    {
        if (Renderer.Frame % kSweepInterval != 0) return;
        double passed = Clock.AppNow - sLastSweep;
        sLifetime = passed <= 0 ? kMaxLifetime : (int)Math.Clamp(kSweepInterval * kLifetimeSeconds / passed, kMinLifetime, kMaxLifetime);
        sLastSweep = Clock.AppNow;
        int sinceChange = Renderer.Frame - Math.Max(sSceneBegan, sLeftAt.LastOrDefault());
        Sweep(sinceChange < kOldSceneGoneAfter ? 0 : kResourceLifetime);
        bool hasOldSceneGone = sinceChange / kSweepInterval == kOldSceneGoneAfter / kSweepInterval;
        if (hasOldSceneGone || Renderer.Frame % kMaxLifetime == 0) Task.Run(ProcessMemory.GiveBackFreeParts).Forget();
    }

    /// <param name="unusedFor">Milliseconds for which unused resources stay on the graphics card.</param>
    static void Sweep(int unusedFor)
    {
        Prints.Sweep();
        Pictures.Sweep();
        Outfits.Sweep();
        Renderer.SweepTargets();
        Renderer.Context?.PurgeUnusedResources(unusedFor);
    }
}
