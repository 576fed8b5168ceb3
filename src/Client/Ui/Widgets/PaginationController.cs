/*
 * Builds a row of dots under the parent node and highlights one of them. Dot nodes are reused
 * between calls: ResetVariable hides them all, and GeneratePageControl reactivates or creates as
 * many as it needs. The indicator list holds just the dots in use, and its order matches the page
 * index.
 */
namespace Client;

/// <summary>A row of dots that shows which page is open.</summary>
public sealed class PaginationController : Component
{
    [Field] Node m_parentHolder = null!;
    [Field] Template m_paginationIndicatorPrefab = null!;

    readonly List<PageIndicator> mPageIndicators = [];

    public int currentPage { get; private set; }

    public void GeneratePageControl(int numPages, Color onColor, Color offColor, bool hidesForSinglePage)
    {
        if (numPages < 1 || (numPages == 1 && hidesForSinglePage))
        {
            m_parentHolder.Active = false;
            return;
        }
        ResetVariable();
        // Going from five pages to three reuses children 0 to 2 and leaves 3 and 4 hidden.
        for (var i = 0; i < numPages; i++)
        {
            var dot = GetSpawnedPrefab(i);
            dot.Name = $"circle{i}";
            dot.Scale = Vector2.One;
            dot.Active = true;
            var indicator = dot.Get<PageIndicator>()!;
            indicator.SetControlStyle(onColor, offColor);
            mPageIndicators.Add(indicator);
        }
        ChangeControlIndex(0);
    }

    public void ChangeControlIndex(int newIndex)
    {
        // Without dots the upper bound below would be -1, and Math.Clamp throws when the maximum
        // is under the minimum.
        if (mPageIndicators.Count == 0) return;
        // With five dots, 7 becomes 4 and -1 becomes 0.
        currentPage = Math.Clamp(newIndex, 0, mPageIndicators.Count - 1);
        ResetPageControlObjects();
        mPageIndicators[currentPage].SetAsCurrentPage();
    }

    public void ResetVariable()
    {
        foreach (var dot in m_parentHolder.Children) dot.Active = false;
        mPageIndicators.Clear();
        m_parentHolder.Active = true;
    }

    /// <summary>Returns the dot at an index, which is created if there is none yet.</summary>
    public Node GetSpawnedPrefab(int index) => m_parentHolder.Children.ElementAtOrDefault(index) ?? m_paginationIndicatorPrefab.Make(m_parentHolder);

    public void ResetPageControlObjects() => mPageIndicators.ForEach(dot => dot.ResetPage());
}
