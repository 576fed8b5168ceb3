/*
 * Feeds a scroll list with the countries that match a search and saves the one that is tapped.
 * LoadData filters into mCountryFlagDetails, adds a RowData for each match to data and reloads the
 * list, which asks the IListSource methods for the number, height and content of its rows. A
 * tapped cell sends its row index to OnCountryFlagChanged, which looks the country up, saves it
 * and closes the popup shortly after. The index is valid for both lists, so they must keep the
 * same length and order.
 */
namespace Client;

/// <summary>Lets the player choose their country.</summary>
public sealed class CountryFlagSelectionView : PopUp, IListSource
{
    const float kRowHeight = 110, kCloseDelay = 0.2f;

    [Field] Image m_flagIcon = null!;
    [Field] Label? m_countryName;
    [Field] Button? m_dropDownBtn;
    [Field] Node m_scrollViewHolder = null!;
    [Field] ScrollList m_scrollView = null!;
    [Field] Template m_cell = null!;
    [Field] ToggleGroup m_countrySelectionToggle = null!;
    [Field] InputField m_searchInput = null!;
    [Field] Label m_noResultsFoundTxt = null!;
    [Field] Button m_closeBtn = null!;
    /// <summary>True if the list opens with the screen. Otherwise the screen closes at once.</summary>
    [Field] bool shouldEnableFlagSelector = true;

    readonly List<RowData> data = [];
    List<CountryFlagItem> mCountryFlagDetails = [];
    /// <summary>
    /// The first is the filter without "+", the second the text as typed, kept to recognise input
    /// that hasn't changed.
    /// </summary>
    string finalSearchTerm = "", previousSearchInput = "";

    static CountryFlagDetailManager Countries => CountryFlagDetailManager.GetInstance();

    public override void OnSetup()
    {
        m_scrollView.Source = this;
        m_searchInput.Changed += OnSearchForACountry;
        if (m_dropDownBtn != null) m_dropDownBtn.Tapped += OnCountrySelectionBtnClicked;
        m_closeBtn.Tapped += HideCountrySelectionScrollView;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        SetFlagAndCountryName();
        ShowOrHideCountryScrollView(shouldEnableFlagSelector);
    }

    public override void OnPop() => PopFinished();

    public void SetFlagAndCountryName() => Countries.GetFlagIconForCurrentSelectedCountry(flag =>
    {
        // The flag may arrive after the popup is gone, when its image and label can't be used any
        // more.
        if (!this.IsAlive()) return;
        if (flag != null) m_flagIcon.Sprite = flag;
        if (m_countryName != null && Countries.GetCurrentSelectedCountry() is { } country) m_countryName.Text = country.CountryName;
    });

    /// <summary>Opens the list and fills it with the countries that match the search.</summary>
    public void LoadData(bool clear)
    {
        m_scrollViewHolder.Active = true;
        // Both callers pass true. The list of countries below is replaced on each call, so rows
        // kept here would no longer match it by index.
        if (clear) data.Clear();
        mCountryFlagDetails = GetFilteredCountriesBasedOnSearch(finalSearchTerm, Countries.GetAvaiableCountryFlags());
        data.AddRange(mCountryFlagDetails.Select(country => new RowData { RowText = country.CompleteCountryName }));
        m_noResultsFoundTxt.Text = data.Count > 0 ? "" : QZ_UtilityClass.ToTitleCase(QZ_UI_Screen_Strings.NO_RESULT_FOUND);
        m_scrollView.Reload(factor: 0);
    }

    public static List<CountryFlagItem> GetFilteredCountriesBasedOnSearch(string searchString, List<CountryFlagItem> countries) =>
        Util.FilterList(countries, country => Util.ContainsTerm(country.CompleteCountryName, searchString));

    public void OnSearchForACountry(string searchString)
    {
        if (searchString == previousSearchInput) return;
        previousSearchInput = searchString;
        // A "+" is ignored, as in the search for friends.
        finalSearchTerm = searchString.Replace("+", "", StringComparison.Ordinal);
        LoadData(clear: true);
    }

    public void OnCountryFlagChanged(bool isSelected, int flagIndex)
    {
        // The country that loses the selection reports here as well, and must not be saved.
        if (!isSelected) return;
        // The index counts the filtered rows: if a search leaves three countries, index 2 is the
        // third match, not the third of all countries.
        GameManager.GetInstance().SaveCountry(mCountryFlagDetails[flagIndex].CountryCode, notify: true);
        SetFlagAndCountryName();
        // The short delay leaves the new selection visible before the popup closes.
        Schedule(HideCountrySelectionScrollView, kCloseDelay);
    }

    public void OnCountrySelectionBtnClicked() => ShowOrHideCountryScrollView(!m_scrollViewHolder.Active);

    public void ShowOrHideCountryScrollView(bool shouldShow)
    {
        if (!shouldShow)
        {
            HideCountrySelectionScrollView();
            return;
        }
        LoadData(clear: true);
        m_searchInput.Focus();
    }

    /// <summary>Clears the search and closes the whole popup.</summary>
    public void HideCountrySelectionScrollView()
    {
        finalSearchTerm = "";
        previousSearchInput = "";
        // Set silently, so that emptying the field doesn't start another search. The two terms are
        // therefore reset by hand, and the next opening begins with an empty search.
        m_searchInput.SetSilently("");
        UIManager.Instance.CloseScreen(ScreenId.FlagSelectorPopupId);
    }

    public static bool IsCurrentCountrySelected(string countryCode) => CountryFlagDetailManager.CurrentSelectedCountry == countryCode;

    public int GetNumberOfCells(ScrollList list) => data.Count;

    public float GetCellViewSize(ScrollList list, int dataIndex) => kRowHeight;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var cell = (CountryFlagCellView)list.GetCell(m_cell);
        var country = mCountryFlagDetails[dataIndex];
        cell.InitializeToggle(country.CompleteCountryName, icon: null, m_countrySelectionToggle,
            IsCurrentCountrySelected(country.CountryCode), OnCountryFlagChanged, dataIndex);
        // Asked for only after the cell is bound, because the callback compares the cell's id with
        // this row and may run at once if the flag is already there.
        Countries.GetFlagIconFor(country.CountryCode, icon =>
        {
            // When the flag arrives, the row may already show another country.
            if (cell.IsAlive() && cell.GetToggleId() == dataIndex) cell.SetFlagIcon(icon);
        });
        return cell;
    }
}
