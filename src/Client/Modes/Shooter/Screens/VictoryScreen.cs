using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel;

namespace Client;

/// <summary>The stage of the winners: it comes when the match is decided and leads on to what the match brought me.</summary>
public abstract class VictoryScreen : PopUp
{
    const float kTabletScale = 0.9f, kRises = 0.25f, kRisesBy = 140;

    [Field] protected GameEndHeaderInfoPanelScript gameEndHeaderInfoPanelScript = null!;
    [Field] protected Node rectBodyTeams = null!;
    [Field] protected Node mParticleParent = null!;
    [Field] protected Template mAvatar = null!;
    [Field] Button ReMatchBtn = null!;

    readonly Dictionary<string, int> killDetails = [];
    protected Actor? myActor;
    bool mLeaves;

    protected static GameManager Game => GameManager.GetInstance();
    protected static State? Room => Game.GameData.State;

    /// <summary>As the next screen shall tell it.</summary>
    protected abstract GAME_END Outcome { get; }
    /// <summary>What the rules of the offers take for a win.</summary>
    protected abstract bool CountsAsWon { get; }

    public override bool PlaysOn => !ReMatchBtn.Node.Active;

    public override void OnSetup() => ReMatchBtn.Tapped += OnReMatchTapped;

    public override void OnPush(Data data)
    {
        myActor = Room.MyPlayer();
        mParticleParent.Active = ReMatchBtn.Node.Active = false;
        gameEndHeaderInfoPanelScript.Node.Active = !myActor.IsSpectator();
        if (Tarsel.Util.IsiPadDevice()) rectBodyTeams.Scale *= kTabletScale;
        // those who leave meanwhile have played too
        foreach (Actor player in Room.Players()) killDetails.TryAdd(player.PlayerIds()?.SEId ?? player.Id, player.GetScore());
        PushFinished();
    }

    public override void OnPop() => PopFinished();

    public override void OnFocus() => UIManager.Instance.SetBaseScreen("Rewards_Screen");

    protected override void OnEnabled()
    {
        foreach (var screen in (PopUp.Id[])[ScreenId.GameOverPopupId, ScreenId.PingSystemScreenId, ScreenId.TDMSquadRevealScreenId,
            ScreenId.InGameTeamStatsPopup, ScreenId.KillCamePopUpScreenId, ScreenId.SettingScreen])
            UIManager.Instance.CloseScreen(screen, false);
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

    /// <summary>As loud as the player wants his music; it goes on over the rewards until the next place has a tune of its own.</summary>
    protected static void PlayCurtainCall(string key) => QZ_SoundManager.Instance.PlayBgMusic(PumbleWarSoundManager.Instance?.GetAudioByKey(key));

    protected void ShowButtons(bool mayReplay)
    {
        if (mayReplay && Util.CanShowReplayButton()) UIManager.Instance.QueuePush(ScreenId.TDMGameEndReplayButtonID);
        float stands = ReMatchBtn.Rect.Position.Y;
        ReMatchBtn.Node.Active = true;
        ReMatchBtn.Rect.Position -= new Vector2(0, kRisesBy);
        ReMatchBtn.Rect.SlideTo(null, stands, kRises).With(Ease.OutBack);
    }

    protected void ReMatch()
    {
        if (mLeaves) return;
        mLeaves = true;
        ShowGameEndStatsScreen();
        UIManager.Instance.CloseScreen(id);
    }

    void ShowGameEndStatsScreen()
    {
        OfferPopupManager.Instance.CheckForWinLost(CountsAsWon);
        UIManager.Instance.CloseScreen(ScreenId.TDMGameEndReplayButtonID, false);
        TDMGameEndStatsScreen.Open(Outcome, killDetails);
    }
}
