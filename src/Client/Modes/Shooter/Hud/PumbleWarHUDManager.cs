using Protocol.Rooms;

namespace Client;

/// <summary>
/// The top of the match screen: both teams with the state of their players, and the score. In a battle royale, <see cref="BattleRoyaleHUD"/> takes their place.
/// </summary>
public sealed class PumbleWarHUDManager : GameStateActorListener
{
    const float kSlideTime = 0.5f, kHiddenY = 200, kMessageTime = 3, kShortPress = 0.3f, kResumeDelay = 2;
    const float kBlueIconWidth = 96, kRedIconWidth = 95, kRowMargin = 50, kRowHeight = 150;
    const string kRed = TeamSides.kRed, kScoresKey = "Tab";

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
    int mBlueScore, mRedScore;
    double? mPressedAt;

    public static PumbleWarHUDManager? Instance { get; private set; }

    State? Room => gm.GameData.State;

    /// <summary>True while a battle royale announces that three squads are left.</summary>
    public bool IsShowingMessage => battleRoyaleHUD.IsShowingMessage;

    static InGameTeamStatsPopup? ScoresPopup => UIManager.Instance.GetScreen(ScreenId.InGameTeamStatsPopup) as InGameTeamStatsPopup;

    /// <summary>True if the key can close the open scores, or can open them because no other screen covers the game.</summary>
    bool CanToggleScores => mTDMHudParent.Active && (ScoresPopup is not null || !GameKeys.AreCovered);

    /// <summary>Moves the HUD in from above, and the name of the map from below.</summary>
    public void HudInAnim()
    {
        Rect.SlideTo(x: null, y: 0, kSlideTime).With(Ease.OutBack);
        mapLocation.SlideTo(x: null, y: 0, kSlideTime);
    }

    public void DrawPlayerHUD()
    {
        dicPlayerIcon.Clear();
        blueSquadPlrs.AddRange(TeamSides.IdsOf(Ids.SQUADB));
        redSquadPlrs.AddRange(TeamSides.IdsOf(kRed));
        int blueIcons = DrawRow(blueSquadPlrs, m_ContentLeft);
        rectHUDLeftBg.Size = new(kBlueIconWidth * blueIcons + kRowMargin, kRowHeight);
        int redIcons = DrawRow(redSquadPlrs, m_ContentRight);
        rectHUDRightBg.Size = new(kRedIconWidth * redIcons + kRowMargin, kRowHeight);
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
        // Another update may still be scheduled, for example after a pause. This one shows everything, so the other isn't needed any more.
        Unschedule(UpdatePlayerHUD);
        foreach (var (id, icon) in dicPlayerIcon)
        {
            if (Room.GetActorPlayer(id) is { } player) icon.UpdateStatus(player, player.IsDisconnectedNow());
            else if (Room.FindOne(Types.LEFT_PLAYER, id) is { } gone) icon.UpdateStatus(gone, isDc: true);
        }
        UpdateTeamPoint();
        // A battle royale has lives, too, but is played on other maps.
        if (gm.IsLive && gm.Map == GameMap.PUMBLE_WAR) ShowLastOpponentAlive();
    }

    /// <summary>
    /// Updates the score, and announces it when a team comes close to winning. In a battle royale, updates the number of players or squads that are left.
    /// </summary>
    public void UpdateTeamPoint()
    {
        if (gm.IsBRGameMode())
        {
            battleRoyaleHUD.UpdatePlayersRemaining(BattleRoyaleHUD.GetPlayersLeft());
            if (!Room.MyPlayer().IsSpectator()) battleRoyaleHUD.UpdateKillCount(Room.MyPlayer().GetPlayerStats()?.totalKill ?? 0);
            return;
        }
        int blue = Room.FindOne(Types.SQUAD, Ids.SQUADB).ScoreSquad();
        int red = Room.FindOne(Types.SQUAD, kRed).ScoreSquad();
        ShowScore(textBlueTeamScore, ref mBlueScore, blue);
        ShowScore(textRedTeamScore, ref mRedScore, red);
        // If lives are limited, ShowLastOpponentAlive announces who is close to winning.
        if (blue == red || gm.IsLive) return;
        if (Room.MyPlayer() is not { } me || me.IsSpectator()) return;
        string leader = blue > red ? Ids.SQUADB : kRed;
        bool isMyTeamLeading = me.PlayerIds()?.SquadId == leader;
        PromptConsoleMessages(isMyTeamLeading, Math.Max(blue, red), Math.Abs(blue - red));
    }

