namespace Engine;

/// <summary>Decides how long pictures that nobody shows keep their memory.</summary>
static class Keeping
{
    // all in frames; what a new scene has not shown soon, it will hardly ever show
    const int kPatience = 600, kLeastPatience = 150, kPatienceWithOldScene = 30, kBetweenSweeps = 30, kUntilOldSceneHasGone = 150;

    // a screen that goes was seen this long before, and fades this long
    const int kLastFrames = 3, kFading = 20;

    /// <summary>Milliseconds that the graphics card keeps what nothing draws any more, for it may soon need such a piece again.</summary>
    const int kUnusedFor = 1000;

    /// <summary>A slow machine draws fewer frames in this time, and must not keep everything the longer for it.</summary>
    const double kSeconds = 10;

    // one picture may go soon after the other
    static readonly List<int> sLeft = [];

    static int sSceneBegan, sPatience = kPatience;
    static double sLastSweep;

    /// <summary>What the loading screen hides goes at once: the new scene takes as much again.</summary>
    internal static void BeginScene()
    {
        sSceneBegan = Renderer.Frame;
        sPatience = kLastFrames;
        Sweep(0);
    }

    /// <summary>What is seen at this moment, and soon no more, need not wait for its time.</summary>
    internal static void Leave()
    {
        sLeft.RemoveAll(static frame => Renderer.Frame - frame >= kPatience);
        sLeft.Add(Renderer.Frame);
    }

    /// <param name="lastUsed">The frame in which it was last shown.</param>
    internal static bool IsStale(int lastUsed) =>
        Renderer.Frame - lastUsed >= sPatience
        || lastUsed <= sSceneBegan && Renderer.Frame - sSceneBegan >= kPatienceWithOldScene
        || Renderer.Frame - lastUsed >= kPatienceWithOldScene && HasLeft(lastUsed);

    static bool HasLeft(int lastUsed)
    {
        foreach (int left in sLeft)
            if (lastUsed >= left - kLastFrames && lastUsed <= left + kFading) return true;
        return false;
    }

    internal static void EndFrame()
    {
        if (Renderer.Frame % kBetweenSweeps != 0) return;
        double passed = Clock.AppNow - sLastSweep;
        sPatience = passed <= 0 ? kPatience : (int)Math.Clamp(kBetweenSweeps * kSeconds / passed, kLeastPatience, kPatience);
        sLastSweep = Clock.AppNow;
        int sinceChange = Renderer.Frame - Math.Max(sSceneBegan, sLeft.LastOrDefault());
        Sweep(sinceChange < kUntilOldSceneHasGone ? 0 : kUnusedFor);
        bool hasOldSceneGone = sinceChange / kBetweenSweeps == kUntilOldSceneHasGone / kBetweenSweeps;
        if (hasOldSceneGone || Renderer.Frame % kPatience == 0) Task.Run(ProcessMemory.GiveBackFreeParts).Forget();
    }

    /// <param name="unusedFor">Milliseconds that the graphics card keeps what nothing draws any more.</param>
    static void Sweep(int unusedFor)
    {
        Prints.Sweep();
        Pictures.Sweep();
        Outfits.Sweep();
        Renderer.Context?.PurgeUnusedResources(unusedFor);
    }
}
