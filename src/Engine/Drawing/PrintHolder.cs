namespace Engine;

/// <summary>Holds the print of one graphic, and decides when it must be rendered again.</summary>
struct PrintHolder
{
    Print? mPrint;
    float mLastScale;

    /// <summary>Returns the print if it is still sharp enough at this scale, else null.</summary>
    /// <param name="wanted">The scale at which to render a new print.</param>
    internal Print? Find(float scale, out float wanted)
    {
        // While the graphic grows or shrinks, its old print is scaled. A new one is rendered once the size is stable, or if the old one is too coarse.
        bool isResting = Math.Abs(scale - mLastScale) <= scale * .0005f;
        mLastScale = scale;
        // In the interface, a graphic that is still growing to its normal size is rendered for that size at once.
        wanted = isResting ? scale : Math.Max(scale, Screen.PixelScale);
        // The cache may have released a print that was not shown for some time.
        if (mPrint == null || mPrint.HasEnded || IsBlurred(mPrint, scale, isResting)) mPrint = null;
        return mPrint;
    }

    // At rest, the print must fit the screen's pixels. In motion, half of the resolution is enough.
    static bool IsBlurred(Print print, float scale, bool isResting)
    {
        if (isResting) return Math.Abs(print.Scale - scale) > scale * .001f;
        return print.Scale < scale * .5f;
    }

    internal Print Keep(Print print) => mPrint = print;

    internal void Drop() => mPrint = null;
}
