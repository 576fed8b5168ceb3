namespace Engine;

/// <summary>Holds the print of one graphic, and decides when it must be rendered again.</summary>
struct PrintHolder
{
    /// <summary>Largest change of scale from one frame to the next at which the graphic counts as resting, as a share of the scale.</summary>
    const float kRestingTolerance = .0005f;

    /// <summary>Largest difference between the scales of the print and of a resting graphic, as a share of the graphic's scale.</summary>
    const float kSharpTolerance = .001f;

    /// <summary>Lowest scale of the print while the graphic grows or shrinks, as a share of the graphic's scale.</summary>
    const float kMinShareInMotion = .5f;

    Print? mPrint;
    float mLastScale;

    /// <summary>Returns the print if it is still sharp enough at this scale, else null.</summary>
    /// <param name="newScale">The scale at which to render a new print.</param>
    internal Print? Find(float scale, out float newScale)
    {
        // While the graphic grows or shrinks, its old print is scaled. A new one is rendered once the size is stable, or if the old one is too coarse.
        bool isResting = Math.Abs(scale - mLastScale) <= scale * kRestingTolerance;
        mLastScale = scale;
        // In the interface, a graphic that is still growing to its normal size is rendered for that size at once.
        newScale = isResting ? scale : Math.Max(scale, Screen.PixelScale);
        // The cache may have released a print that was not shown for some time.
        if (mPrint == null || mPrint.HasEnded || IsBlurred(mPrint, scale, isResting)) mPrint = null;
        return mPrint;
    }

    // At rest, the print must fit the screen's pixels. In motion, a lower resolution is enough.
    static bool IsBlurred(Print print, float scale, bool isResting)
    {
        if (isResting) return Math.Abs(print.Scale - scale) > scale * kSharpTolerance;
        return print.Scale < scale * kMinShareInMotion;
    }

    internal Print Keep(Print print) => mPrint = print;

    internal void Drop() => mPrint = null;
}
