/*
 * Adds an event's timer and entry fee to a lobby card, both read from the GameEventEntryDetail in
 * the card's data. Other data leaves the timer and the fee hidden.
 */
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The card of an event in a lobby, with its remaining time and entry fee.</summary>
public sealed class EventCardWithTimerView : QZLobbyModeSelectorCard
{
    [Field] EventCountDownTimer m_EventCountDownTimer = null!;
    [Field] Node m_feeContainer = null!;
    [Field] Label m_feeTxt = null!;
    [Field] Image m_feeIcon = null!;

    public override void InitializeCard(CardViewArgs card)
    {
        // The base class must go first: it writes the tip that an ended event replaces below.
        base.InitializeCard(card);
        var detail = card.data as GameEventEntryDetail;
        bool hasEnded = detail is { HasEventEnded: true };
        if (hasEnded) mTipText.Text = EVENT_ENDED;
        // Events without an end have no timer.
        bool hasTimer = detail is { HasEventEnded: false, IsIndefiniteEvent: false };
        m_EventCountDownTimer.Node.Active = hasTimer;
        m_EventCountDownTimer.SetEventCountDownTimer(hasTimer ? detail : null);
        var fee = hasEnded ? null : detail?.eventCustomData?.eventFee;
        m_feeContainer.Active = fee is { Value: > 0 };
        if (!m_feeContainer.Active) return;
        // A null fee doesn't match the pattern above, so the method has already returned in that
        // case.
        m_feeIcon.Sprite = AssetBundleManager.Instance.GetCurrencySprite(fee!.Type);
        m_feeTxt.Text = GameElementCurrency.RoundUp(fee.Value);
    }
}
