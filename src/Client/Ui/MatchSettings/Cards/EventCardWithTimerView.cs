using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The poster of an event in a lobby, with the time that it still runs and what it costs.</summary>
public sealed class EventCardWithTimerView : QZLobbyModeSelectorCard
{
    [Field] EventCountDownTimer m_EventCountDownTimer = null!;
    [Field] Node m_feeContainer = null!;
    [Field] Label m_feeTxt = null!;
    [Field] Image m_feeIcon = null!;

    public override void InitializeCard(CardViewArgs card)
    {
        base.InitializeCard(card);
        var detail = card.data as GameEventEntryDetail;
        bool hasEnded = detail is { HasEventEnded: true };
        if (hasEnded) mTipText.Text = EVENT_ENDED;
        // what never ends has no clock
        m_EventCountDownTimer.Node.Active = detail is { HasEventEnded: false, IsIndefiniteEvent: false };
        m_EventCountDownTimer.SetEventCountDownTimer(m_EventCountDownTimer.Node.Active ? detail : null);
        var fee = hasEnded ? null : detail?.eventCustomData?.eventFee;
        m_feeContainer.Active = fee is { Value: > 0 };
        if (!m_feeContainer.Active) return;
        m_feeIcon.Sprite = AssetBundleManager.Instance.GetCurrencySprite(fee!.Type);
        m_feeTxt.Text = GameElementCurrency.RoundUp(fee.Value);
    }
}
