using Client;
using Tarsel.Core;

namespace Quorrels.UI.Screens;

/// <summary>Shows all heroes in a row of cards.</summary>
public sealed class StarScreenScript : HeroStripScreen
{
    const float kAudienceInterval = 4;

    [Field] StarItemScrollView m_StarView = null!;
    [Field] Node? mAudience;

    /// <param name="link">Names the hero to which the row scrolls; by default the equipped one.</param>
    public static void Open(VLDeeplinkData? link = null, bool shouldHideCurrentScreen = false) =>
        UIManager.Instance.QueuePush(ScreenId.StarScreenId, new() { ["dplnk"] = link }, shouldHideCurrentScreen: shouldHideCurrentScreen);

    public override void OnPush(Data data)
    {
        PushFinished();
        InitializeUI(data);
    }

    public override void OnFocus() => UIManager.Instance.SetBaseScreen("HerosRoster_Screen"); // for the analytics

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // The audience moves a little now and then.
        Schedule(StirAudience, kAudienceInterval, kAudienceInterval);
        RentalEventCallbacks.OnRentalExpired += OnRentalExpired;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Unschedule(StirAudience);
        RentalEventCallbacks.OnRentalExpired -= OnRentalExpired;
    }

    protected override void ShowCards(List<IPlayerHero> heros) => m_StarView.LoadScrollView(heros, searchHeroName);

    public override void OnBackTapped()
    {
        if (Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName) Fader.ChangeBehind(Leave);
        else Leave();
    }

    void InitializeUI(Data data)
    {
        data.TryGet("dplnk", out VLDeeplinkData? link);
        string? heroId = link?.Item;
        if (string.IsNullOrEmpty(heroId)) heroId = Inventory?.GetCurrentHero()?.BaseId ?? "";
        ShowStrip(heroId);
        FetchOffers().Forget();
    }

    /// <summary>Fetches all offers again, then reloads the cards, since they show the offers for their heroes.</summary>
    async Task FetchOffers()
    {
        if (GameManager.GetInstance().GameOfferManager is { } offers) await offers.RefreshOffers().For(this);
        mCurrentScrollRect.Reload();
    }

    protected override void UpdateText() => mHeaderTxt.Text = ScriptLocalization.Get("HEROES").ToUpperInvariant();

    /// <summary>Prevents scrolling while the tutorial lets the player press only the highlighted button.</summary>
    protected override void OnFrame() => ScrollIntractable(CrateTutorial.Instance?.IsBlocking != true);

    /// <summary>Allows or prevents scrolling. Despite the method's name, true allows it.</summary>
    void ScrollIntractable(bool value) => mCurrentScrollRect.Horizontal = value;

    void StirAudience()
    {
        if (mAudience == null) return;
        Tween.StopAll(mAudience);
        mAudience.Scale = System.Numerics.Vector2.One;
        mAudience.ScaleTo(x: 1, y: 1.02f, time: 0.12f).Loop(times: 2, LoopKind.Back); // up and down again
    }

    void OnRentalExpired(string rentalId, string itemId) => LoadStarData();

    static void Leave() => WayBack.From(ScreenId.StarScreenId);
}
