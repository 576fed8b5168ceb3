using Protocol.Rooms;

namespace Client;

/// <summary>The top of the match screen: who is in, who is out, and how it stands.</summary>
public sealed class PumbleWarHUDManager : GameStateActorListener
{
    const float kSlides = 0.5f, kHidden = 200, kMessageStays = 3, kLook = 0.3f;
    const float kBluePitch = 96, kRedPitch = 95, kRowEnds = 50, kRowHeight = 150;
    const string kRed = TeamSides.kRed, kScores = "Tab";

    [Field] Template pfab_PlayerIcon = null!;
    [Field] Node m_ContentLeft = null!;
    [Field] Node m_ContentRight = null!;
    [Field] Rect rectHUDLeftBg = null!;
    [Field] Rect rectHUDRightBg = null!;
    [Field] Node mTDMHudParent = null!;
    [Field] Node mTDMHudBg = null!;
    [Field] Label textBlueTeamScore = null!;
    [Field] Label textRedTeamScore = null!;
    [Field] Rect mapLocation = null!;
    [Field] Label mMapName = null!;
    [Field] Node mBattleRoyaleHudBg = null!;
    [Field] BattleRoyaleHUD battleRoyaleHUD = null!;
    [Field] Template prfb_MySquadDetailsScreen = null!;
    [Field] Template prfb_CheckPointManager = null!;
    [Field] Button? mScores;

    readonly Dictionary<string, PlayerHudiConPumbleWarScript> dicPlayerIcon = [];
    readonly List<string> blueSquadPlrs = [], redSquadPlrs = [];
    float fLastMsgShowPer;
    bool isShowMyTeamLastMsg, isShowOppTeamLastMsg;
    int mBlue, mRed;
    double? mPressedAt;

    public static PumbleWarHUDManager? Instance { get; private set; }

    State? Room => gm.GameData.State;

    /// <summary>A warning of a royale stands below the top of the screen.</summary>
    public bool IsTalking => battleRoyaleHUD.IsTalking;

    static InGameTeamStatsPopup? Board => UIManager.Instance.GetScreen(ScreenId.InGameTeamStatsPopup) as InGameTeamStatsPopup;

    /// <summary>Comes down from above, and the name of the place up from below.</summary>
    public void HudInAnim()
    {
        Rect.SlideTo(null, 0, kSlides).With(Ease.OutBack);
        mapLocation.SlideTo(null, 0, kSlides);
    }

    public void DrawPlayerHUD()
    {
        dicPlayerIcon.Clear();
        blueSquadPlrs.AddRange(TeamSides.IdsOf(Ids.SQUADB));
        redSquadPlrs.AddRange(TeamSides.IdsOf(kRed));
        rectHUDLeftBg.Size = new(kBluePitch * DrawRow(blueSquadPlrs, m_ContentLeft) + kRowEnds, kRowHeight);
        rectHUDRightBg.Size = new(kRedPitch * DrawRow(redSquadPlrs, m_ContentRight) + kRowEnds, kRowHeight);
        UpdatePlayerHUD();
    }

    public void ShowMySquadHUD()
    {
        if (!gm.IsSquadBRGameMode()) return;
        prfb_MySquadDetailsScreen.Make(Node.Parent);
        prfb_CheckPointManager.Make();
    }

    public void UpdatePlayerHUD()
    {
        Unschedule(UpdatePlayerHUD);
        foreach (var (id, icon) in dicPlayerIcon)
        {
            if (Room.GetActorPlayer(id) is { } player) icon.UpdateStatus(player, player.IsActorDisconnected() is { isDisconnected: true });
            else if (Room.FindOne(Types.LEFT_PLAYER, id) is { } gone) icon.UpdateStatus(gone, true);
        }
        UpdateTeamPoint();
        if (gm.IsLive && gm.Map == GameMap.PUMBLE_WAR) ShowLastOpponentAlive();
    }

    public void UpdateTeamPoint()
    {
        if (gm.IsBRGameMode())
        {
            battleRoyaleHUD.UpdatePlayersRemaining(BattleRoyaleHUD.GetPlayersLeft());
            if (!Room.MyPlayer().IsSpectator()) battleRoyaleHUD.UpdateKillCount(Room.MyPlayer().GetPlayerStats()?.totalKill ?? 0);
            return;
        }
        int blue = Room.FindOne(Types.SQUAD, Ids.SQUADB).ScoreSquad(), red = Room.FindOne(Types.SQUAD, kRed).ScoreSquad();
        ShowScore(textBlueTeamScore, ref mBlue, blue);
        ShowScore(textRedTeamScore, ref mRed, red);
        if (Room.MyPlayer() is not { } me || me.IsSpectator() || blue == red || gm.IsLive) return;
        PromptConsoleMessages(me.PlayerIds()?.SquadId == (blue > red ? Ids.SQUADB : kRed), Math.Max(blue, red), Math.Abs(blue - red));
    }

