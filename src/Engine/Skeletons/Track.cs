namespace Engine;

/// <summary>One of a figure's layers of movement: what plays, what waits, and what it comes from.</summary>
sealed class Track
{
    readonly Queue<Playback> mWaiting = new();
    readonly List<Playback> mOver = [];
    Clip? mBefore;
    Pose? mFrom;
    float mFaded, mFade;
    int mRoundsBefore;

    internal Playback? Playing { get; private set; }

    /// <summary>Takes the track at once.</summary>
    /// <param name="shown">The pose to come from; null if nobody saw one.</param>
    internal void Play(Playback? next, Pose? shown)
    {
        mWaiting.Clear();
        Switch(next, shown);
    }

    /// <summary>Follows at the end of a run.</summary>
    internal void Queue(Playback next)
    {
        if (mWaiting.Count == 0) mRoundsBefore = Playing?.Rounds ?? 0;
        mWaiting.Enqueue(next);
    }

    internal void Advance(float seconds, Skeleton figure)
    {
        if (mOver.Count > 0)
        {
            var over = mOver.ToArray();
            mOver.Clear();
            foreach (var playback in over) End(playback);
        }
        mFaded += Math.Abs(seconds);
        if (mWaiting.Count > 0 && (Playing == null || Playing.IsComplete || Playing.Rounds > mRoundsBefore)) Switch(mWaiting.Dequeue(), figure.PoseSeen);
        Playing?.Advance(seconds);
    }

    internal void Apply(Pose pose)
    {
        var clip = Playing?.Source;
        bool fades = mFrom != null && mFaded < mFade;
        if (clip != null) pose.Apply(clip, Playing!.Time, fades && clip.Adds ? mFaded / mFade : 1);
        if (!fades) return;
        float share = mFaded / mFade;
        if (clip is { Adds: false }) pose.BlendFrom(mFrom!, clip, share);
        // what only the clip before had moved goes back softly too
        if (mBefore is { Adds: false } && mBefore != clip) pose.BlendFrom(mFrom!, mBefore, share, clip);
    }

    void Switch(Playback? next, Pose? shown)
    {
        if (Playing != null) mOver.Add(Playing);
        mBefore = Playing?.Source;
        Playing = next;
        (mFaded, mFade, mRoundsBefore) = (0, next?.Source?.Mix ?? .1f, 0);
        if (shown == null) mFrom = null;
        else (mFrom ??= new(shown)).CopyFrom(shown);
    }

    static void End(Playback over)
    {
        Safely.Call(over.Interrupted);
        Safely.Call(over.Ended);
        over.Started = null;
        over.Completed = null;
        over.Interrupted = null;
        over.Ended = null;
        over.Event = null;
    }
}
