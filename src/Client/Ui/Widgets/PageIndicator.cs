/*
 * Stores two tints and paints the dot with one of them on request. SetControlStyle repaints
 * nothing, so new colours appear only at the next SetAsCurrentPage or ResetPage call.
 */
namespace Client;

/// <summary>Dot that stands for one page in a <see cref="PaginationController"/>.</summary>
public sealed class PageIndicator : Component
{
    [Field] Image m_paginationIndicator = null!;

    Color currentPageIndicatorTintColor = Color.White, pageIndicatorTintColor = new(0.5f, 0.5f, 0.5f);

    public void SetControlStyle(Color onColor, Color offColor)
    {
        currentPageIndicatorTintColor = onColor;
        pageIndicatorTintColor = offColor;
    }

    public void SetAsCurrentPage() => m_paginationIndicator.Color = currentPageIndicatorTintColor;
    public void ResetPage() => m_paginationIndicator.Color = pageIndicatorTintColor;
}
