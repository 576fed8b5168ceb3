using Client;
using VelMora.Core;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>
/// The event of the day at the end of the modes. It leads to its page, or to the list if there are more of its kind; without one there may be a
/// sign-up.
/// </summary>
public sealed class GameEventsCardsSection : BaseCellView
{
    [Field] EventSeasonCard m_liveEventCard = null!;
    [Field] GameEventCardUI m_eventCard = null!;

    GameEventEntryDetail? eventEntryDetail;

    static List<GameEventEntryDetail> Known => GameEventManager.GetInstance()?.GetGameEventEntryDetails(VLConstants.ClientGameId) ?? [];

    /// <summary>The first that runs or is about to.</summary>
    public static GameEventEntryDetail? Live => Known.Find(detail => detail.IsEventYetToStart || detail.IsEventRunning);

    public void SetupGameEventTile()
    {
        eventEntryDetail = Live;
        m_liveEventCard.Node.Active = eventEntryDetail != null;
        m_eventCard.Node.Active = eventEntryDetail == null;
        if (eventEntryDetail != null) m_liveEventCard.InitailizeEventCard(eventEntryDetail, ProcessButtonTapForGameEvent, Known.Count < 2 ? PLAY : EVENTS, 0);
        else CheckForPreregistration().Forget();
    }

    async Task CheckForPreregistration()
    {
        m_eventCard.SetEventGameCard(null);
        if (PreRegistrationManager.GetInstance() is not { } lists) return;
        var available = await lists.FetchAvailable(true).For(this);
        if (eventEntryDetail == null) m_eventCard.SetEventGameCard(available.IsSuccess ? available.Response?.FirstOrDefault() : null);
    }

    void ProcessButtonTapForGameEvent(bool isAvaiable, string eventId, int map)
    {
        var series = GameEventManager.GetInstance()?.GetGameEventDetailsForType(eventEntryDetail!.eventEntry!.Type) ?? [];
        if (series is [{ IsEventRunning: true }]) EventSeasonDetailScreen.Open(eventId, ScreenId.GameModeScreenId);
        else EventSeasonsScreen.Open(ScreenId.GameModeScreenId);
    }
}
