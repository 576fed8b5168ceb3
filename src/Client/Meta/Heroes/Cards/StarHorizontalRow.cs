/*
 * Shows one hero card and can let it rise into place. Call SetRowData before Rise, because it
 * stops any movement.
 */
namespace Client;

/// <summary>A cell of the row of hero cards. It holds a single card.</summary>
public sealed class StarHorizontalRow : BaseCellView
{
    [Field] List<StarItemScript> m_StarRowPrefab = [];
    [Field] Node mMoving = null!;

    public void SetRowData(List<IPlayerHero>? heroes, bool isHighlighted)
    {
        if (heroes is null) return;
        Tween.StopAll(mMoving);
        mMoving.Position = default;
        m_StarRowPrefab[0].Node.Active = heroes.Count > 0;
        if (heroes.Count > 0) m_StarRowPrefab[0].SetItemInfo(heroes[0], isHighlighted);
    }

    public void Rise(float height, float time, float after)
    {
        Tween.StopAll(mMoving);
        // Set at once, so the card already waits below its place while the delay runs.
        mMoving.Position = new(0, -height);
        mMoving.MoveTo(0, 0, time).With(Ease.OutBack).After(after);
    }
}
