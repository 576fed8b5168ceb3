using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The stage after a royale: the last one standing, or the last squad round its best.</summary>
public sealed class BattleRoyaleVictoryScreen : PopUp
{
    const float fProgressBarDelay = 0.5f, fProgressBarTimer = 6, kBeside = 270;

    [Field] Label txtHeader = null!;
    [Field] Node mParticleParent = null!;
    [Field] Node mStage = null!;
    [Field] Template mAvatar = null!;
    [Field] Button ReMatchBtn = null!;
    [Field] Node mProgressBarBg = null!;
    [Field] Bar mProgressBarFiller = null!;
    [Field] Node mTrophies = null!;
    [Field] Label trophyText = null!;
    [Field] Label txtMyRank = null!;

    readonly Dictionary<string, int> killDetails = [];

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public override void OnSetup() => ReMatchBtn.Tapped += OnNext;

    public override void OnPush(Data data)
    {
        PushFinished();
        mParticleParent.Active = false;
        ReMatchBtn.Node.Active = false;
        mTrophies.Active = false;
        if (Room.GetWinnerComp()?.Winners is not { Count: > 0 } winners)
        {
            ReMatch();
            return;
        }
        Run(Show(winners[0]));
    }

    public override void OnPop() => PopFinished();
    public override void OnFocus() => UIManager.Instance.SetBaseScreen("Rewards_Screen");

    protected override void OnEnabled()
    {
        if (UIManager.Instance.GetScreen(ScreenId.GameOverPopupId) is not null) UIManager.Instance.CloseScreen(ScreenId.GameOverPopupId, false);
        Game.OnGameEndResponse += OnGameEndResponse;
    }

    protected override void OnDisabled() => Game.OnGameEndResponse -= OnGameEndResponse;

    IEnumerator Show(string winner)
    {
        bool squads = Game.IsSquadBRGameMode();
        txtHeader.Text = squads
            ? $"<color=#FFFF00>#{Room.GetSquadRank(winner)}</color> {ScriptLocalization.Get("ULTIMATE BATTLE SQUAD!")}"
            : ScriptLocalization.Get("ROYALE CHAMPION");
        int rank = Room.GetSquadRank(Room.MyPlayer().PlayerIds()?.SquadId);
        txtMyRank.Text = Room.MyPlayer().IsSpectator() || rank == 1 ? "" : $"{ScriptLocalization.Get(squads ? "YOUR SQUAD RANKED" : "YOU RANKED")} <size=75>#{rank}</size>";
        txtHeader.Node.Scale = new(1.8f, 1.8f);
        txtHeader.Node.ScaleTo(1, 1, 0.4f).With(Ease.OutBounce);
        QZ_SoundManager.Instance.PlayAudioClip("Victory");
        var avatars = Place(Room.GetSquadPlayersById(winner));
        ShowTrophies();
        yield return Wait.Seconds(1);
        mParticleParent.Active = true;
        QZ_SoundManager.Instance.PlayAudioClip("Bomb_Burst");
        foreach (var avatar in avatars) avatar.ShowMvp();
        if (Game.ProfileManager is { } profile) profile.HeroUpgradeCount++;
        ReMatchBtn.Node.Active = !squads;
        mProgressBarBg.Active = squads;
        if (!squads) yield break;
        yield return Wait.Seconds(fProgressBarDelay);
        Tween.Value(this, 1, 0, fProgressBarTimer, value => mProgressBarFiller.Value = value).OnEnd(ReMatch);
    }

    /// <summary>The best stands in front, the others behind him on both sides.</summary>
    List<PumbleWarVictoryAvatarScript> Place(List<Actor> players)
    {
        List<PumbleWarVictoryAvatarScript> made = [];
        float beside = kBeside;
        players = [.. players.OrderBy(player => player.GetPlayerMVP() is { isMVP: true })];
        for (int i = 0; i < players.Count; i++)
        {
            bool isFront = i == players.Count - 1;
            var node = mAvatar.Make(mStage);
            node.Rect!.Position = isFront ? Vector2.Zero : new(i % 2 == 0 ? beside : -beside, 40);
            node.Scale = Vector2.One * (isFront ? 1.15f : 0.85f);
            if (i % 2 == 1) beside += kBeside;
            var avatar = node.Get<PumbleWarVictoryAvatarScript>()!;
            avatar.SetAvatar(players[i], isWinner: true, looksRight: i % 2 == 1 || isFront, isBlue: players[i].IsInMySquad());
            made.Add(avatar);
        }
        return made;
    }

    void OnGameEndResponse(GameEndResponse response) => ShowTrophies();

    void ShowTrophies()
    {
        int trophies = Game.GetGameEndDisplayStats().GetTrophies();
        if (trophies == 0 || Room.MyPlayer().IsSpectator()) return;
        mTrophies.Active = true;
        trophyText.Text = trophies > 0 ? $"+{trophies}" : $"{trophies}";
    }

    void OnNext()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        ReMatch();
    }

    void ReMatch()
    {
        if (Content.Get<Template>(ScreenId.TDMGameEndStatsScreenId.name) is null)
        {
            ConnectionWatch.GoHome(LeaveGameReason.CLIENT_REQUESTED_LEAVE);
            return;
        }
        foreach (Actor player in Room.Players()) killDetails.TryAdd(player.PlayerIds()?.SEId ?? player.Id, player.GetScore());
        Actor? me = Room.MyPlayer();
        bool won = Room.GetSquadRank(me.PlayerIds()?.SquadId) == 1 && !me.IsEleminated();
        var data = new Data();
        data.Add("impWin", won ? GAME_END.WIN : GAME_END.LOST);
        data.Add("killscr", killDetails);
        data.Add("time", (Room.Game().GetTimer(Ids.PLAYER_REPLAY_TIMER)?.TimeLeft ?? 0) / 1000);
        UIManager.Instance.QueuePush(ScreenId.TDMGameEndStatsScreenId, data, shouldHideCurrentScreen: true);
        UIManager.Instance.CloseScreen(id);
    }
}
