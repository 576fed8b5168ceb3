using Api;
using QZ_UIScreens;
using Tarsel.Analytics;
using Tarsel.Core;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The button of the entry screen for the first event that is running or coming soon.</summary>
public sealed class FeaturedEventButton : Component
{
    [Field] Button m_GameEventBtn = null!;
    [Field] Label m_gameEventAvaibilityText = null!;
    [Field] Label m_gameEventNameTxt = null!;
    [Field] DownloablePicView m_eventBtnView = null!;
    [Field] DownloablePicView m_eventBtnHighlightView = null!;
    [Field] ModeStakes mStakes = null!;

    bool mShouldFetchCachedData;
    GameEventEntryDetail? eventEntryDetail;

    /// <summary>Called before the button opens anything. If it returns false nothing is opened.</summary>
    public Func<bool>? CanLeave { get; set; }

    protected override void OnCreated() => m_GameEventBtn.Tapped += OnGameEventBtnClicked;

    protected override void OnEnabled()
    {
        Texts.Changed += OnLocalize;
        if (GameEventManager.GetInstance() is { } events) events.OnGameEventsFetch += OnGameEventsFetched;
    }

    protected override void OnDisabled()
    {
        Texts.Changed -= OnLocalize;
        if (GameEventManager.GetInstance() is { } events) events.OnGameEventsFetch -= OnGameEventsFetched;
        m_GameEventBtn.Node.Active = false;
    }

    public async Task CheckAndShowEventsBtn()
    {
        if (GameEventManager.GetInstance() is not { } manager) return;
        // Events that are known already are shown at once, so that the column of buttons doesn't jump.
        SetEventBtnState(manager.GetGameEventEntryDetails(VLConstants.ClientGameId) ?? []);
        var events = await manager.FetchGameEventsAndDetails(mShouldFetchCachedData).For(this);
        mShouldFetchCachedData = true;
        if (events != null) SetEventBtnState(events);
        if (events is { Count: > 0 } || PreRegistrationManager.GetInstance() is not { } lists) return;
        // Without an event the button is still shown if the player can pre-register for one.
        if (await lists.FetchAvailable(fetchCached: true).For(this) is { IsSuccess: true, Response.Count: > 0 }) m_GameEventBtn.Node.Active = true;
    }

    public void OnGameEventBtnClicked() => QZ_EntryScreen.Press(m_GameEventBtn, () =>
    {
        QZGameAnalyticsDataHandler.Instance.DidJoinViaCode = false;
        if (CanLeave?.Invoke() == false || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (eventEntryDetail is { IsEventYetToStart: true } coming)
        {
            EventSeasonsScreen.Open(ScreenId.MainEntryScreenId);
            OfferEarlyAccess(coming);
        }
        else if (eventEntryDetail?.eventEntry is { } running) EventSeasonDetailScreen.Open(running.Id, ScreenId.MainEntryScreenId, plays: true);
        // Without an event, quick play opens: its list of modes also shows the event for which players can pre-register.
        else RoomEntry.OpenQuickPlay();
    });

    void OnGameEventsFetched(List<GameEventEntryDetail>? events)
    {
        if (events != null) SetEventBtnState(events);
        // If the request failed, the button keeps its event, but no longer says that it is available.
        else m_gameEventAvaibilityText.Text = EVENTS;
    }

    void SetEventBtnState(List<GameEventEntryDetail> events)
    {
        eventEntryDetail = events.Find(entry => entry.IsEventYetToStart || entry.IsEventRunning);
        m_GameEventBtn.Node.Active = eventEntryDetail != null;
        var custom = eventEntryDetail?.eventCustomData;
        Show(m_eventBtnView, custom?.eventTileBgImg);
        Show(m_eventBtnHighlightView, custom?.eventTileHighlightImg);
        mStakes.Show(eventEntryDetail is { IsEventRunning: true } ? eventEntryDetail : null);
        m_gameEventAvaibilityText.Node.Parent!.Active = custom is { ShowTileText: true };
        OnLocalize();
    }

    void OnLocalize()
    {
        // An event that is coming soon has the same text as a running one.
        m_gameEventAvaibilityText.Text = eventEntryDetail == null ? EVENTS : AVAILABLE_NOW;
        m_gameEventNameTxt.Text = Label.Escape(ScriptLocalization.Get(eventEntryDetail?.eventEntry?.Title ?? "").ToUpperInvariant());
    }

    /// <summary>Opens the popup about early access, if the event has one and the player isn't approved yet.</summary>
    static void OfferEarlyAccess(GameEventEntryDetail coming)
    {
        var rules = GameSettingsManager.ConfigDetails.EventPopupSettings;
        if (coming.eventEntryStatus != PlayerEventEntryStatus.PlayerEventApproved
            && rules.GetEventPopupSetting(coming.eventEntry!.Id, EventPopupType.EarlyAccess) is { } rule)
            QZPopUpManager.Instance?.ShowEarlyAccessPopup(rule);
    }

    static void Show(DownloablePicView view, string? address)
    {
        if (string.IsNullOrEmpty(address)) view.Reset();
        else view.Init(url: address, fileName: address);
    }
}
