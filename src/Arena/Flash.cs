/*
 * Swaps a skeleton's material for a white fill and schedules the swap back on the owner, so a
 * caller of Start needn't call Stop.
 */
using Engine;

namespace Arena;

/// <summary>Lets a figure flash white when it is hit.</summary>
sealed class Flash(Component owner)
{
    /// <summary>
    /// Searched once, at construction, below the character above the owner or, without one, below
    /// the owner's own node.
    /// </summary>
    readonly Skeleton? mSkeleton = (owner.Node.GetAbove<Character>()?.Node ?? owner.Node).GetBelow<Skeleton>(inactive: true);
    Material? mWhite;

    public void Start(float seconds)
    {
        if (!mSkeleton.IsAlive()) return;
        if (mWhite is null)
        {
            mWhite = new Material("Fill");
            mWhite.Set("_FillPhase", 0.7f);
            mWhite.Set("_FillColor", Color.White);
        }
        mSkeleton.Material = mWhite;
        // A pending Stop is dropped first; otherwise it would cut a second flash short.
        owner.Unschedule(Stop);
        owner.Schedule(Stop, seconds);
    }

    public void Stop()
    {
        // A material that something else has set in the meantime is left in place.
        if (mSkeleton.IsAlive() && mSkeleton.Material == mWhite) mSkeleton.Material = null;
    }
}
