namespace Engine;

/// <summary>Holds the print of one graphic, and decides when it must be rendered again.</summary>
struct PrintHolder
{
    Print? mPrint;
    float mLastScale;

    /// <summary>Returns the print if it is still sharp enough at this scale, else null.</summary>
    /// <param name="wanted">The scale in which to render a new print.</param>
    internal Print? Find(float scale, out float wanted)
    {
        // While the graphic grows or shrinks, so does its old print. A new one is rendered when the size has come to rest.
        bool isResting = Math.Abs(scale - mLastScale) <= scale * .0005f;
        mLastScale = scale;
        wanted = isResting ? scale : Math.Max(scale, Screen.PixelScale);
        // The cache may have released a print that was not shown for some time.
        if (mPrint == null || mPrint.HasEnded) return mPrint = null;
        if (isResting ? Math.Abs(mPrint.Scale - scale) > scale * .001f : mPrint.Scale < scale * .5f) return mPrint = null;
        return mPrint;
    }

    internal Print Keep(Print print) => mPrint = print;

    internal void Drop() => mPrint = null;
}
