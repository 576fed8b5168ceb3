using QZ_MiniTasks;

namespace Client;

/// <summary>The row of all heroes, with a card for each.</summary>
public sealed class StarItemScrollView : Component, IListSource
{
    const float kCellSize = 415, kRiseHeight = 90, kRiseTime = 0.28f, kRiseInterval = 0.05f;

    [Field] ScrollList m_scroller = null!;
    [Field] Template m_shopRowPrefab = null!;

    readonly List<StarRowData> mviewData = [];
    string? mFilter;
    int mHighlighted;

    protected override void OnFirstFrame() => m_scroller.Source = this;

    /// <param name="heroName">Base id of the hero that the screen scrolls to.</param>
    public void LoadScrollView(IEnumerable<IPlayerHero> heroes, string heroName)
    {
        string? filter = GameActionManager.FilterSearchAction.GetCurrentFilter?.Invoke();
        bool isSameOrder = mviewData.Count > 0 && filter == mFilter;
        mFilter = filter;
        mviewData.Clear();
        foreach (var hero in FilterSearchScript.GetFilterData(heroes, filter))
            mviewData.Add(new StarRowData([hero], section: 0));
        GameActionManager.StarScreen.SetIndex?.Invoke(mviewData.FindIndex(row => row.ItemDetail[0].BaseId == heroName));
        mHighlighted = mviewData.FindIndex(row => IsReady(row.ItemDetail[0]));
        // OnFirstFrame sets it too, but the first heroes are loaded before that.
        m_scroller.Source = this;
        // The player's scroll position is kept unless the sort order has changed.
        if (isSameOrder)
        {
            m_scroller.Reload();
            return;
        }
        m_scroller.Reload(factor: 0);
        Run(Rise());
    }

    /// <summary>Whether the player can upgrade the hero, but hasn't equipped it.</summary>
    static bool IsReady(IPlayerHero hero)
    {
        var game = GameManager.GetInstance();
        if (game.HeroManager?.CurrentHeroInventory is not { } heroes || game.ProgressionManager is not { } progression) return false;
        bool canEquip = heroes.IsHeroUnlocked(hero.Configuration) && !heroes.IsHeroEquipped(hero.BaseId);
        return canEquip && progression.CanTakeStep(hero.BaseId);
    }

    public int GetNumberOfCells(ScrollList list) => mviewData.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCellSize;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var cell = list.GetCell(m_shopRowPrefab);
        cell.Node.Get<StarHorizontalRow>()?.SetRowData(mviewData[dataIndex].ItemDetail, dataIndex == mHighlighted);
        return cell;
    }

    /// <summary>Moves the cards in from below, one after the other.</summary>
    System.Collections.IEnumerator Rise()
    {
        // If the list has only just been shown, its cards are made in the next frame.
        yield return null;
        QZ_SoundManager.Instance.PlayAudioClip("Card_Stack");
        for (int i = m_scroller.First; i <= m_scroller.Last; i++)
            m_scroller.CellAt(i)?.Node.Get<StarHorizontalRow>()?.Rise(kRiseHeight, kRiseTime, (i - m_scroller.First) * kRiseInterval);
    }
}
