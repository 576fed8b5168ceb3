namespace Engine;

/// <summary>Advances all running tweens once per frame.</summary>
static class TweenRunner
{
    // Tweens without a length could start each other for ever. Those beyond this number wait for the next frame.
    const int kMaxNewInFrame = 5_000;

    static readonly List<Tween> sRunning = [], sNew = [];

    internal static void Add(Tween tween) => sNew.Add(tween);

    internal static void Advance(float gameSeconds, float appSeconds)
    {
        for (var i = 0; i < sRunning.Count; i++) Move(sRunning[i], gameSeconds, appSeconds);
        // No time has passed yet for new tweens.
        var begun = 0;
        while (begun < sNew.Count && begun < kMaxNewInFrame)
        {
            var tween = sNew[begun];
            begun++;
            sRunning.Add(tween);
            Move(tween, gameSeconds: 0, appSeconds: 0);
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
