using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>The grid from which a host takes his room to an event.</summary>
public sealed class EventsViewConfig : CardGridConfig
{
    const string kQuestion = "Start this event now, with everybody who is here?";

    Action<bool, bool, string>? onEventCardSelected;
    string cardIdSelected = "";

    /// <summary>The callback hears whether the host means it, whether he can pay, and which event it is.</summary>
    public async Task Init(Action<bool, bool, string> onEventCardSelected, string cardIdSelected)
    {
        (this.onEventCardSelected, this.cardIdSelected) = (onEventCardSelected, cardIdSelected);
        QZGameAnalyticsDataHandler.SetCurrentMatchType(QZGameOptions.eQuickPlay);
        ShowLoader(true);
        var cards = await EventCards.GetCardViewArgsForEvents();
        if (m_cardGridView.IsAlive()) ShowCards(cards ?? [], OnEventCardClick);
    }

    public void HandleDisconnection() => onEventCardSelected = null;

    protected override bool IsSelected(CardViewArgs card) => card.id == cardIdSelected;

    void OnEventCardClick(string eventId)
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) Answer(false, true);
        else if (GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(eventId) is not { } detail) return;
        else if (!EventCards.CanPay(detail, offersMore: true)) Answer(false, false);
        else EventCards.Ask(ScriptLocalization.Get(kQuestion), () => LoadMap((GameMap)detail.eventCustomData!.Map), () => Answer(false, true));

        void LoadMap(GameMap map) => GameMapDownloader.LoadMap(map, isThere => Answer(isThere, isThere));

        void Answer(bool didSelect, bool hasEnoughFunds)
        {
            if (!didSelect) m_toggleGroup?.AllOff(silently: true);
            onEventCardSelected?.Invoke(didSelect, hasEnoughFunds, didSelect ? eventId : "");
        }
    }
}
