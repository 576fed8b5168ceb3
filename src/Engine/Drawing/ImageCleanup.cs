namespace Engine;

/// <summary>Decides how long images that are no longer shown stay in memory.</summary>
static class ImageCleanup
{
    /// <summary>Longest and shortest lifetime of unused images, in frames. Images of an old scene or screen are released earlier.</summary>
    const int kMaxLifetime = 600, kMinLifetime = 150;

    /// <summary>Frames after which images of an old scene or screen are released. What hasn't been shown again by then will hardly be needed.</summary>
    const int kOldSceneLifetime = 30;

    /// <summary>Frames between two searches for unused images.</summary>
    const int kSweepInterval = 30;

    /// <summary>Frames after which all images of an old scene or screen are gone.</summary>
    const int kOldSceneGoneAfter = 150;

    /// <summary>Frames after which free memory is given back to the system, even if the scene or screen stays the same.</summary>
    const int kGiveBackInterval = 600;

    /// <summary>Frames before and after a large screen is left. Images that were last shown in that time belong to the screen.</summary>
    const int kRecentFrames = 3, kFadeOutTime = 20;

    /// <summary>Milliseconds for which unused resources stay on the graphics card, since they may soon be needed again.</summary>
    const int kResourceLifetime = 1000;

    /// <summary>Seconds that unused images are kept. On a slow machine these are fewer frames than <see cref="kMaxLifetime"/>.</summary>
    const double kLifetimeSeconds = 10;

    // Frames in which a large screen was left. It is a list, since another screen may be left soon afterwards.
    static readonly List<int> sLeftAt = [];

    static int sSceneBegan, sLifetime = kMaxLifetime;
    static double sLastSweep;

    /// <summary>Called between two scenes. Releases images that are no longer shown, since the new scene needs as much memory again.</summary>
    internal static void BeginScene()
    {
        sSceneBegan = Renderer.Frame;
        // Images that weren't shown in the last frames may be released at once.
        Sweep(lifetime: kRecentFrames, unusedFor: 0);
    }

    /// <summary>Called when a large screen is left. Images that are no longer shown are then released early.</summary>
    internal static void Leave()
    {
        sLeftAt.RemoveAll(static frame => Renderer.Frame - frame >= kMaxLifetime);
        sLeftAt.Add(Renderer.Frame);
    }

    /// <param name="lastUsed">The frame in which the image was last shown.</param>
    internal static bool IsStale(int lastUsed)
    {
        int unusedFrames = Renderer.Frame - lastUsed;
        if (unusedFrames >= sLifetime) return true;
        bool isOfOldScene = lastUsed <= sSceneBegan;
        if (isOfOldScene && Renderer.Frame - sSceneBegan >= kOldSceneLifetime) return true;
        return unusedFrames >= kOldSceneLifetime && IsOfLeftScreen(lastUsed);
    }

    static bool IsOfLeftScreen(int lastUsed)
    {
        foreach (int left in sLeftAt)
            if (lastUsed >= left - kRecentFrames && lastUsed <= left + kFadeOutTime) return true;
        return false;
    }

    internal static void EndFrame()
    {
        if (Renderer.Frame % kSweepInterval != 0) return;
        int lifetime = LifetimeInFrames(secondsSinceSweep: Clock.AppNow - sLastSweep);
        sLastSweep = Clock.AppNow;
        int framesSinceChange = Renderer.Frame - Math.Max(sSceneBegan, sLeftAt.LastOrDefault());
        // Soon after a change, the graphics card keeps nothing that only the old scene or screen has used.
        Sweep(lifetime, unusedFor: framesSinceChange < kOldSceneGoneAfter ? 0 : kResourceLifetime);
        // A single sweep falls into this time.
        bool hasOldSceneJustGone = framesSinceChange is >= kOldSceneGoneAfter and < kOldSceneGoneAfter + kSweepInterval;
        if (hasOldSceneJustGone || Renderer.Frame % kGiveBackInterval == 0) Task.Run(ProcessMemory.GiveBackFreeParts).Forget();
    }

    /// <summary>Number of frames that are drawn in <see cref="kLifetimeSeconds"/> at the current frame rate, within the limits.</summary>
    static int LifetimeInFrames(double secondsSinceSweep)
    {
        if (secondsSinceSweep <= 0) return kMaxLifetime;
        double frames = kSweepInterval * kLifetimeSeconds / secondsSinceSweep;
        return (int)Math.Clamp(frames, kMinLifetime, kMaxLifetime);
    }

    /// <param name="lifetime">Frames for which unused images stay, from now until the next sweep. The caches apply it through <see cref="IsStale"/>.</param>
    /// <param name="unusedFor">Milliseconds for which unused resources stay on the graphics card.</param>
    static void Sweep(int lifetime, int unusedFor)
    {
        sLifetime = lifetime;
        Prints.Sweep();
        Pictures.Sweep();
        Outfits.Sweep();
        Renderer.SweepTargets();
        Renderer.Context?.PurgeUnusedResources(unusedFor);
    }
}
