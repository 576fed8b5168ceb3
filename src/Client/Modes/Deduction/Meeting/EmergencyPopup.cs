/*
 * Shows each frame whether the local player may call a meeting, and sends the call when the bell
 * is tapped. OnPush resets the state and holds the player, and OnDisabled releases them. In
 * between, OnFrame lets UpdateMsgAndTimer choose the text and the bell's state from the sabotage,
 * the cooldown and the meetings left. A tap sets eUsed, which stops these updates until the next
 * push.
 */
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The popup with the emergency bell, which calls a meeting.</summary>
public sealed class EmergencyPopup : PopUp
{
    public enum QZ_EmergencyPopupState { eDisabled, eActive, eUsed }

    /// <summary>Degrees by which the rays behind the bell turn each second.</summary>
    const float kRayTurnSpeed = 10;

    [Field] Label txtMSGWithTimer = null!;
    [Field] Button mEmergencyMettingBtn = null!, mCloseBtn = null!;
    [Field] Image mBellIcon = null!;
    [Field] Node mRays = null!;

    static readonly Color sDisabledColor = Color.Parse("#8C84B0")!.Value;
    QZ_EmergencyPopupState? mState;

    /// <summary>True while the popup shows how many meetings the player can still call; false while it says why they have to wait.</summary>
    bool timerDoneHandled;

    static GameManager Game => GameManager.GetInstance();
    static Game? Room => Game.GameData.Game;
    /// <summary>
    /// Without a room this is 0, which counts as no cooldown.
    /// </summary>
    static float CooldownLeft => Room?.TimeLeftForTimerType(TimerType.EMERGENCY_COOLDOWN) ?? 0;

    public override void OnSetup()
    {
        mEmergencyMettingBtn.Tapped += EmergencyMeetingOnTap;
        mCloseBtn.Tapped += ClosedButtonOnTap;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        // Null differs from every state, so the first update sets up the bell again even if the
        // popup was last closed in that same state. It also ends eUsed, which would keep OnFrame
        // from updating.
        mState = null;
        timerDoneHandled = false;
        Game.HoldMe(this, PlayerCanvasMode.InCam_AdminUI_Emergency);
    }

    public override void OnPop() => PopFinished();

    protected override void OnDisabled() => Game.ReleaseMe(this);

    protected override void OnFrame()
    {
        mRays.Angle += kRayTurnSpeed * Clock.Delta;
        if (mState != QZ_EmergencyPopupState.eUsed) UpdateMsgAndTimer();
    }

    void UpdateMsgAndTimer()
    {
        bool isCrisis = Game.GameData.GetActiveSabotageId() != null;
        bool isReady = !isCrisis && CooldownLeft <= 0;
        // The text for a ready bell is written once, whereas the waiting text is renewed each
        // frame because its seconds change. A new crisis or cooldown clears the flag, so the ready
        // text returns afterwards.
        if (isReady && timerDoneHandled) return;
        timerDoneHandled = isReady;
        // A crisis takes precedence over the cooldown, whose seconds aren't shown meanwhile.
        if (isCrisis) ShowState(QZ_EmergencyPopupState.eDisabled, QZ_UI_Screen_Strings.EMERGENCY_MEETING_CRISIS);
        else if (!isReady)
        {
            // The cast cuts off fractions: 12.9 is shown as 12, and during the last second 0 is
            // shown while the bell is still disabled.
            string seconds = ((int)CooldownLeft).ToString(CultureInfo.InvariantCulture);
            ShowState(QZ_EmergencyPopupState.eDisabled, Format("EMERGENCY_MEETING_WAITING", seconds));
        }
        else if (Game.GameData.GetMyPlayer() is { } me)
        {
            var state = me.EmergencyMeetingsLeft > 0 ? QZ_EmergencyPopupState.eActive : QZ_EmergencyPopupState.eDisabled;
            string meetingsLeft = me.EmergencyMeetingsLeft.ToString(CultureInfo.InvariantCulture);
            ShowState(state, Format("EMERGENCY_MEETING_LEFT", ClassicLooks.NameOf(me, limit: 14), meetingsLeft));
        }
    }

    public void SetEmergencyBellState(QZ_EmergencyPopupState state)
    {
        // ShowState comes here every frame during a wait, so an unchanged state is skipped.
        if (state == mState) return;
        mState = state;
        mEmergencyMettingBtn.Interactable = mRays.Active = state == QZ_EmergencyPopupState.eActive;
        // A used bell keeps its full colour although it can't be tapped any more.
        mBellIcon.Color = state == QZ_EmergencyPopupState.eDisabled ? sDisabledColor : Color.White;
    }

    public void EmergencyMeetingOnTap()
    {
        // Checked again at the tap, since the bell's state isn't recomputed while it stays ready
        // and doesn't depend on whether the player is alive.
        if (Game.GameData.GetMyPlayer() is not { EmergencyMeetingsLeft: > 0, IsAlive: true } || CooldownLeft > 0) return;
        // Comes before the call, so that the button is already locked against a second tap while
        // the popup closes.
        SetEmergencyBellState(QZ_EmergencyPopupState.eUsed);
        mBellIcon.Node.Shake(strength: 14, time: 0.4f);
        Game.SFS.CallEmergencyMeeting();
        QZGameAnalyticsDataHandler.Instance.EmergencyMeetingCalled++;
        ClosedButtonOnTap();
    }

    public void ClosedButtonOnTap()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        UIManager.Instance.CloseScreen(ScreenId.EmergencyMeetingPopupId);
    }

    void ShowState(QZ_EmergencyPopupState state, string text)
    {
        SetEmergencyBellState(state);
        txtMSGWithTimer.Text = text;
    }

    static string Format(string term, params string[] values) => ScriptLocalization.Format(term, values);
}
