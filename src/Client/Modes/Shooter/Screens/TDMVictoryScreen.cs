using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The stage after a team match: the winners dance in the sun, the others stand in the rain.</summary>
public sealed class TDMVictoryScreen : PopUp
{
    const string kResultSound = "Victory";

    [Field] Node mStage = null!;
    [Field] Node mRain = null!;
    [Field] Node mLeftRow = null!;
    [Field] Node mRightRow = null!;
    [Field] Template mAvatar = null!;
    [Field] Label txtWinnerTeamTitle = null!;
    [Field] Node mClutchBg = null!;
    [Field] Label txtClutch = null!;
    [Field] Label txtBlueTeamScore = null!;
    [Field] Label txtRedTeamScore = null!;
    [Field] Node mLoserBoard = null!;
    [Field] Node mParticleParent = null!;
    [Field] Node mTrophies = null!;
    [Field] Label txtTrophies = null!;
    [Field] Button ReMatchBtn = null!;

    readonly List<PumbleWarVictoryAvatarScript> listPumbleWarAvatar = [];
    readonly Dictionary<string, int> killDetails = [];

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static string Winner => Room.GetWinnerComp()?.WinnerSquadId ?? "";

    /// <summary>My side, or blue for who only watches.</summary>
    static string MySquad => Room.MyPlayer() is { } me && !me.IsSpectator() ? me.PlayerIds()?.SquadId ?? Ids.SQUADB : Ids.SQUADB;

    public override void OnSetup() => ReMatchBtn.Tapped += OnNext;

    public override void OnPush(Data data)
    {
        mParticleParent.Active = false;
        UIManager.Instance.CloseScreen(ScreenId.TDMSquadRevealScreenId, false);
        PushFinished();
        Run(Show());
    }

    public override void OnPop() => PopFinished();
    public override void OnFocus() => UIManager.Instance.SetBaseScreen("Rewards_Screen");

    protected override void OnEnabled()
    {
        if (UIManager.Instance.GetScreen(ScreenId.GameOverPopupId) is not null) UIManager.Instance.CloseScreen(ScreenId.GameOverPopupId, false);
        Game.OnGameEndResponse += OnGameEndResponse;
    }

    protected override void OnDisabled() => Game.OnGameEndResponse -= OnGameEndResponse;

    IEnumerator Show()
    {
        ReMatchBtn.Node.Active = false;
        mTrophies.Active = false;
        bool isDraw = Winner.Length == 0, won = Winner == MySquad;
        ShowOutcome(isDraw, won);
        FillRows(isDraw, won);
        ShowTrophies();
        yield return Wait.Seconds(1.9f);
        if (!isDraw)
        {
            mLoserBoard.TurnTo(won ? -9 : 9, 0.6f).With(Ease.OutElastic);
            mRain.Active = true;
        }
        if (won || isDraw)
        {
            mParticleParent.Active = true;
            QZ_SoundManager.Instance.PlayAudioClip("Bomb_Burst");
        }
        yield return Wait.Seconds(0.8f);
        foreach (var avatar in listPumbleWarAvatar) avatar.ShowMvp();
        yield return Wait.Seconds(1);
        ReMatchBtn.Node.Active = true;
        ReMatchBtn.Node.Scale = Vector2.Zero;
        ReMatchBtn.Node.ScaleTo(1, 1, 0.25f).With(Ease.OutBack);
        if (ReplayOffer.CanShowReplayButton) UIManager.Instance.QueuePush(ScreenId.TDMGameEndReplayButtonID);
        if (Game.ProfileManager is { } profile) profile.HeroUpgradeCount++;
    }

