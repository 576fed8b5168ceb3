using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>The grid of events to which a host can take the room.</summary>
public sealed class EventsViewConfig : CardGridConfig
{
    const string kQuestion = "Start this event now, with everybody who is here?";

    Action<bool, bool, string>? onEventCardSelected;
    string cardIdSelected = "";

    /// <summary>Loads the events. The callback receives whether an event was selected, whether the host can pay its fee, and its id.</summary>
    public async Task Init(Action<bool, bool, string> onEventCardSelected, string cardIdSelected)
    {
        this.onEventCardSelected = onEventCardSelected;
        this.cardIdSelected = cardIdSelected;
        // Events count as quick play. The match type changes even if the host selects none of them.
        QZGameAnalyticsDataHandler.SetCurrentMatchType(QZGameOptions.eQuickPlay);
        ShowLoader(true);
        var cards = await EventCards.GetCardViewArgsForEvents();
        if (m_cardGridView.IsAlive()) ShowCards(cards ?? [], OnEventCardClick);
    }

    public void HandleDisconnection() => onEventCardSelected = null;

    protected override bool IsSelected(CardViewArgs card) => card.id == cardIdSelected;

    void OnEventCardClick(string eventId)
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert())
        {
            Answer(didSelect: false, hasEnoughFunds: true);
            return;
        }
        if (GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(eventId) is not { } detail) return;
        // A host who can't pay the fee is offered the missing currency.
        if (!EventCards.CanPay(detail, offersMore: true))
        {
            Answer(didSelect: false, hasEnoughFunds: false);
            return;
        }
        EventCards.Ask(ScriptLocalization.Get(kQuestion), onYes: LoadMap, onNo: () => Answer(didSelect: false, hasEnoughFunds: true));

        void LoadMap()
        {
            var map = (GameMap)detail.eventCustomData!.Map;
            GameMapDownloader.LoadMap(map, isLoaded => Answer(didSelect: isLoaded, hasEnoughFunds: true));
        }

        void Answer(bool didSelect, bool hasEnoughFunds)
        {
            if (!didSelect) m_toggleGroup?.AllOff(silently: true);
            string selectedId = didSelect ? eventId : "";
            onEventCardSelected?.Invoke(didSelect, hasEnoughFunds, selectedId);
        }
    }
}
