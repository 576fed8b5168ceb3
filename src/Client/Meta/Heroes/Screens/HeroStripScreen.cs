using Client;
using QZ_MiniTasks;

namespace Quorrels.UI.Screens;

/// <summary>Base class for screens with a row of hero cards. After the screen has opened, the row scrolls to one of them.</summary>
public abstract class HeroStripScreen : PopUp
{
    const float kScrollDelay = 0.5f, kScrollTime = 0.5f, kSnapTime = 0.1f;

    [Field] protected Label mHeaderTxt = null!;
    [Field] protected ScrollList mCurrentScrollRect = null!;
    [Field] Label m_unlockCharTxt = null!;
    [Field] CustomButtonView m_back = null!;

    protected string searchHeroName = "";

    /// <summary>Index of the card of the hero in focus; -1 if the row has none. The row reports it whenever it is filled.</summary>
    int currentIndex;

    /// <summary>Scroll position of the row before it was last filled.</summary>
    float previousPos;

    protected static IHeroInventory? Inventory => GameManager.GetInstance().HeroManager?.CurrentHeroInventory;

    public override void OnPop() => PopFinished();

    public void LoadStarData()
    {
        previousPos = mCurrentScrollRect.Factor;
        Inventory?.Refresh();
        var heros = Inventory?.GetSupportedHeros() ?? [];
        m_unlockCharTxt.Text = $"{Inventory?.HerosOwnedCount ?? 0} / {heros.Count}";
        ShowCards(heros);
    }

    public void SetIndex(int index) => currentIndex = index;

    public void SnapToPreviousPos() => Tween.Value(this, mCurrentScrollRect.Factor, previousPos, kSnapTime, value => mCurrentScrollRect.Factor = value);

    public abstract void OnBackTapped();

    protected abstract void UpdateText();

    /// <param name="heros">All heroes that the client supports.</param>
    protected abstract void ShowCards(List<IPlayerHero> heros);

    protected void ShowStrip(string heroInFocus)
    {
        searchHeroName = heroInFocus;
        // An empty list resets the sort order.
        GameActionManager.FilterSearchAction.SetCurrentFilter?.Invoke([]);
        UpdateText();
        LoadStarData();
        Schedule(CheckForRowIndexItem, kScrollDelay);
    }

    protected override void OnCreated() => m_back.Init(text: "", AudioClipHandler.ClickBack, OnBackTapped);

    protected override void OnEnabled()
    {
        GameActionManager.FilterSearchAction.OnFilterChange += LoadStarData;
        GameActionManager.StarScreen.SetIndex += SetIndex;
        GameActionManager.StarScreen.SnapToPrevious += SnapToPreviousPos;
        Texts.Changed += UpdateText;
    }

    protected override void OnDisabled()
    {
        GameActionManager.FilterSearchAction.OnFilterChange -= LoadStarData;
        GameActionManager.StarScreen.SetIndex -= SetIndex;
        GameActionManager.StarScreen.SnapToPrevious -= SnapToPreviousPos;
        Texts.Changed -= UpdateText;
    }

    /// <summary>Scrolls to the card of the hero in focus.</summary>
    void CheckForRowIndexItem()
    {
        if (currentIndex >= 0) mCurrentScrollRect.JumpTo(currentIndex, viewShare: 0.5f, cellShare: 0.5f, time: kScrollTime);
    }
}
