using Client;
using VelMora.Core;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>Last card in the list of modes: a current or upcoming game event, or else the current pre-registration.</summary>
public sealed class GameEventsCardsSection : BaseCellView
{
    [Field] EventSeasonCard m_liveEventCard = null!;
    [Field] GameEventCardUI m_eventCard = null!;

    GameEventEntryDetail? eventEntryDetail;

    static List<GameEventEntryDetail> CachedEvents => GameEventManager.GetInstance()?.GetGameEventEntryDetails(VLConstants.ClientGameId) ?? [];

    /// <summary>The first event that is running or starts within 30 days; null if there is none.</summary>
    public static GameEventEntryDetail? Live => CachedEvents.Find(detail => detail.IsEventYetToStart || detail.IsEventRunning);

    public void SetupGameEventTile()
    {
        eventEntryDetail = Live;
        m_liveEventCard.Node.Active = eventEntryDetail != null;
        m_eventCard.Node.Active = eventEntryDetail == null;
        if (eventEntryDetail != null)
            m_liveEventCard.InitailizeEventCard(eventEntryDetail, ProcessButtonTapForGameEvent, btnText: CachedEvents.Count < 2 ? PLAY : EVENTS, index: 0);
        else CheckForPreregistration().Forget();
    }

    async Task CheckForPreregistration()
    {
        m_eventCard.SetEventGameCard(preRegistrationEntry: null);
        if (PreRegistrationManager.GetInstance() is not { } preRegistrations) return;
        var available = await preRegistrations.FetchAvailable(fetchCached: true).For(this);
        // If the section shows a game event by now, this card stays hidden.
        if (eventEntryDetail == null) m_eventCard.SetEventGameCard(available.IsSuccess ? available.Response?.FirstOrDefault() : null);
    }

    void ProcessButtonTapForGameEvent(bool isAvaiable, string eventId, int map)
    {
        var sameType = GameEventManager.GetInstance()?.GetGameEventDetailsForType(eventEntryDetail!.eventEntry!.Type) ?? [];
        bool isOnlyOneAndRunning = sameType is [{ IsEventRunning: true }];
        if (isOnlyOneAndRunning) EventSeasonDetailScreen.Open(eventId, previous: ScreenId.GameModeScreenId);
        else EventSeasonsScreen.Open(previous: ScreenId.GameModeScreenId);
    }
}
