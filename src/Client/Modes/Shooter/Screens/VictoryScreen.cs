using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel;

namespace Client;

/// <summary>Base class for the podium screens that follow a match and lead on to the rewards.</summary>
public abstract class VictoryScreen : PopUp
{
    const float kTabletScale = 0.9f, kRiseTime = 0.25f, kRiseDistance = 140;

    [Field] protected GameEndHeaderInfoPanelScript gameEndHeaderInfoPanelScript = null!;
    [Field] protected Node rectBodyTeams = null!;
    [Field] protected Node mParticleParent = null!;
    [Field] protected Template mAvatar = null!;
    /// <summary>The button NEXT.</summary>
    [Field] Button ReMatchBtn = null!;

    /// <summary>Score of each player, by account id.</summary>
    readonly Dictionary<string, int> killDetails = [];
    protected Actor? myActor;
    bool mIsLeaving;

    protected static GameManager Game => GameManager.GetInstance();
    protected static State? Room => Game.GameData.State;

    /// <summary>The result of the match for the local player. The results screen that follows shows it, too.</summary>
    protected abstract GAME_END Outcome { get; }
    /// <summary>True if the match counts as a win: towards the next offer, and on the podium of a team match.</summary>
    protected abstract bool CountsAsWon { get; }

    public override bool ContinuesByItself => !ReMatchBtn.Node.Active;

    public override void OnSetup() => ReMatchBtn.Tapped += OnReMatchTapped;

    public override void OnPush(Data data)
    {
        myActor = Room.MyPlayer();
        mParticleParent.Active = ReMatchBtn.Node.Active = false;
        gameEndHeaderInfoPanelScript.Node.Active = !myActor.IsSpectator();
        if (Tarsel.Util.IsiPadDevice()) rectBodyTeams.Scale *= kTabletScale;
        // Players who leave from now on must appear in the results too.
        foreach (Actor player in Room.Players()) killDetails.TryAdd(player.PlayerIds()?.SEId ?? player.Id, player.GetScore());
        PushFinished();
    }

    public override void OnPop() => PopFinished();

    // For the analytics, the podium belongs to the rewards.
    public override void OnFocus() => UIManager.Instance.SetBaseScreen("Rewards_Screen");

    protected override void OnEnabled()
    {
        PopUp.Id[] screensOfMatch =
        [
            ScreenId.GameOverPopupId, ScreenId.PingSystemScreenId, ScreenId.TDMSquadRevealScreenId,
            ScreenId.InGameTeamStatsPopup, ScreenId.KillCamePopUpScreenId, ScreenId.SettingScreen,
        ];
        foreach (var screen in screensOfMatch) UIManager.Instance.CloseScreen(screen, playAnimation: false);
        QZ_DefaultAlertDialog.Close(MatchQuitting.kQuestion);
        Game.OnGameEndResponse += OnGameEndResponse;
    }

    protected override void OnDisabled()
    {
        Game.OnGameEndResponse -= OnGameEndResponse;
    }

    protected abstract void OnGameEndResponse(GameEndResponse response);

    protected virtual void OnReMatchTapped()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        ReMatch();
    }

    /// <summary>Plays the music of the podium. It continues until other music begins.</summary>
    protected static void PlayPodiumMusic(string key) => QZ_SoundManager.Instance.PlayBgMusic(PumbleWarSoundManager.Instance?.GetAudioByKey(key));

    protected void ShowButtons(bool mayReplay)
    {
        if (mayReplay && Util.CanShowReplayButton()) UIManager.Instance.QueuePush(ScreenId.TDMGameEndReplayButtonID);
        float endY = ReMatchBtn.Rect.Position.Y;
        ReMatchBtn.Node.Active = true;
        ReMatchBtn.Rect.Position -= new Vector2(0, kRiseDistance);
        ReMatchBtn.Rect.SlideTo(x: null, endY, kRiseTime).With(Ease.OutBack);
    }

    /// <summary>Goes on to the results, despite its name.</summary>
    protected void ReMatch()
    {
        if (mIsLeaving) return;
        mIsLeaving = true;
        ShowGameEndStatsScreen();
        UIManager.Instance.CloseScreen(id);
    }

    void ShowGameEndStatsScreen()
    {
        OfferPopupManager.Instance.CheckForWinLost(CountsAsWon);
        UIManager.Instance.CloseScreen(ScreenId.TDMGameEndReplayButtonID, playAnimation: false);
        TDMGameEndStatsScreen.Open(Outcome, killDetails);
    }
}
