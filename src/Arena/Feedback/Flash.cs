using Engine;

namespace Arena;

/// <summary>Lets a figure flash white when it is hit.</summary>
sealed class Flash(Component owner)
{
    readonly Skeleton? mSkeleton = (owner.Node.GetAbove<Character>()?.Node ?? owner.Node).GetBelow<Skeleton>(inactive: true);
    // Under steady fire he must not stay white.
    const float kRests = 0.3f;

    Material? mWhite;
    double mNext;

    public void Start(float seconds)
    {
        if (!mSkeleton.IsAlive() || Clock.Now < mNext) return;
        mNext = Clock.Now + seconds + kRests;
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
