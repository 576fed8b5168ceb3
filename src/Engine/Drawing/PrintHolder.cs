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

    float mLastScale;

    /// <summary>The print to show; null if a new one must be rendered at <see cref="NewScale"/>.</summary>
    internal Print? Print { get; private set; }

    /// <summary>The scale at which to render a new print.</summary>
    internal float NewScale { get; private set; }

    /// <summary>Notes the scale at which the graphic is painted now, and drops a print that isn't sharp enough for it. Called once for each painting.</summary>
    internal void Update(float scale)
    {
        // While the graphic grows or shrinks, its old print is scaled. A new one is rendered once the size is stable, or if the old one is too coarse.
        bool isResting = Math.Abs(scale - mLastScale) <= scale * kRestingTolerance;
        mLastScale = scale;
        // In the interface, a graphic that is still growing to its normal size is rendered for that size at once.
        NewScale = isResting ? scale : Math.Max(scale, Screen.PixelScale);
        // The cache may have released a print that was not shown for some time.
        if (Print is { } print && (print.HasEnded || IsBlurred(print, scale, isResting))) Print = null;
    }

    // At rest, the print must fit the screen's pixels. In motion, a lower resolution is enough.
    static bool IsBlurred(Print print, float scale, bool isResting)
    {
        if (isResting) return Math.Abs(print.Scale - scale) > scale * kSharpTolerance;
        return print.Scale < scale * kMinShareInMotion;
    }

    internal Print Keep(Print print) => Print = print;

    internal void Drop() => Print = null;
}