    /// <summary>Announces that a team comes close to winning, by its score or by its lead, whichever is closer.</summary>
    public void PromptConsoleMessages(bool isMyteamLead, float iLeadingTeamScore, float lead = 0)
    {
        if (Room.GetPumbleWarTDMDetails() is not { } details) return;
        int winningScore = Room.GetWinScoreThreshold();
        int winningLead = Room.GetTeamScoreDiffToWin();
        bool byLead = winningLead > 0 && winningLead - lead < winningScore - iLeadingTeamScore;
        float needed = byLead ? winningLead : winningScore;
        float reached = byLead ? lead : iLeadingTeamScore;
        float percent = reached / needed * 100;
        if (HasPassed(details.secondWinAlertPercent)) ShowMessage(WhatIsMissing());
        else if (HasPassed(details.firstWinAlertPercent))
            ShowMessage(isMyteamLead ? QZ_UI_Screen_Strings.YOUR_TEAM_IS_LEADING : QZ_UI_Screen_Strings.YOUR_TEAM_IS_LOSING);
        else return;
        fLastMsgShowPer = percent;

        bool HasPassed(float alertPercent) => percent >= alertPercent && fLastMsgShowPer < alertPercent;

        string WhatIsMissing()
        {
            // Tells how large the lead must be. The missing points would be wrong, since the other team may score too.
            if (byLead) return ScriptLocalization.Format(isMyteamLead ? "WIN_BY_LEAD" : "LOSE_BY_LEAD", winningLead);
            string text = isMyteamLead ? QZ_UI_Screen_Strings.YOU_ARE_X_POINT_FROM_WINNING : QZ_UI_Screen_Strings.OPPONENT_WILL_WIN_BY_X_POINT;
            return string.Format(System.Globalization.CultureInfo.InvariantCulture, text, (int)(needed - reached));
        }
    }

    /// <summary>Announces once for each team that it has only one life left, and who has it.</summary>
    public void ShowLastOpponentAlive()
    {
        if (isShowMyTeamLastMsg && isShowOppTeamLastMsg) return;
        if (Room.MyPlayer() is not { } me || me.IsSpectator()) return;
        foreach (string squad in new[] { Ids.SQUADB, kRed })
        {
            bool mine = me.PlayerIds()?.SquadId == squad;
            bool wasAnnounced = mine ? isShowMyTeamLastMsg : isShowOppTeamLastMsg;
            if (wasAnnounced || OwnerOfLastLife(squad) is not { } last) continue;
            string name = Label.Escape(last.Avatar()?.DisplayName ?? "");
            string text = mine ? QZ_UI_Screen_Strings.LAST_TEAMMATE_ALIVE : QZ_UI_Screen_Strings.LAST_OPPONENT_ALIVE;
            ShowMessage(string.Format(System.Globalization.CultureInfo.InvariantCulture, text, name));
            if (mine) isShowMyTeamLastMsg = true;
            else isShowOppTeamLastMsg = true;
            // Only one message can be shown. The other team's turn comes with a later update.
            return;
        }
    }

    /// <summary>The player who has the last life of a team; null if the team has more lives, or none.</summary>
    Actor? OwnerOfLastLife(string squad)
    {
        var players = Room.GetSquadPlayers(squad);
        int lives = players.Sum(player => player.GetNumberOfLives());
        return lives == 1 ? players.Find(player => player.GetNumberOfLives() >= 1) : null;
    }

