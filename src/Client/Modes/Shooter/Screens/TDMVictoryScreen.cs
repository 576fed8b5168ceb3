using System.Collections;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>The podium after a team match: the winners dance in the sun, the losers stand in the rain.</summary>
public sealed class TDMVictoryScreen : VictoryScreen
{
    // The same music is played for every outcome.
    const string VICTORY_KEY = "Victory", DEFEAT_KEY = "Victory", DRAW_KEY = "Victory";
    const float kShiftDistance = 150, kShiftTime = 0.25f, kShrinkTime = 0.3f, kLoserScale = 0.825f;
    const float kLoserSpacing = -10, kWinnerSpacingFactor = 1.35f, kTiltAngle = 9;
    const int kMaxFullSizePlayers = 4;

    /// <summary>The cloud over the losers.</summary>
    [Field] Node mTimeline = null!;
    [Field] Node rectBodyBgs = null!;
    [Field] VictorySide mLeftSide = null!;
    [Field] VictorySide mRightSide = null!;
    // Whatever colours the teams have, the fields below with "Blue" in their names belong to the left team, those with "Red" to the right one.
    [Field] Image BlueShineGlow = null!;
    [Field] Image RedShineGlow = null!;
    [Field] RowLayout mLeftRow = null!;
    [Field] RowLayout mRightRow = null!;
    [Field] float mWinnersStandAt;
    [Field] Node mWinnerTeamTitle = null!;
    [Field] Label txtWinnerTeamTitle = null!;
    [Field] Node mClutchBg = null!;
    [Field] Label txtClutch = null!;
    [Field] Label txtBlueTeamScore = null!;
    [Field] Label txtRedTeamScore = null!;

    readonly List<PumbleWarVictoryAvatarScript> listPumbleWarAvatar = [];
    readonly List<Node> listBlueTeamPlayers = [], listRedTeamPlayers = [];

    static string Winner => Room.GetWinnerComp()?.WinnerSquadId ?? "";
    /// <summary>True if the team on the left (the player's own) is shown in blue: it is the blue team, or the colours are swapped.</summary>
    static bool IsLeftBlue => TeamSides.Mine == Ids.SQUADB || Game.isSwitchTeamColor;

    protected override GAME_END Outcome
    {
        get
        {
            if (Winner.Length == 0) return GAME_END.DRAW;
            return Winner == TeamSides.Mine ? GAME_END.WIN : GAME_END.LOST;
        }
    }

    protected override bool CountsAsWon => Outcome == GAME_END.WIN && !myActor.IsSpectator();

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

    static int ScoreOf(string squadId) => Room.FindOne(Types.SQUAD, squadId).ScoreSquad();

    static Panel PanelOf(Label score) => score.Node.Parent!.Get<Panel>()!;

    /// <summary>What is said about a victory, from the clearest to the closest.</summary>
    static List<string> listWinnerText =>
        [QZ_UI_Screen_Strings.BRUTAL, QZ_UI_Screen_Strings.EASY, QZ_UI_Screen_Strings.CHALLENGING, QZ_UI_Screen_Strings.CLOSE_CALL];

    /// <summary>Says how clear the victory was, based on the lead as a share of the winners' points.</summary>
    static string Verdict()
    {
        int blue = ScoreOf(Ids.SQUADB), red = ScoreOf(TeamSides.kRed);
        float margin = Math.Abs(red - blue) * 100f / Math.Max(1, Math.Max(red, blue));
        int closeness = margin switch { >= 75 => 0, >= 50 => 1, >= 25 => 2, _ => 3 };
        return listWinnerText[closeness];
    }

    /// <summary>DRAW, or how clear the player's victory was. Empty after a defeat, and for spectators of a match that somebody has won.</summary>
    string CommentOn(GAME_END outcome)
    {
        if (outcome == GAME_END.DRAW) return QZ_UI_Screen_Strings.DRAW.ToUpperInvariant();
        return CountsAsWon ? Verdict().ToUpperInvariant() : "";
    }

    IEnumerator Show()
    {
        var outcome = Outcome;
        bool leftWon = outcome == GAME_END.WIN;
        ShowTeam(TeamSides.Mine, isLeft: true);
        ShowTeam(TeamSides.Other, isLeft: false);
        ShowOutcome();
        PlayPodiumMusic(outcome switch { GAME_END.WIN => VICTORY_KEY, GAME_END.LOST => DEFEAT_KEY, _ => DRAW_KEY });
        yield return Wait.Seconds(1.75f);
        if (outcome != GAME_END.DRAW)
        {
            var glow = leftWon ? BlueShineGlow : RedShineGlow;
            glow.Node.Active = true;
            glow.Rect.SlideTo(0, y: null, 0.5f);
            yield return Wait.Seconds(0.25f);
            Shift(leftWon);
            yield return Wait.Seconds(0.2f);
            glow.FadeTo(0, 0.3f).OnEnd(() => glow.Node.Active = false);
            mTimeline.Active = true;
        }
        mParticleParent.Active = CountsAsWon;
        yield return Wait.Seconds(0.75f);
        foreach (var avatar in listPumbleWarAvatar) avatar.ShowMVP();
        yield return Wait.Seconds(1);
        ShowButtons(mayReplay: true);
        // Counts this match. After a few, the home screen announces a hero that can be upgraded.
        if (Game.ProfileManager is { } profile) profile.HeroUpgradeCount++;
    }

