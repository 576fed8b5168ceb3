using Engine;

namespace Arena;

/// <summary>Makes a figure flash white when it is hit.</summary>
sealed class Flash(Component owner)
{
    // Seconds between two flashes, so that a figure under steady fire doesn't stay white.
    const float kPause = 0.3f;

    readonly Skeleton? mSkeleton = (owner.Node.GetAbove<Character>()?.Node ?? owner.Node).GetBelow<Skeleton>(includeInactive: true);
    Material? mWhite;
    double mNextAllowed;

    public void Start(float seconds)
    {
        if (!mSkeleton.IsAlive() || Clock.Now < mNextAllowed) return;
        mNextAllowed = Clock.Now + seconds + kPause;
        if (mWhite is null)
        {
            mWhite = new Material("Fill");
            mWhite.Set("_FillPhase", 0.5f);
            mWhite.Set("_FillColor", Color.White);
        }
        mSkeleton.Material = mWhite;
        owner.Unschedule(Stop);
        owner.Schedule(Stop, seconds);
    }

    public void Stop()
    {
        if (mSkeleton.IsAlive() && mSkeleton.Material == mWhite) mSkeleton.Material = null;
    }
}