    /// <summary>The heart beside the local player's face, to which new lives fly; null if the face isn't shown.</summary>
    public Node? GetMyLiveAnimTransform() => dicPlayerIcon.Values.FirstOrDefault(icon => icon.GetActor().IsMe())?.imgOtherLivesBgOutter.Node;

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Rect.Position = Rect.Position with { Y = kHiddenY };
        mapLocation.Position = mapLocation.Position with { Y = -kHiddenY };
    }

    protected override void OnFirstFrame()
    {
        mTDMHudParent.Active = gm.Mode != GameMode.BATTLE_ROYALE;
        mBattleRoyaleHudBg.Active = !mTDMHudParent.Active;
        // Both teams stay on their side. Only the colours are swapped.
        if (gm.isSwitchTeamColor) mTDMHudBg.Scale *= new Vector2(-1, 1);
        mMapName.Text = SceneLoadingScreen.NameOf(gm.Map);
        if (mTDMHudParent.Active) DrawPlayerHUD();
        else UpdatePlayerHUD();
        ShowMySquadHUD();
        if (Room.IsMatchRunning()) HudInAnim();
        if (mScores is not null) mScores.Tapped += ToggleScores;
    }

    protected override void OnFrame()
    {
        if (Keys.WentDown(kScoresKey) && CanToggleScores)
        {
            ToggleScores();
            mPressedAt = Clock.AppNow;
        }
        // Releasing the key closes the scores if it was held. After a short press they stay open.
        else if (mPressedAt is { } since && !Keys.IsDown(kScoresKey))
        {
            if (Clock.AppNow - since > kShortPress && ScoresPopup is { } popup) popup.ClosedButtonOnTap();
            mPressedAt = null;
        }
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        bool isShownHere = e.CompUpdated.Type is Types.PLAYER_STATS or Types.LIVE or Types.SCORE or Types.SQUAD_COMP;
        if (isShownHere && !Room.IsMatchOver()) Refresh();
    }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.CompAdded.Type == Types.LIVE) Refresh();
    }

    protected override void OnPaused(bool paused)
    {
        if (!paused && gm.SFS.IsConnectedToGameRoom() && !Room.IsMatchOver()) Schedule(UpdatePlayerHUD, kResumeDelay);
    }

    /// <summary>Updates everything in the next frame, since a knock-out changes many components at once.</summary>
    void Refresh()
    {
        Unschedule(UpdatePlayerHUD);
        Schedule(UpdatePlayerHUD, after: 0);
    }

    static void ToggleScores()
    {
        if (ScoresPopup is { } open) open.ClosedButtonOnTap();
        else UIManager.Instance.QueuePush(ScreenId.InGameTeamStatsPopup);
    }

    /// <summary>Creates the icons of a team, from the outer end of its row towards the score. The local player's icon comes last.</summary>
    /// <returns>Number of icons in the row.</returns>
    int DrawRow(List<string> playerIds, Node row)
    {
        foreach (Actor player in playerIds.Select(id => Room.GetActorPlayer(id)).OfType<Actor>().OrderBy(player => player.IsMe()))
        {
            var icon = pfab_PlayerIcon.Make(row).Get<PlayerHudiConPumbleWarScript>()!;
            icon.SetPlayeriCon(player);
            dicPlayerIcon[player.Id] = icon;
        }
        return row.Children.Length;
    }

    static void ShowScore(Label label, ref int shown, int score)
    {
        label.Text = $"{score}";
        if (score == shown) return;
        shown = score;
        // A new animation would otherwise start from the size that the last one had reached, and end there.
        Tween.StopAll(label.Node, finish: true);
        label.Node.Punch(new(0.3f, 0.3f), time: 0.35f);
    }

    static void ShowMessage(string text) => PWConsoleMessageScript.Instance?.InitConsoleMessage(text, showDelay: 0, kMessageTime);
}
