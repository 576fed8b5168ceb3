using Client;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace QZ.UI;

/// <summary>Asks whether the player really wants to leave a tutorial or the arena. After the end of either, offers what to do next.</summary>
public sealed class TutorialSkipPopup : PopUp
{
    [Field] Label txtHeader = null!;
    [Field] Label txtMsg = null!;
    [Field] Button mLeftBtn = null!;
    [Field] Button mRightBtn = null!;
    [Field] Button mDeviceBackKey = null!;

    FirstMatch mFirstMatch = null!;
    GameEnteredEventListener? mEntered;
    TutorialScreenType currScreenType;

    static GameManager Game => GameManager.GetInstance();

    public static void Open(TutorialScreenType what) => UIManager.Instance.QueuePush(ScreenId.TutorialSkipPopupID, new() { ["ttp"] = what });

    public override void OnSetup()
    {
        mFirstMatch = new FirstMatch(this, TeamMatch.EventId);
        mLeftBtn.Tapped += OnLeft;
        mRightBtn.Tapped += OnRight;
        mDeviceBackKey.Tapped += () =>
        {
            // While a tutorial or arena is running, the back key does the same as the left button: the player stays. After the end, it does the same as the
            // right one.
            if (currScreenType is TutorialScreenType.SKIP or TutorialScreenType.TRY_HERO) OnLeft();
            else OnRight();
        };
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        currScreenType = data.Get<TutorialScreenType>("ttp");
        var (header, message, left, right) = currScreenType switch
        {
            TutorialScreenType.SKIP => (SKIP_TUTORIAL, ARE_YOU_SURE_YOU_WANT_TO_SKIP_TUTORIAL, NO_STAY, SKIP),
            TutorialScreenType.COMPLETED => (TUTORIAL_COMPLETED, YOU_DID_IT_GREAT_JON_NEXT_STEP, "", LETS_GO),
            TutorialScreenType.TRY_HERO => (EXIT.ToUpperInvariant(), ARE_YOU_SURE_YOU_WANT_TO_QUIT, NO_STAY, EXIT),
            TutorialScreenType.TRY_HERO_COMPLETED => (OBJECTIVE_COMPLETE, GREAT_JOB_WITH_THE_HERO_PLAY_AGAIN, REPLAY, EXIT),
            _ => (txtHeader.Text, txtMsg.Text, mLeftBtn.Text, mRightBtn.Text),
        };
        txtHeader.Text = header;
        txtMsg.Text = message;
        mLeftBtn.Text = left.ToUpperInvariant();
        mRightBtn.Text = right.ToUpperInvariant();
        mLeftBtn.Node.Active = left.Length > 0;
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => mEntered = new GameEnteredEventListener(Game, _ => mFirstMatch.OnRoomEntered());

    protected override void OnDisabled() => mEntered?.Dispose();

    void OnLeft()
    {
        // After the end of an arena, the left button starts it again.
        if (currScreenType == TutorialScreenType.TRY_HERO_COMPLETED) Game.QuorrelTutorialScene(Game.IsTryHeroTutorial, Game.IsRumbleOnboarding);
        UIManager.Instance.CloseScreenById(id.name);
    }

    void OnRight()
    {
        if (currScreenType is TutorialScreenType.TRY_HERO or TutorialScreenType.TRY_HERO_COMPLETED) LeaveArena();
        else LeaveTutorial();
    }

    void LeaveArena()
    {
        // Read before the scene ends, which resets these values. In Zombie Mode, players use their own hero and try none.
        var tried = Game.IsZombieMode ? null : Game.pWPlayerConfig;
        Game.EndOfflineScene();
        if (tried != null) mFirstMatch.GoToStarInfoScreen(tried);
        else mFirstMatch.GoToHomeScreen();
    }

    void LeaveTutorial()
    {
        bool isFirstSkip = currScreenType == TutorialScreenType.SKIP && !Game.ProfileManager.IsFirstTimeFTUELogSend;
        if (isFirstSkip && PWTutorialGameManager.Instance is { } lesson) GameAnalyticsEventTracker.Instance.LogFTUESkip(lesson.StepName);
        // From now on, no steps of tutorials are reported to analytics.
        Game.ProfileManager.IsFirstTimeFTUELogSend = true;
        Game.EndOfflineScene();
        mFirstMatch.GoToLobby();
    }
}
