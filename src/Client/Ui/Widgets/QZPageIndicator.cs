/*
 * Colours a dot from two hex strings. InitializePageIndicator must run first, since it sets both
 * colours.
 */
namespace Client;

/// <summary>Dot that stands for one page.</summary>
public sealed class QZPageIndicator : Component
{
    [Field] Image mDotIndicator = null!;

    Color mDefault, mHighlighted;

    public void InitializePageIndicator(string defaultColor, string highlightedColor)
    {
        mDefault = QZ_UtilityClass.GetColorFromHexa(defaultColor);
        mHighlighted = QZ_UtilityClass.GetColorFromHexa(highlightedColor);
        mDotIndicator.Color = mDefault;
    }

    public void SetColorForIndicator(bool isHighlighted, bool isActive)
    {
        Node.Active = isActive;
        // A hidden dot keeps its last colour, and the next call that activates it paints it
        // afresh.
        if (isActive) mDotIndicator.Color = isHighlighted ? mHighlighted : mDefault;
    }
}