    void ShowOutcome()
    {
        var outcome = Outcome;
        if (Game.ProfileManager is { } profile)
            profile.LastMatchTrophyCount = Game.GetGameEndDisplayStats().GetEarnedValueFor(GameEndReward.eWinLose, GameEndDisplayStats.TROPHIES_KEY);
        if (Room.GetWinnerComp() is null) return;
        string comment = CommentOn(outcome);
        bool hasComment = comment.Length > 0;
        mClutchBg.Active = hasComment;
        txtClutch.Text = comment;
        // Spectators have neither won nor lost, so they are told which team has won. For them, the outcome is that of the blue team.
        bool isSpectator = myActor.IsSpectator();
        mWinnerTeamTitle.Active = isSpectator;
        string title = outcome switch { GAME_END.DRAW => "DRAW", GAME_END.WIN => "BLUE WINS", _ => "RED WINS" };
        txtWinnerTeamTitle.Text = ScriptLocalization.Get(title) + "!";
        if (isSpectator) return;
        gameEndHeaderInfoPanelScript.SetHeaderInfo(outcome, fDelay: 0);
        gameEndHeaderInfoPanelScript.ShowLines(hasComment);
    }

    /// <summary>The parts of the screen that belong to the team on the left or on the right, and whether that team is shown in blue.</summary>
    (VictorySide Side, Label Score, RowLayout Row, List<Node> Avatars, bool IsBlue) PartsOf(bool isLeft) => isLeft
        ? (mLeftSide, txtBlueTeamScore, mLeftRow, listBlueTeamPlayers, IsLeftBlue)
        : (mRightSide, txtRedTeamScore, mRightRow, listRedTeamPlayers, !IsLeftBlue);

    void ShowTeam(string squadId, bool isLeft)
    {
        var (side, score, row, avatars, isBlue) = PartsOf(isLeft);
        side.Shine(isBlue);
        score.Text = $"{ScoreOf(squadId)}";
        PanelOf(score).Style = isBlue ? "secondary" : "danger";

        var players = TeamSides.PlayersOf(squadId);
        float spacing = players.Count switch { <= 1 => 50, 2 => 200, 3 => 110, 4 => 40, _ => 0 };
        row.Spacing = new(spacing, 0);
        if (Winner == squadId) row.Rect.Position = row.Rect.Position with { Y = mWinnersStandAt };
        if (players.Count > kMaxFullSizePlayers) row.Node.Scale *= (float)kMaxFullSizePlayers / players.Count;
        // The local player stands next to the centre.
        foreach (var player in players.OrderBy(player => player.IsMe()))
        {
            var avatar = mAvatar.Make(row.Node).Get<PumbleWarVictoryAvatarScript>()!;
            // After a draw, nobody looks sad. The arguments about rank and emote only count in a battle royale.
            avatar.SetAvatar(player, isWinner: Winner.Length == 0 || Winner == squadId, showMyPlayer: true,
                rank: -1, showScore: true, isBattleRoyale: false, isShowRank: true, isSquadBREmote: true);
            avatar.Face(right: isLeft, isBlue);
            avatar.DropOntoPodium(delay: 0.06f * avatars.Count);
            avatars.Add(avatar.Node);
            listPumbleWarAvatar.Add(avatar);
        }
    }

    /// <summary>Gives the winners more space, and lets it rain on the losers.</summary>
    void Shift(bool leftWon)
    {
        float direction = leftWon ? 1 : -1;
        rectBodyBgs.Rect!.SlideTo(direction * kShiftDistance, y: null, kShiftTime).With(Ease.Linear);
        // Each team stays in the centre of its side.
        rectBodyTeams.Rect!.SlideTo(direction * kShiftDistance / 2, y: null, kShiftTime).With(Ease.Linear);
        var winners = PartsOf(isLeft: leftWon);
        Spread(winners.Row, winners.Row.Spacing.X * kWinnerSpacingFactor);
        var losers = PartsOf(isLeft: !leftWon);
        // The losers move together until they overlap a little, unless there are so many that they have no gaps anyway.
        bool hasGaps = losers.Row.Spacing.X > 0;
        Spread(losers.Row, hasGaps ? kLoserSpacing : 0);
        foreach (var avatar in losers.Avatars) avatar.ScaleTo(kLoserScale, kLoserScale, kShrinkTime);
        losers.Side.Rain(losers.IsBlue, kShrinkTime);
        // The template has the cloud on the right.
        mTimeline.Rect!.Position *= new Vector2(direction, 1);
        PanelOf(losers.Score).Node.TurnTo(-kTiltAngle * direction, 0.6f).With(Ease.OutElastic);
    }

    void Spread(RowLayout row, float spacing) => Tween.Value(this, row.Spacing.X, spacing, kShiftTime, value => row.Spacing = new(value, 0));
}
