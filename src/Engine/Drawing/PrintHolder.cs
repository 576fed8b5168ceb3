namespace Engine;

/// <summary>Remembers the print of one graphic and tells when it must be made anew.</summary>
struct PrintHolder
{
    Print? mPrint;
    float mLastScale;

    /// <summary>The print, if it still looks sharp at this size.</summary>
    /// <param name="wanted">The scale to make a new one in.</param>
    internal Print? Find(float scale, out float wanted)
    {
        // While it grows or shrinks the old picture does; only when it comes to rest it is drawn in its new size.
        bool isResting = Math.Abs(scale - mLastScale) <= scale * .0005f;
        mLastScale = scale;
        wanted = isResting ? scale : Math.Max(scale, Screen.PixelScale);
        // Prints is free to end what was not shown for long
        if (mPrint == null || mPrint.HasEnded) return mPrint = null;
        if (isResting ? Math.Abs(mPrint.Scale - scale) > scale * .001f : mPrint.Scale < scale * .5f) return mPrint = null;
        return mPrint;
    }

    internal Print Keep(Print print) => mPrint = print;

    internal void Drop() => mPrint = null;
}
