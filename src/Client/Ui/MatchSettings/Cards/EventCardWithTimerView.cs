namespace Client;

/// <summary>The poster of an event in a lobby, with the time that it still runs.</summary>
public sealed class EventCardWithTimerView : QZLobbyModeSelectorCard
{
    [Field] EventCountDownTimer m_EventCountDownTimer = null!;

    public override void InitializeCard(CardViewArgs card)
    {
        base.InitializeCard(card);
        var detail = card.data as GameEventEntryDetail;
        m_EventCountDownTimer.Node.Active = detail is { IsIndefiniteEvent: false };
        m_EventCountDownTimer.SetEventCountDownTimer(detail);
    }
}
