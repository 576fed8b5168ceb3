namespace Client;

/// <summary>A page's dot that is told its two colours.</summary>
public sealed class QZPageIndicator : Component
{
    [Field] Image mDotIndicator = null!;

    Color mDefault, mHighlighted;

    public void InitializePageIndicator(string defaultColor, string highlightedColor)
    {
        (mDefault, mHighlighted) = (QZ_UtilityClass.GetColorFromHexa(defaultColor), QZ_UtilityClass.GetColorFromHexa(highlightedColor));
        mDotIndicator.Color = mDefault;
    }

    public void SetColorForIndicator(bool isHighlighted, bool isActive)
    {
        Node.Active = isActive;
        if (isActive) mDotIndicator.Color = isHighlighted ? mHighlighted : mDefault;
    }
}
