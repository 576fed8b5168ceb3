/*
 * Lets a player call an emergency meeting once the squad's tasks are done. OnSetup wires the
 * buttons once, and each push reads the squad's progress from the room. While the popup is
 * enabled, completed tasks can trigger the same check. SetEmergencyBellState turns the resulting
 * state into glass, glow, button and text.
 */
using Protocol.Rooms;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The popup with the buzzer. Its glass cover opens when the player's squad has finished all tasks.</summary>
public sealed class SILBuzzerPopup : PopUp
{
    public enum QZ_BuzzerPopupState { eDisabled, eActive, eUsed }

    const float kPressedDepth = 30;

    [Field] Sound mPressBuzzerClip = null!;
    [Field] Label txtMSG = null!;
    [Field] Node mRedGlow = null!, mGlassBack = null!, mGlassOpen = null!, mGlassClosed = null!;
    [Field] Image mButton = null!;
    [Field] Button mBuzzerBtn = null!, mCloseBtn = null!;
    [Field] Sprite sprButtonOn = null!, sprButtonOff = null!;

    /// <summary>
    /// The button's resting height, read once at setup. Depth is taken from this value and not from
    /// the current position, so repeated calls don't add up: from 100, a press gives 70 and a reset
    /// 100 again.
    /// </summary>
    float mButtonY;

    static GameManager Game => GameManager.GetInstance();

    public override void OnSetup()
    {
        mButtonY = mButton.Node.Position.Y;
        mBuzzerBtn.Tapped += BuzzerOnTap;
        mCloseBtn.Tapped += ClosedButtonOnTap;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Game.HoldMe(this, PlayerCanvasMode.InCam_AdminUI_Emergency);
        // Tasks may have been finished while the popup was closed and not listening.
        CheckAllTaskStatus();
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => Game.RaiseEvent += ListenToEvents;

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= ListenToEvents;
        Game.ReleaseMe(this);
    }

    public void CheckAllTaskStatus()
    {
        // Without a room, the result is null and counts as not ready.
        bool isReady = Game.GameData.Game?.SquidIslandData.IsMySquadReady == true;
        SetEmergencyBellState(isReady ? QZ_BuzzerPopupState.eActive : QZ_BuzzerPopupState.eDisabled);
    }

    public void SetEmergencyBellState(QZ_BuzzerPopupState state)
    {
        bool isOpen = state != QZ_BuzzerPopupState.eDisabled;
        mGlassOpen.Active = mRedGlow.Active = isOpen;
        mGlassClosed.Active = mGlassBack.Active = !isOpen;
        mButton.Sprite = isOpen ? sprButtonOn : sprButtonOff;
        float depth = state == QZ_BuzzerPopupState.eUsed ? kPressedDepth : 0;
        mButton.Node.Position = mButton.Node.Position with { Y = mButtonY - depth };
        // After a press, the previous message stays.
        if (state != QZ_BuzzerPopupState.eUsed) txtMSG.Text = isOpen ? ACTIVATE_BUZZER : COMPLETE_ALL_TASKS;
        // A used button stays lit but takes no taps, so a second tap doesn't send another call.
        mBuzzerBtn.Interactable = state == QZ_BuzzerPopupState.eActive;
    }

    public void BuzzerOnTap()
    {
        QZ_SoundManager.Instance.PlayAudioClip(mPressBuzzerClip);
        SetEmergencyBellState(QZ_BuzzerPopupState.eUsed);
        // When the room reports the call, SILManager closes the island's panels, including this
        // one.
        Game.SFS.CallEmergencyMeeting();
        // The popup closes even if the room doesn't respond, so that the player can try again.
        Schedule(ClosedButtonOnTap, after: 1);
    }

    public void ClosedButtonOnTap() => UIManager.Instance.CloseScreen(ScreenId.BuzzerPopupId);

    void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is TaskCompletedEvent && !mBuzzerBtn.Interactable) CheckAllTaskStatus();
    }
}
