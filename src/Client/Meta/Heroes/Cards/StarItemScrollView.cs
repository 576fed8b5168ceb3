using QZ_MiniTasks;

namespace Client;

/// <summary>Deals the heroes out as cards.</summary>
public sealed class StarItemScrollView : Component, IListSource
{
    const float kCellSize = 415, kRise = 90, kRiseTime = 0.28f, kRiseEvery = 0.05f;

    [Field] ScrollList m_scroller = null!;
    [Field] Template m_shopRowPrefab = null!;

    readonly List<StarRowData> mviewData = [];
    string? mFilter;
    int mAsked;

    protected override void OnFirstFrame() => m_scroller.Source = this;

    public void LoadScrollView(IEnumerable<IPlayerHero> heroes, string heroName)
    {
        string? filter = GameActionManager.FilterSearchAction.GetCurrentFilter?.Invoke();
        bool isSorted = mviewData.Count > 0 && filter == mFilter;
        mFilter = filter;
        mviewData.Clear();
        foreach (var hero in FilterSearchScript.GetFilterData(heroes, filter))
            mviewData.Add(new StarRowData([hero], 0));
        GameActionManager.StarScreen.SetIndex?.Invoke(mviewData.FindIndex(row => row.ItemDetail[0].BaseId == heroName));
        mAsked = mviewData.FindIndex(row => IsReady(row.ItemDetail[0]));
        m_scroller.Source = this;
        // the same order again: the player stays where he was
        if (isSorted)
        {
            m_scroller.Reload();
            return;
        }
        m_scroller.Reload(0);
        Run(Rise());
    }

    static bool IsReady(IPlayerHero hero) => GameManager.GetInstance() is { HeroManager.CurrentHeroInventory: { } mine, ProgressionManager: { } progression }
        && mine.IsHeroUnlocked(hero.Configuration) && !mine.IsHeroEquipped(hero.BaseId) && progression.CanTakeStep(hero.BaseId);

    public int GetNumberOfCells(ScrollList list) => mviewData.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCellSize;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var cell = list.GetCell(m_shopRowPrefab);
        cell.Node.Get<StarHorizontalRow>()?.SetRowData(mviewData[dataIndex].ItemDetail, dataIndex == mAsked);
        return cell;
    }

    /// <summary>The cards jump up from behind the edge of the stage, one after the other.</summary>
    System.Collections.IEnumerator Rise()
    {
        yield return null;
        QZ_SoundManager.Instance.PlayAudioClip("Card_Stack");
        for (int i = m_scroller.First; i <= m_scroller.Last; i++)
            m_scroller.CellAt(i)?.Node.Get<StarHorizontalRow>()?.Rise(kRise, kRiseTime, (i - m_scroller.First) * kRiseEvery);
    }
}