    void ShowOutcome(bool isDraw, bool won)
    {
        // who loses stands in the rain on the left, so the whole stage is turned round
        mStage.Scale = new(isDraw || won ? 1 : -1, 1);
        mRain.Active = false;
        txtWinnerTeamTitle.Text = (isDraw ? QZ_UI_Screen_Strings.DRAW : won ? QZ_UI_Screen_Strings.VICTORY : QZ_UI_Screen_Strings.DEFEAT).ToUpperInvariant() + "!";
        txtWinnerTeamTitle.Node.Scale = new(1.8f, 1.8f);
        txtWinnerTeamTitle.Node.ScaleTo(1, 1, 0.4f).With(Ease.OutBounce);
        mClutchBg.Active = isDraw || won;
        txtClutch.Text = isDraw ? QZ_UI_Screen_Strings.DRAW : Margin();
        string other = MySquad == Ids.SQUADB ? "sR" : Ids.SQUADB;
        txtBlueTeamScore.Text = $"{Room.FindOne(Types.SQUAD, MySquad).GetScore()}";
        txtRedTeamScore.Text = $"{Room.FindOne(Types.SQUAD, other).GetScore()}";
        QZ_SoundManager.Instance.PlayAudioClip(kResultSound);
    }

    /// <summary>How clear it was.</summary>
    static string Margin()
    {
        float red = Room.FindOne(Types.SQUAD, "sR").GetScore(), blue = Room.FindOne(Types.SQUAD, Ids.SQUADB).GetScore();
        float percent = MathF.Max(red, blue) > 0 ? MathF.Abs(red - blue) * 100 / MathF.Max(red, blue) : 0;
        return (percent switch
        {
            >= 75 => QZ_UI_Screen_Strings.BRUTAL,
            >= 50 => QZ_UI_Screen_Strings.EASY,
            >= 25 => QZ_UI_Screen_Strings.CHALLENGING,
            _ => QZ_UI_Screen_Strings.CLOSE_CALL,
        }).ToUpperInvariant();
    }

    void FillRows(bool isDraw, bool won)
    {
        var (left, right) = HeroCast.Teams();
        Fill(left, mLeftRow, isDraw || won, looksRight: true);
        Fill(right, mRightRow, isDraw || !won, looksRight: false);
        mLeftRow.Scale = Vector2.One * (isDraw ? 0.9f : won ? 1 : 0.8f);
        mRightRow.Scale = Vector2.One * (isDraw ? 0.9f : won ? 0.8f : 1);
    }

    void Fill(List<Actor> players, Node row, bool isWinner, bool looksRight)
    {
        foreach (var player in players)
        {
            if (player.IsSpectator()) continue;
            var avatar = mAvatar.Make(row).Get<PumbleWarVictoryAvatarScript>()!;
            avatar.SetAvatar(player, isWinner, looksRight, isBlue: looksRight);
            listPumbleWarAvatar.Add(avatar);
            killDetails.TryAdd(player.PlayerIds()?.SEId ?? player.Id, player.GetScore());
        }
    }

    void OnGameEndResponse(GameEndResponse response) => ShowTrophies();

    void ShowTrophies()
    {
        int trophies = Game.GetGameEndDisplayStats().GetTrophies();
        if (trophies == 0 || Room.MyPlayer().IsSpectator()) return;
        mTrophies.Active = true;
        txtTrophies.Text = trophies > 0 ? $"+{trophies}" : $"{trophies}";
    }

    void OnNext()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        if (Content.Get<Template>(ScreenId.TDMGameEndStatsScreenId.name) is null)
        {
            ConnectionWatch.GoHome(LeaveGameReason.CLIENT_REQUESTED_LEAVE);
            return;
        }
        var data = new Data();
        data.Add("impWin", Winner.Length == 0 ? GAME_END.DRAW : Winner == MySquad ? GAME_END.WIN : GAME_END.LOST);
        data.Add("killscr", killDetails);
        data.Add("time", (Room.Game().GetTimer(Ids.PLAYER_REPLAY_TIMER)?.TimeLeft ?? 0) / 1000);
        UIManager.Instance.CloseScreen(ScreenId.TDMGameEndReplayButtonID, false);
        UIManager.Instance.QueuePush(ScreenId.TDMGameEndStatsScreenId, data);
        UIManager.Instance.CloseScreen(ScreenId.TDMVictoryScreenId);
    }
}
