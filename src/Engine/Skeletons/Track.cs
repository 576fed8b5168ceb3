namespace Engine;

/// <summary>An animation track of a figure: the current clip, those that are queued, and the pose from which the current one is blended.</summary>
sealed class Track
{
    /// <summary>Seconds within which the last clip fades out if none follows.</summary>
    const float kFadeOutTime = .1f;

    readonly Queue<Playback> mWaiting = new();

    /// <summary>Clips that were replaced. Their handlers are called at the next <see cref="Advance"/>.</summary>
    readonly List<Playback> mEnded = [];

    Clip? mPreviousClip;
    Pose? mBlendPose;
    float mBlendTime, mBlendLength;

    /// <summary>Finished runs of the current clip when another one was queued. The queued clip begins at the end of the run that was playing then.</summary>
    int mRoundsWhenQueued;

    internal Playback? Playing { get; private set; }

    /// <summary>Plays a clip at once, or none, and empties the queue.</summary>
    /// <param name="shown">The pose from which the clip is blended; null if the figure was not drawn yet.</param>
    internal void Play(Playback? next, Pose? shown)
    {
        mWaiting.Clear();
        Switch(next, shown);
    }

    /// <summary>Adds a clip to the queue. It begins when the clip before it has finished its current run.</summary>
    internal void Queue(Playback next)
    {
        if (mWaiting.Count == 0) mRoundsWhenQueued = Playing?.Rounds ?? 0;
        mWaiting.Enqueue(next);
    }

    internal void Advance(float seconds, Skeleton figure)
    {
        if (mEnded.Count > 0)
        {
            // A copy, since the handlers may replace further clips.
            var ended = mEnded.ToArray();
            mEnded.Clear();
            foreach (var playback in ended) End(playback);
        }
        // The time is negative if the clips run backwards.
        mBlendTime += Math.Abs(seconds);
        bool canSwitch = Playing == null || Playing.IsComplete || Playing.Rounds > mRoundsWhenQueued;
        if (mWaiting.Count > 0 && canSwitch) Switch(mWaiting.Dequeue(), figure.PoseToBlendFrom);
        Playing?.Advance(seconds);
    }

    internal void Apply(Pose pose)
    {
        var clip = Playing?.Source;
        bool isBlending = mBlendPose != null && mBlendTime < mBlendLength;
        if (!isBlending)
        {
            if (clip != null) pose.Apply(clip, Playing!.Time, weight: 1);
            return;
        }
        float share = mBlendTime / mBlendLength;
        if (clip is { Adds: true })
        {
            // An additive clip fades in by its weight.
            pose.Apply(clip, Playing!.Time, weight: share);
        }
        else if (clip != null)
        {
            // Any other clip is applied in full, and then blended with the earlier pose.
            pose.Apply(clip, Playing!.Time, weight: 1);
            pose.BlendFrom(mBlendPose!, clip, share);
        }
        // Values that only the previous clip had changed are blended back too.
        if (mPreviousClip is { Adds: false } && mPreviousClip != clip) pose.BlendFrom(mBlendPose!, mPreviousClip, share, except: clip);
    }

    void Switch(Playback? next, Pose? shown)
    {
        if (Playing != null) mEnded.Add(Playing);
        mPreviousClip = Playing?.Source;
        Playing = next;
        mBlendTime = 0;
        mBlendLength = next?.Source?.Mix ?? kFadeOutTime;
        mRoundsWhenQueued = 0;
        if (shown == null) mBlendPose = null;
        else if (mBlendPose == null) mBlendPose = new(shown);
        else mBlendPose.CopyFrom(shown);
    }

    /// <summary>Calls the handlers for the end of a clip. Releases all its handlers, since callers may keep the playback.</summary>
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
