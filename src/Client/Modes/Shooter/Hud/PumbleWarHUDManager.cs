using Protocol.Rooms;

namespace Client;

/// <summary>The top of the match screen: who is in, who is out, and how it stands.</summary>
public sealed class PumbleWarHUDManager : GameStateActorListener
{
    const float kSlides = 0.5f, kHidden = 200, kMessageStays = 3, kLook = 0.3f;
    const string kRed = TeamSides.kRed, kScores = "Tab";

    [Field] Template pfab_PlayerIcon = null!;
    [Field] Node m_ContentLeft = null!;
    [Field] Node m_ContentRight = null!;
    [Field] Node mTDMHudParent = null!;
    [Field] Label textBlueTeamScore = null!;
    [Field] Label textRedTeamScore = null!;
    [Field] Node mBattleRoyaleHudBg = null!;
    [Field] BattleRoyaleHUD battleRoyaleHUD = null!;
    [Field] Template prfb_MySquadDetailsScreen = null!;
    [Field] Template prfb_CheckPointManager = null!;
    [Field] Button? mScores;

    readonly Dictionary<string, PlayerHudiConPumbleWarScript> dicPlayerIcon = [];
    float fLastMsgShowPer;
    bool isShowMyTeamLastMsg, isShowOppTeamLastMsg;
    int mBlue, mRed;
    double? mPressedAt;

    public static PumbleWarHUDManager? Instance { get; private set; }

    State? Room => gm.GameData.State;

    static InGameTeamStatsPopup? Board => UIManager.Instance.GetScreen(ScreenId.InGameTeamStatsPopup) as InGameTeamStatsPopup;

    /// <summary>Comes down from above.</summary>
    public void HudInAnim() => Rect.SlideTo(null, 0, kSlides).With(Ease.OutBack);

    public void DrawPlayerHUD()
    {
        dicPlayerIcon.Clear();
        foreach (string squadId in Room.Game().FindOne<PumbleWarComp>(Types.PUMBLE_WAR)?.SquadIds ?? [])
        {
            var players = Room.GetSquadPlayers(squadId);
            // my own face comes last, next to the score
            foreach (Actor player in players.OrderBy(p => p.IsMe())) Add(player);
        }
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
            if (Room.FindOne(Types.PLAYER, id) is { } player) icon.UpdateStatus(player, player.IsActorDisconnected() is { isDisconnected: true });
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
        int blue = Room.FindOne(Types.SQUAD, Ids.SQUADB).GetScore(), red = Room.FindOne(Types.SQUAD, kRed).GetScore();
        bool swapped = gm.isSwitchTeamColor;
        ShowScore(textBlueTeamScore, ref mBlue, swapped ? red : blue);
        ShowScore(textRedTeamScore, ref mRed, swapped ? blue : red);
        if (Room.MyPlayer() is not { } me || me.IsSpectator() || blue == red) return;
        PromptConsoleMessages(me.PlayerIds()?.SquadId == (blue > red ? Ids.SQUADB : kRed), Math.Max(blue, red));
    }

    public void PromptConsoleMessages(bool isMyteamLead, float iLeadingTeamScore)
    {
        if (Room.GetPumbleWarTDMDetails() is not { } details) return;
        float threshold = Room.GetWinScoreThreshold(), percent = iLeadingTeamScore / threshold * 100;
        int left = (int)(threshold - iLeadingTeamScore);
        if (percent >= details.secondWinAlertPercent && fLastMsgShowPer < details.secondWinAlertPercent)
            Say(string.Format(System.Globalization.CultureInfo.InvariantCulture,
                isMyteamLead ? QZ_UI_Screen_Strings.YOU_ARE_X_POINT_FROM_WINNING : QZ_UI_Screen_Strings.OPPONENT_WILL_WIN_BY_X_POINT, left));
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
    public Node? GetMyLiveAnimTransform() => dicPlayerIcon.Values.FirstOrDefault(icon => icon.GetActor().IsMe())?.mOtherLives.imgOtherLivesBgOutter.Node;

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Rect.Position = new(Rect.Position.X, kHidden);
    }

    protected override void OnFirstFrame()
    {
        mTDMHudParent.Active = gm.Mode != GameMode.BATTLE_ROYALE;
        mBattleRoyaleHudBg.Active = !mTDMHudParent.Active;
        if (mTDMHudParent.Active) DrawPlayerHUD();
        else UpdatePlayerHUD();
        ShowMySquadHUD();
        if (Room.IsMatchRunning()) HudInAnim();
        if (mScores is not null) mScores.Tapped += ShowScores;
    }

    protected override void OnFrame()
    {
        if (Keys.WentDown(kScores) && mTDMHudParent.Active)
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
        if (e.CompUpdated.Type is Types.PLAYER_STATS or Types.LIVE or Types.SCORE && !Room.IsMatchOver()) Refresh();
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

    void Add(Actor player)
    {
        bool isBlue = TeamSides.ShownSquadOf(player) != kRed;
        var made = pfab_PlayerIcon.Make(isBlue ? m_ContentLeft : m_ContentRight);
        // the red row begins at the score too
        if (!isBlue) made.Index = player.IsMe() ? 0 : made.Index;
        var icon = made.Get<PlayerHudiConPumbleWarScript>()!;
        icon.SetPlayeriCon(player);
        dicPlayerIcon[player.Id] = icon;
    }

    static void ShowScore(Label label, ref int shown, int score)
    {
        label.Text = $"{score}";
        if (score > shown) label.Node.Punch(new(0.3f, 0.3f), 0.35f);
        shown = score;
    }

    static void Say(string text) => PWConsoleMessageScript.Instance?.InitConsoleMessage(text, 0, kMessageStays);
}
