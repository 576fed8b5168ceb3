using Client;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace QZ.UI;

/// <summary>The lesson is over: a moment of glory, then the first real match begins by itself.</summary>
public sealed class OnboardingRumbleCompletedPopup : PopUp
{
    const string kUsualEvent = "TDMRB";
    const float kGlory = 3.25f, kTriesAgainAfter = 2, kFade = 0.5f, kFadeAfter = 2;

    [Field] Label txtTutorialCompleted = null!;
    [Field] FadeGroup cgTutorialCompleted = null!;
    [Field] FadeGroup cgDialogBody = null!;
    [Field] Label txtHeader = null!;
    [Field] Label txtMsg = null!;
    [Field] Button mRightBtn = null!;
    [Field] Button mDeviceBackKey = null!;
    [Field] bool bSkipDetailViewscreen = true;

    FirstMatch mWay = null!;
    GameEnteredEventListener? mEntered;

    static GameManager Game => GameManager.GetInstance();

    public override void OnSetup()
    {
        mWay = new FirstMatch(this, kUsualEvent);
        mRightBtn.Tapped += OnRight;
        mDeviceBackKey.Tapped += OnRight;
    }

    public override void OnPush(Data data)
    {
        Game.ProfileManager.IsFirstTimeFTUELogSend = true;
        cgTutorialCompleted.Node.Active = true;
        if (bSkipDetailViewscreen)
        {
            Schedule(GoOn, kGlory, kTriesAgainAfter);
        }
        else
        {
            cgTutorialCompleted.FadeTo(0, kFade).After(kFadeAfter);
            cgDialogBody.FadeTo(1, kFade).After(kFadeAfter).OnStart(() => cgDialogBody.Touchable = true);
        }
        PushFinished();
        txtTutorialCompleted.Text = txtHeader.Text = TUTORIAL_COMPLETED;
        txtMsg.Text = YOU_DID_IT_GREAT_JON_NEXT_STEP;
        mRightBtn.Text = LETS_GO.ToUpperInvariant();
        QZ_SoundManager.Instance.PlayAudioClip("Result_Pumbles");
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        // a tap on the praise must not press the button that is still to come
        cgTutorialCompleted.Alpha = 1;
        cgDialogBody.Alpha = 0;
        cgDialogBody.Touchable = false;
        mEntered = new GameEnteredEventListener(Game, _ => mWay.OnRoomEntered());
    }

    protected override void OnDisabled() => mEntered?.Dispose();

    /// <summary>There is no button: whatever has kept him here, once it is gone the way is tried again.</summary>
    void GoOn()
    {
        if (UIManager.Instance.GetTopScreen() == this) OnRight();
    }

    void OnRight()
    {
        Game.EndOfflineScene();
        mWay.GoToLobby();
    }
}
