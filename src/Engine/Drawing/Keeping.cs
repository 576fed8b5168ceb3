namespace Engine;

/// <summary>Decides how long pictures that nobody shows keep their memory.</summary>
static class Keeping
{
    // all in frames; what a new scene has not shown soon, it will hardly ever show
    const int kPatience = 600, kLeastPatience = 150, kPatienceWithOldScene = 30, kBetweenSweeps = 30, kUntilOldSceneHasGone = 150;

    /// <summary>Milliseconds that the graphics card keeps what nothing draws any more.</summary>
    const int kUnusedFor = 1000;

    /// <summary>A slow machine draws fewer frames in this time, and must not keep everything the longer for it.</summary>
    const double kSeconds = 10;

    static int sSceneBegan, sPatience = kPatience;
    static double sLastSweep;

    internal static void BeginScene() => sSceneBegan = Renderer.Frame;

    /// <param name="lastUsed">The frame in which it was last shown.</param>
    internal static bool IsStale(int lastUsed) =>
        Renderer.Frame - lastUsed >= sPatience || lastUsed <= sSceneBegan && Renderer.Frame - sSceneBegan >= kPatienceWithOldScene;

    internal static void EndFrame()
    {
        if (Renderer.Frame % kBetweenSweeps != 0) return;
        double passed = Clock.AppNow - sLastSweep;
        sPatience = passed <= 0 ? kPatience : (int)Math.Clamp(kBetweenSweeps * kSeconds / passed, kLeastPatience, kPatience);
        sLastSweep = Clock.AppNow;
        Prints.Sweep();
        Pictures.Sweep();
        Outfits.Sweep();
        Renderer.Context?.PurgeUnusedResources(kUnusedFor);
        bool hasOldSceneGone = (Renderer.Frame - sSceneBegan) / kBetweenSweeps == kUntilOldSceneHasGone / kBetweenSweeps;
        if (hasOldSceneGone || Renderer.Frame % kPatience == 0) Task.Run(ProcessMemory.GiveBackFreeParts).Forget();
    }
}
