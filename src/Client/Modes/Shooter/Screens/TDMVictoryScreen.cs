using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The stage after a team match: the winners dance in the sun, the others stand in the rain.</summary>
public sealed class TDMVictoryScreen : VictoryScreen
{
    const string VICTORY_KEY = "Victory";
    const float kShift = 150, kShifts = 0.25f, kLoser = 0.825f, kRaised = 32;

    [Field] Node rectBodyBgs = null!;
    [Field] Node mSun = null!;
    [Field] Node mWeather = null!;
    [Field] Node mRain = null!;
    [Field] Node BlueShineGlow = null!;
    [Field] Node RedShineGlow = null!;
    [Field] Node mLeftRow = null!;
    [Field] Node mRightRow = null!;
    [Field] Node mWinnerTeamTitle = null!;
    [Field] Label txtWinnerTeamTitle = null!;
    [Field] Node mClutchBg = null!;
    [Field] Label txtClutch = null!;
    [Field] Label txtBlueTeamScore = null!;
    [Field] Label txtRedTeamScore = null!;

    readonly List<PumbleWarVictoryAvatarScript> listPumbleWarAvatar = [];

    static string Winner => Room.GetWinnerComp()?.WinnerSquadId ?? "";

    protected override GAME_END Outcome => Winner.Length == 0 ? GAME_END.DRAW : Winner == TeamSides.Mine ? GAME_END.WIN : GAME_END.LOST;

    /// <summary>How clear it was.</summary>
    public static string VerdictOf(int one, int other) => (Math.Max(one, other) is > 0 and var most ? Math.Abs(one - other) * 100f / most : 0) switch
    {
        >= 75 => QZ_UI_Screen_Strings.BRUTAL,
        >= 50 => QZ_UI_Screen_Strings.EASY,
        >= 25 => QZ_UI_Screen_Strings.CHALLENGING,
        _ => QZ_UI_Screen_Strings.CLOSE_CALL,
    };

    public override void OnPush(Data data)
    {
        base.OnPush(data);
        Run(Show());
    }

    protected override void OnGameEndResponse(GameEndResponse response) => ShowOutcome();

    protected override void OnReMatchTapped()
    {
        if (AnalyticsParameterTracking.TotalMatchesEnded <= 1) GameAnalyticsEventTracker.Instance.LogFTUEFunnel("Victory_Next");
        base.OnReMatchTapped();
    }

    static int ScoreOf(string squadId) => Room.FindOne(Types.SQUAD, squadId).GetScore();

    IEnumerator Show()
    {
        var outcome = Outcome;
        ShowScore(txtBlueTeamScore, TeamSides.Mine);
        ShowScore(txtRedTeamScore, TeamSides.Other);
        ShowOutcome();
        QZ_SoundManager.Instance.PlayAudioClip(PumbleWarSoundManager.Instance?.GetAudioByKey(VICTORY_KEY));
        Fill(mLeftRow, TeamSides.Mine);
        Fill(mRightRow, TeamSides.Other);
        yield return Wait.Seconds(1.75f);
        if (outcome != GAME_END.DRAW)
        {
            var glow = outcome == GAME_END.WIN ? BlueShineGlow : RedShineGlow;
            glow.Active = true;
            glow.Rect!.SlideTo(0, null, 0.5f);
            yield return Wait.Seconds(0.25f);
            Shift(outcome == GAME_END.WIN);
            yield return Wait.Seconds(0.2f);
        }
        if (outcome == GAME_END.WIN && !myActor.IsSpectator()) Cheer();
        foreach (var glow in (Node[])[BlueShineGlow, RedShineGlow]) glow.ScaleTo(0, 0, 0.2f);
        yield return Wait.Seconds(0.75f);
        foreach (var avatar in listPumbleWarAvatar) avatar.ShowMVP();
        yield return Wait.Seconds(1);
        ShowButtons(mayReplay: true);
        if (Game.ProfileManager is { } profile) profile.HeroUpgradeCount++;
    }

