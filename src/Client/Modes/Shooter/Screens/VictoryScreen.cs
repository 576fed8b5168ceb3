using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The stage of the winners: it comes when the match is decided and leads on to what the match brought me.</summary>
public abstract class VictoryScreen : PopUp
{
    const float kNarrow = 1.5f, kNarrowScale = 0.9f;

    [Field] protected GameEndHeaderInfoPanelScript gameEndHeaderInfoPanelScript = null!;
    [Field] protected Node rectBodyTeams = null!;
    [Field] protected Node mParticleParent = null!;
    [Field] protected Template mAvatar = null!;
    [Field] protected Button ReMatchBtn = null!;

    readonly Dictionary<string, int> killDetails = [];
    protected Actor? myActor;
    bool mLeaves;

    protected static GameManager Game => GameManager.GetInstance();
    protected static State? Room => Game.GameData.State;

    /// <summary>As the next screen shall tell it.</summary>
    protected abstract GAME_END Outcome { get; }

    public override void OnSetup() => ReMatchBtn.Tapped += OnReMatchTapped;

    public override void OnPush(Data data)
    {
        myActor = Room.MyPlayer();
        mParticleParent.Active = ReMatchBtn.Node.Active = false;
        gameEndHeaderInfoPanelScript.Node.Active = !myActor.IsSpectator();
        if (Engine.Screen.Aspect < kNarrow) rectBodyTeams.Scale *= kNarrowScale;
        // those who leave meanwhile have played too
        foreach (Actor player in Room.Players()) killDetails.TryAdd(player.PlayerIds()?.SEId ?? player.Id, player.GetScore());
        PushFinished();
    }

    public override void OnPop() => PopFinished();

    public override void OnFocus() => UIManager.Instance.SetBaseScreen("Rewards_Screen");

    protected override void OnEnabled()
    {
        foreach (var screen in (PopUp.Id[])[ScreenId.GameOverPopupId, ScreenId.PingSystemScreenId, ScreenId.TDMSquadRevealScreenId, ScreenId.InGameTeamStatsPopup, ScreenId.KillCamePopUpScreenId])
            UIManager.Instance.CloseScreen(screen, false);
        Game.OnGameEndResponse += OnGameEndResponse;
    }

    protected override void OnDisabled() => Game.OnGameEndResponse -= OnGameEndResponse;

    protected abstract void OnGameEndResponse(GameEndResponse response);

    protected virtual void OnReMatchTapped()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        ReMatch();
    }

    protected void Cheer()
    {
        mParticleParent.Active = true;
        QZ_SoundManager.Instance.PlayAudioClip("Bomb_Burst");
        QZ_SoundManager.Instance.PlayAudioClip("Crowd");
    }

    protected void ShowButtons(bool mayReplay)
    {
        if (mayReplay && Util.CanShowReplayButton()) UIManager.Instance.QueuePush(ScreenId.TDMGameEndReplayButtonID);
        ReMatchBtn.Node.Active = true;
        ReMatchBtn.Node.Scale = Vector2.Zero;
        ReMatchBtn.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
    }

    protected void ReMatch()
    {
        if (mLeaves) return;
        mLeaves = true;
        var data = new Data();
        data.Add("impWin", Outcome);
        data.Add("killscr", killDetails);
        data.Add("time", (Room.Game().GetTimer(Ids.PLAYER_REPLAY_TIMER)?.TimeLeft ?? 0) / 1000);
        UIManager.Instance.CloseScreen(ScreenId.TDMGameEndReplayButtonID, false);
        UIManager.Instance.QueuePush(ScreenId.TDMGameEndStatsScreenId, data);
        UIManager.Instance.CloseScreen(id);
    }
}
