using Client;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace QZ.UI;

/// <summary>Praises the player for completing the tutorial, and then starts the first real match by itself.</summary>
public sealed class OnboardingRumbleCompletedPopup : PopUp
{
    const string kDefaultEvent = "TDMRB";
    const float kDisplayTime = 3.25f, kRetryInterval = 2, kFadeTime = 0.5f, kFadeDelay = 2;

    [Field] Label txtTutorialCompleted = null!;
    [Field] FadeGroup cgTutorialCompleted = null!;
    [Field] FadeGroup cgDialogBody = null!;
    [Field] Label txtHeader = null!;
    [Field] Label txtMsg = null!;
    [Field] Button mRightBtn = null!;
    [Field] Button mDeviceBackKey = null!;
    [Field] bool bSkipDetailViewscreen = true;

    FirstMatch mFirstMatch = null!;
    GameEnteredEventListener? mEntered;

    static GameManager Game => GameManager.GetInstance();

    public override void OnSetup()
    {
        mFirstMatch = new FirstMatch(this, kDefaultEvent);
        mRightBtn.Tapped += StartFirstMatch;
        mDeviceBackKey.Tapped += StartFirstMatch;
    }

    public override void OnPush(Data data)
    {
        // From now on, no steps of tutorials are reported to analytics.
        Game.ProfileManager.IsFirstTimeFTUELogSend = true;
        cgTutorialCompleted.Node.Active = true;
        if (bSkipDetailViewscreen)
        {
            Schedule(GoOn, kDisplayTime, kRetryInterval);
        }
        else
        {
            cgTutorialCompleted.FadeTo(0, kFadeTime).After(kFadeDelay);
            cgDialogBody.FadeTo(1, kFadeTime).After(kFadeDelay).OnStart(() => cgDialogBody.Touchable = true);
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
        // If the popup has a button, it appears after the praise, and earlier taps must not press it.
        cgTutorialCompleted.Alpha = 1;
        cgDialogBody.Alpha = 0;
        cgDialogBody.Touchable = false;
        mEntered = new GameEnteredEventListener(Game, _ => mFirstMatch.OnRoomEntered());
    }

    protected override void OnDisabled() => mEntered?.Dispose();

    /// <summary>Starts the match, unless another screen is on top. Called again and again, since the player has no button to retry.</summary>
    void GoOn()
    {
        if (UIManager.Instance.GetTopScreen() == this) StartFirstMatch();
    }

    void StartFirstMatch()
    {
        Game.EndOfflineScene();
        mFirstMatch.GoToLobby();
    }
}