    static void ShowScore(Label label, string squadId)
    {
        label.Text = $"{ScoreOf(squadId)}";
        var board = label.Node.Parent!.Rect!;
        float hangs = board.Position.Y;
        board.Position += new Vector2(0, 220);
        board.SlideTo(null, hangs, 0.35f).With(Ease.OutBack);
    }

    void ShowOutcome()
    {
        var outcome = Outcome;
        bool watches = myActor.IsSpectator();
        mClutchBg.Active = outcome == GAME_END.DRAW || (outcome == GAME_END.WIN && !watches);
        txtClutch.Text = (outcome == GAME_END.DRAW ? QZ_UI_Screen_Strings.DRAW : VerdictOf(ScoreOf(Ids.SQUADB), ScoreOf(TeamSides.kRed))).ToUpperInvariant();
        // who only watched has neither won nor lost
        mWinnerTeamTitle.Active = watches;
        txtWinnerTeamTitle.Text = ScriptLocalization.Get(outcome switch { GAME_END.DRAW => "DRAW", GAME_END.WIN => "BLUE WINS", _ => "RED WINS" }) + "!";
        if (watches) return;
        gameEndHeaderInfoPanelScript.SetHeaderInfo(outcome, 0);
        gameEndHeaderInfoPanelScript.ShowLines(mClutchBg.Active);
        if (Game.ProfileManager is { } profile) profile.LastMatchTrophyCount = Game.GetGameEndDisplayStats().GetEarnedValueFor(GameEndReward.eWinLose, "trp");
    }

    void Fill(Node row, string squadId)
    {
        var players = TeamSides.PlayersOf(squadId);
        row.Get<RowLayout>()!.Spacing = new(players.Count switch { 2 => 170, 3 => 50, _ => 0 }, 0);
        row.Scale *= MathF.Min(0.9f, 3.6f / Math.Max(1, players.Count));
        foreach (var player in players.OrderBy(player => player.IsMe()))
        {
            var avatar = mAvatar.Make(row).Get<PumbleWarVictoryAvatarScript>()!;
            avatar.SetAvatar(player, isWinner: Winner.Length == 0 || Winner == squadId, showMyPlayer: true, rank: -1, showScore: true, isBattleRoyale: false, isShowRank: true);
            avatar.Face(right: row == mLeftRow, isBlue: row == mLeftRow);
            avatar.HopOn(0.06f * listPumbleWarAvatar.Count);
            listPumbleWarAvatar.Add(avatar);
        }
    }

    /// <summary>The winners push the others aside, and the weather turns on them.</summary>
    void Shift(bool leftWon)
    {
        float way = leftWon ? 1 : -1;
        var (winners, losers) = leftWon ? (mLeftRow, mRightRow) : (mRightRow, mLeftRow);
        winners.ScaleTo(winners.Scale.X / 0.9f, winners.Scale.Y / 0.9f, 0.3f);
        losers.ScaleTo(losers.Scale.X / 0.9f * kLoser * 0.94f, losers.Scale.Y / 0.9f * kLoser * 0.94f, 0.3f);
        winners.Rect!.SlideTo(-way * 410, null, kShifts);
        losers.Rect!.SlideTo(way * 540, losers.Rect!.Position.Y - kRaised / 2, kShifts);
        rectBodyBgs.Scale = new(way, 1);
        mWeather.Active = true;
        mWeather.Rect!.Position = new(-kShift, 0);
        mWeather.Rect.SlideTo(0, null, kShifts).With(Ease.Linear);
        mSun.Get<FadeGroup>()!.FadeTo(0, kShifts);
        mRain.Active = true;
        float hangs = mRain.Rect!.Position.Y;
        mRain.Rect.Position += new Vector2(0, 400);
        mRain.Rect.SlideTo(null, hangs, 0.5f).With(Ease.OutBack);
        (leftWon ? txtRedTeamScore : txtBlueTeamScore).Node.Parent!.TurnTo(-9 * way, 0.6f).With(Ease.OutElastic);
    }
}
