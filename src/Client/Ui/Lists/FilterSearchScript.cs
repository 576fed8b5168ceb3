using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the sort order of a list, with arrows that switch to another one.</summary>
public sealed class FilterSearchScript : Component
{
    public const string Rarity = "Rarity", RarityDesc = "RarityDesc", Starlevel = "Starlevel", Availability = "Availability", SwapRarity = "SwapRarity",
        Group = "Group";

    [Field] CustomButtonView nextFilterBtn = null!;
    [Field] CustomButtonView previousFilterBtn = null!;
    [Field] Label currentFilterTxt = null!;
    [Field] List<string> filterTypes = [];

    /// <summary>Terms that name the sort orders in <see cref="filterTypes"/>, at the same positions.</summary>
    [Field] List<string> filterAliesTypes = [];
    int currentFilterIndex;

    protected override void OnCreated()
    {
        nextFilterBtn.Init(text: "", () => ChangesFilter(step: 1));
        previousFilterBtn.Init(text: "", () => ChangesFilter(step: -1));
    }

    protected override void OnEnabled()
    {
        GameActionManager.FilterSearchAction.GetCurrentFilter = GetCurrentFilter;
        GameActionManager.FilterSearchAction.SetCurrentFilter = SetFilter;
        Texts.Changed += Show;
        Show();
    }

    protected override void OnDisabled()
    {
        if (GameActionManager.FilterSearchAction.GetCurrentFilter == GetCurrentFilter) GameActionManager.FilterSearchAction.GetCurrentFilter = null;
        if (GameActionManager.FilterSearchAction.SetCurrentFilter == SetFilter) GameActionManager.FilterSearchAction.SetCurrentFilter = null;
        Texts.Changed -= Show;
    }

    /// <summary>Sorts heroes. Exclusive ones always come first.</summary>
    public static List<IPlayerHero> GetFilterData(IEnumerable<IPlayerHero> items, string? searchType)
    {
        var exclusiveFirst = items.OrderByDescending(hero => hero.Exclusive);
        var sorted = searchType switch
        {
            RarityDesc => exclusiveFirst.ThenBy(IsMissing).ThenByDescending(hero => hero.Rarity).ThenByDescending(hero => hero.Starlevel),
            Starlevel => exclusiveFirst.ThenBy(IsMissing).ThenByDescending(hero => hero.Starlevel).ThenByDescending(hero => hero.Rarity),
            // Missing heroes come first, under the caption MISSING. In the list of items, the same key stands for OWNED, and owned items come first.
            Availability => exclusiveFirst.ThenByDescending(IsMissing).ThenByDescending(hero => hero.Rarity).ThenByDescending(hero => hero.Starlevel),
            _ => exclusiveFirst.ThenBy(IsMissing).ThenBy(hero => hero.Rarity).ThenByDescending(hero => hero.Starlevel),
        };
        return [.. sorted];
    }

    /// <summary>Sorts items, normally by rarity with the commonest first, and splits them into rows. Each group begins a new row.</summary>
    /// <param name="searchType">One of this class's constants, such as <see cref="Availability"/>. Null keeps the order and makes no groups.</param>
    public static List<FilterTypeRowData> GetFilterData(IEnumerable<GridItem> items, int numberOfTilesInARow, string? searchType)
    {
        if (searchType == null) return [.. items.Chunk(numberOfTilesInARow).Select(row => new FilterTypeRowData([.. row], HeaderType: "", Rarity: ""))];
        var byRarity = items.OrderBy(item => Client.Rarity.Parse(item.Rarity)).ThenBy(item => item.Sort);
        // Sorting once more keeps the earlier order among equal items.
        var sorted = searchType switch
        {
            Group => items,
            Availability => byRarity.OrderByDescending(item => item.IsOwned),
            RarityDesc => byRarity.OrderByDescending(item => Client.Rarity.Parse(item.Rarity)),
            _ => byRarity,
        };
        List<FilterTypeRowData> rows = [];
        foreach (var group in sorted.GroupBy(item => GetHeaderInfo(item, searchType)))
        {
            foreach (var (index, row) in group.Chunk(numberOfTilesInARow).Index())
            {
                // Only the first row of a group has a header.
                string header = index == 0 ? group.Key : "";
                // The headers OWNED and MISSING look like that of free items.
                string rarity = searchType == Availability ? "free" : row[0].Rarity;
                rows.Add(new([.. row], header, rarity));
            }
        }
        return rows;
    }

    /// <summary>The header of the group that an item belongs to.</summary>
    static string GetHeaderInfo(GridItem info, string searchType) => searchType switch
    {
        Group => info.Group,
        Availability => info.IsOwned ? "OWNED" : "MISSING",
        _ => info.Rarity,
    };

    static bool IsMissing(IPlayerHero hero) => GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.IsHeroUnlocked(hero.Configuration) != true;

    string GetCurrentFilter() => filterTypes[currentFilterIndex];

    /// <summary>
    /// Replaces the sort orders, unless the new list is null or empty, and selects the first one. The names in <see cref="filterAliesTypes"/> stay the same.
    /// </summary>
    void SetFilter(List<string>? newFilterList)
    {
        if (newFilterList is { Count: > 0 }) filterTypes = newFilterList;
        currentFilterIndex = 0;
        Show();
    }

    void ChangesFilter(int step)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        currentFilterIndex = (currentFilterIndex + step + filterTypes.Count) % filterTypes.Count;
        Show();
        GameActionManager.FilterSearchAction.OnFilterChange?.Invoke();
    }

    void Show() => currentFilterTxt.Text = ScriptLocalization.Get(filterAliesTypes[currentFilterIndex]).ToUpperInvariant();
}
