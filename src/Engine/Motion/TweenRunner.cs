namespace Engine;

/// <summary>Moves all running tweens on, once a frame.</summary>
static class TweenRunner
{
    // a tween of no length that starts the next one may do so for ever; the rest waits for the next frame
    const int kMaxNewInFrame = 5_000;

    static readonly List<Tween> sRunning = [], sNew = [];

    internal static void Add(Tween tween) => sNew.Add(tween);

    internal static void Advance(float gameSeconds, float appSeconds)
    {
        for (var i = 0; i < sRunning.Count; i++) Move(sRunning[i], gameSeconds, appSeconds);
        // what was made in this frame begins at this moment: it shows its start and has run for no time
        var begun = 0;
        while (begun < sNew.Count && begun < kMaxNewInFrame)
        {
            var tween = sNew[begun++];
            sRunning.Add(tween);
            Move(tween, 0, 0);
        }
        sNew.RemoveRange(0, begun);
        sRunning.RemoveAll(static tween => !tween.IsPlaying || tween.IsPart);
    }

    internal static void StopAll(Node target, bool finish)
    {
        foreach (var tween in sRunning.Concat(sNew).ToArray())
        {
            if (!tween.IsPart) tween.StopPartsOf(target, finish);
        }
    }

    internal static void Clear()
    {
        sRunning.Clear();
        sNew.Clear();
    }

    static void Move(Tween tween, float gameSeconds, float appSeconds)
    {
        if (!tween.IsPlaying || tween.IsPart) return;
        try
        {
            tween.Advance(tween.UsesAppTime ? appSeconds : gameSeconds);
        }
        catch (Exception fault)
        {
            Log.Write(fault.ToString());
            tween.Stop();
        }
    }
}
