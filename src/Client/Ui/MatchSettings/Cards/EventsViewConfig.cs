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
        ShowLoader(true);
        var cards = await EventCards.GetCardViewArgsForEvents();
        if (m_cardGridView.IsAlive()) ShowCards(cards ?? [], OnEventCardClick);
    }

    public void HandleDisconnection() => onEventCardSelected = null;

    protected override bool IsSelected(CardViewArgs card) => card.id == cardIdSelected;

    void OnEventCardClick(string eventId)
    {
        if (GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(eventId) is not { } detail) return;
        if (EventCards.CanPay(detail, offersMore: true)) EventCards.Ask(kQuestion, () => Answer(true, true), () => Answer(false, true));
        else Answer(true, false);

        void Answer(bool didSelect, bool hasEnoughFunds)
        {
            if (m_cardGridView.IsAlive()) m_cardGridView.Refresh();
            onEventCardSelected?.Invoke(didSelect, hasEnoughFunds, eventId);
        }
    }
}