    /// <summary>A match also ends early, by a great lead: what is nearer is told.</summary>
    public void PromptConsoleMessages(bool isMyteamLead, float iLeadingTeamScore, float lead = 0)
    {
        if (Room.GetPumbleWarTDMDetails() is not { } details) return;
        float threshold = Room.GetWinScoreThreshold(), missing = threshold - iLeadingTeamScore;
        int enough = Room.GetTeamScoreDiffToWin();
        bool byLead = enough > 0 && enough - lead < missing;
        if (byLead) (threshold, missing) = (enough, enough - lead);
        float percent = (threshold - missing) / threshold * 100;
        if (percent >= details.secondWinAlertPercent && fLastMsgShowPer < details.secondWinAlertPercent)
            // the others may score, too: so many points more need not win it
            Say(byLead ? ScriptLocalization.Format(isMyteamLead ? "WIN_BY_LEAD" : "LOSE_BY_LEAD", enough)
                : string.Format(System.Globalization.CultureInfo.InvariantCulture,
                    isMyteamLead ? QZ_UI_Screen_Strings.YOU_ARE_X_POINT_FROM_WINNING : QZ_UI_Screen_Strings.OPPONENT_WILL_WIN_BY_X_POINT, (int)missing));
        else if (percent >= details.firstWinAlertPercent && fLastMsgShowPer < details.firstWinAlertPercent)
            Say(isMyteamLead ? QZ_UI_Screen_Strings.YOUR_TEAM_IS_LEADING : QZ_UI_Screen_Strings.YOUR_TEAM_IS_LOSING);
        else
            return;
        fLastMsgShowPer = percent;
    }

    public void ShowLastOpponentAlive()
    {
        if (Room.MyPlayer() is not { } me || me.IsSpectator() || (isShowMyTeamLastMsg && isShowOppTeamLastMsg)) return;
        foreach (string squad in new[] { Ids.SQUADB, kRed })
        {
            var players = Room.GetSquadPlayers(squad);
            bool mine = me.PlayerIds()?.SquadId == squad;
            if (players.Sum(p => p.GetNumberOfLives()) != 1 || (mine ? isShowMyTeamLastMsg : isShowOppTeamLastMsg)) continue;
            string name = Label.Escape(players.Find(p => p.GetNumberOfLives() >= 1)?.Avatar()?.DisplayName ?? "");
            Say(string.Format(System.Globalization.CultureInfo.InvariantCulture,
                mine ? QZ_UI_Screen_Strings.LAST_TEAMMATE_ALIVE : QZ_UI_Screen_Strings.LAST_OPPONENT_ALIVE, name));
            if (mine) isShowMyTeamLastMsg = true;
            else isShowOppTeamLastMsg = true;
            return;
        }
    }

    /// <summary>Where lives fly to.</summary>
    public Node? GetMyLiveAnimTransform() => dicPlayerIcon.Values.FirstOrDefault(icon => icon.GetActor().IsMe())?.imgOtherLivesBgOutter.Node;

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        (Rect.Position, mapLocation.Position) = (Rect.Position with { Y = kHidden }, mapLocation.Position with { Y = -kHidden });
    }

    protected override void OnFirstFrame()
    {
        mTDMHudParent.Active = gm.Mode != GameMode.BATTLE_ROYALE;
        mBattleRoyaleHudBg.Active = !mTDMHudParent.Active;
        // each team stays on its side of the map; only the colours change places
        if (gm.isSwitchTeamColor) mTDMHudBg.Scale *= new Vector2(-1, 1);
        mMapName.Text = SceneLoadingScreen.NameOf(gm.Map);
        if (mTDMHudParent.Active) DrawPlayerHUD();
        else UpdatePlayerHUD();
        ShowMySquadHUD();
        if (Room.IsMatchRunning()) HudInAnim();
        if (mScores is not null) mScores.Tapped += ShowScores;
    }

    protected override void OnFrame()
    {
        if (Keys.WentDown(kScores) && mTDMHudParent.Active && (Board is not null || !GameKeys.AreCovered))
        {
            ShowScores();
            mPressedAt = Clock.AppNow;
        }
        // a key held for a look lets go of the board too; one that was only tapped leaves it open
        else if (mPressedAt is { } since && !Keys.IsDown(kScores))
        {
            if (Clock.AppNow - since > kLook && Board is { } board) board.ClosedButtonOnTap();
            mPressedAt = null;
        }
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type is Types.PLAYER_STATS or Types.LIVE or Types.SCORE or Types.SQUAD_COMP && !Room.IsMatchOver()) Refresh();
    }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.CompAdded.Type == Types.LIVE) Refresh();
    }

    protected override void OnPaused(bool paused)
    {
        if (!paused && gm.SFS.IsConnectedToGameRoom() && !Room.IsMatchOver()) Schedule(UpdatePlayerHUD, 2);
    }

    /// <summary>A knock-out changes many components at once; they are shown together.</summary>
    void Refresh()
    {
        Unschedule(UpdatePlayerHUD);
        Schedule(UpdatePlayerHUD, 0);
    }

    static void ShowScores()
    {
        if (Board is { } open) open.ClosedButtonOnTap();
        else UIManager.Instance.QueuePush(ScreenId.InGameTeamStatsPopup);
    }

    /// <summary>Both rows end at the score, and my own face comes last.</summary>
    /// <returns>How many faces it has.</returns>
    int DrawRow(List<string> playerIds, Node row)
    {
        foreach (Actor player in playerIds.Select(id => Room.GetActorPlayer(id)).OfType<Actor>().OrderBy(player => player.IsMe()))
            (dicPlayerIcon[player.Id] = pfab_PlayerIcon.Make(row).Get<PlayerHudiConPumbleWarScript>()!).SetPlayeriCon(player);
        return row.Children.Length;
    }

    static void ShowScore(Label label, ref int shown, int score)
    {
        label.Text = $"{score}";
        if (score == shown) return;
        shown = score;
        // a hop begun in the middle of another would end there
        Tween.StopAll(label.Node, finish: true);
        label.Node.Punch(new(0.3f, 0.3f), 0.35f);
    }

    static void Say(string text) => PWConsoleMessageScript.Instance?.InitConsoleMessage(text, 0, kMessageStays);
}
