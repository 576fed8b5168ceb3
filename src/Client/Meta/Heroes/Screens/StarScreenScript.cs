using Client;
using QZ_MiniTasks;
using Tarsel.Core;

namespace Quorrels.UI.Screens;

/// <summary>All heroes as a row of toys in their boxes; those one owns step out.</summary>
public sealed class StarScreenScript : PopUp
{
    const float kBeforeScroll = 0.5f, kScrollTime = 0.5f, kSnapTime = 0.1f, kBlinkEvery = 4;

    [Field] Label mHeaderTxt = null!;
    [Field] Label m_unlockCharTxt = null!;
    [Field] CustomButtonView m_back = null!;
    [Field] StarItemScrollView m_StarView = null!;
    [Field] ScrollList mCurrentScrollRect = null!;
    [Field] Node? mAudience;

    int currentIndex;
    float previousPos;
    string searchHeroName = "";

    static IHeroInventory? Inventory => GameManager.GetInstance().HeroManager?.CurrentHeroInventory;

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeUI(data);
    }

    public override void OnPop() => PopFinished();

    public override void OnFocus() => UIManager.Instance.SetBaseScreen("HerosRoster_Screen");

    protected override void OnCreated() => m_back.Init("", AudioClipHandler.ClickBack, OnBackTapped);

    protected override void OnEnabled()
    {
        GameActionManager.FilterSearchAction.OnFilterChange += LoadStarData;
        GameActionManager.StarScreen.SetIndex += SetIndex;
        GameActionManager.StarScreen.SnapToPrevious += SnapToPreviousPos;
        Texts.Changed += SetHeader;
        // one in the audience has noticed the player
        Schedule(Blink, kBlinkEvery, kBlinkEvery);
    }

    protected override void OnDisabled()
    {
        GameActionManager.FilterSearchAction.OnFilterChange -= LoadStarData;
        GameActionManager.StarScreen.SetIndex -= SetIndex;
        GameActionManager.StarScreen.SnapToPrevious -= SnapToPreviousPos;
        Texts.Changed -= SetHeader;
        Unschedule(Blink);
    }

    public void LoadStarData()
    {
        previousPos = mCurrentScrollRect.Factor;
        Inventory?.Refresh();
        var heros = Inventory?.GetSupportedHeros() ?? [];
        m_unlockCharTxt.Text = $"{Inventory?.HerosOwnedCount ?? 0} / {heros.Count}";
        m_StarView.LoadScrollView(heros, searchHeroName);
    }

    public void SetIndex(int index) => currentIndex = index;

    public void SnapToPreviousPos() => Tween.Value(this, mCurrentScrollRect.Factor, previousPos, kSnapTime, value => mCurrentScrollRect.Factor = value);

    public void OnBackTapped()
    {
        if (Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName) Fader.Behind(GoHome);
        else Leave();
    }

    void InitializeUI(Data data)
    {
        var link = data.TryGet("dplnk", out VLDeeplinkData? deeplink) ? deeplink?.Item : null;
        searchHeroName = string.IsNullOrEmpty(link) ? Inventory?.GetCurrentHero()?.BaseId ?? "" : link;
        GameActionManager.FilterSearchAction.SetCurrentFilter?.Invoke([]);
        SetHeader();
        LoadStarData();
        FetchOffers().Forget();
        Schedule(CheckForRowIndexItem, kBeforeScroll);
    }

    /// <summary>Cards that can be had at once say so as soon as it is known.</summary>
    async Task FetchOffers()
    {
        await HeroOffer.Fetch();
        if (this.IsAlive()) mCurrentScrollRect.Reload();
    }

    void SetHeader() => mHeaderTxt.Text = ScriptLocalization.Get("HEROES").ToUpperInvariant();

    void CheckForRowIndexItem()
    {
        Unschedule(CheckForRowIndexItem);
        if (currentIndex >= 0) mCurrentScrollRect.JumpTo(currentIndex, 0.5f, 0.5f, time: kScrollTime);
    }

    /// <summary>The card that the coach points at stays where it is.</summary>
    protected override void OnFrame() => mCurrentScrollRect.Horizontal = CrateTutorial.Instance?.IsTutorialPlaying() != true;

    void Blink()
    {
        if (mAudience == null) return;
        Tween.StopAll(mAudience);
        mAudience.Scale = System.Numerics.Vector2.One;
        mAudience.ScaleTo(1, 1.02f, 0.12f).Loop(2, LoopKind.Back);
    }

    static void Leave() => UIManager.Instance.CloseScreenById(ScreenId.StarScreenId.name);

    static void GoHome()
    {
        Leave();
        UIManager.Instance.QueuePush(ScreenId.HomeScreenId);
    }
}
