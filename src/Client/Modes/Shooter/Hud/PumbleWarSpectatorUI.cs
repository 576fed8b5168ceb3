using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The theatre for who only watches: whom to follow, who is next, or a walk as a ghost.</summary>
public sealed class PumbleWarSpectatorUI : GameStateActorListener
{
    const float kStarts = 2, kSlides = 0.3f, kFollowY = 50, kFreeY = 110;

    [Field] Node mSpectatorContainer = null!;
    [Field] Node mSpectedPlayerNameBg = null!;
    [Field] Node mSpectatingBg = null!;
    [Field] Label txtSpectating = null!;
    [Field] SquadNameWidget mSquadWidgetInText = null!;
    [Field] SquadNameWidget mSquadWidget = null!;
    [Field] Label txtSpectedPlayerName = null!;
    [Field] Button btnPrevPlayer = null!;
    [Field] Button btnNextPlayer = null!;
    [Field] Button btnUnFollow = null!;
    [Field] Button exitButton = null!;
    [Field] Label playerRank = null!;

    Actor? followPlayer;
    PWPlayerController? mFollowed;
    int iPlayerIndex, iMaxPlayerToFollow;

    public static PumbleWarSpectatorUI? Instance { get; private set; }

    public bool isFollow { get; private set; }
    public bool IsShowing => mSpectatorContainer.Active;

    State? Room => gm.GameData.State;
    Actor? Me => Room.MyPlayer();
    bool IsOut => gm.IsLive && Me is { } me && !me.IsSpectator() && me.GetNumberOfLives() < 1;
    bool Watches => Me.IsSpectator() || IsOut;
    PumbleWarSpectatorScript? Ghost => gm.GameObjectData.PWSpectatorCharacter is { } character && character.IsAlive() ? character.Node.Get<PumbleWarSpectatorScript>() : null;

    /// <summary>My lives are used up: from now on I sit in the theatre.</summary>
    public void ShowUI()
    {
        Unschedule(ShowUI);
        bool isSolo = gm.IsBRGameMode() && !gm.IsSquadBRGameMode();
        playerRank.Text = isSolo ? $"{ScriptLocalization.Get("YOU RANKED")}<size=75> #{Room.GetSquadRank(Me.PlayerIds()?.SquadId)}</size>" : "";
        btnUnFollow.Node.Active = false;
        CallStart();
        if (!isFollow) UnFollowButtonOnTap();
    }

    public void CallStart()
    {
        Unschedule(CallStart);
        txtSpectating.Text = QZ_UI_Screen_Strings.SPECTATING;
        if (isFollow) UpdateFollowPlayerName(true);
        else Leave();
        ShowLayout();
        ShowContainer();
    }

    public void UnFollowButtonOnTap()
    {
        isFollow = !isFollow;
        if (isFollow)
        {
            Ghost?.Hide();
            UpdateFollowPlayerName(true);
        }
        else
        {
            Ghost?.Show();
            Leave();
        }
        MyPumbleWarsManager.Instance?.EnableJoysitcks(!isFollow);
        ShowLayout();
    }

    public void PrevPlayerButtonOnTap() => Step(-1);
    public void NextPlayerButtonOnTap() => Step(1);

    /// <summary>Out of the royale without waiting for its end; who played sees what it brought him.</summary>
    public void QuittingConfirm()
    {
        LogTap("popup");
        if (gm.Mode != GameMode.BATTLE_ROYALE) return;
        if (gm.ProfileManager is { } profile) profile.IsAbandoned = false;
        LogTap("yes");
        CrateTutorial.Instance?.ShowCrateReminder(true);
        bool played = !Me.IsSpectator();
        gm.QuitMatch(new ScreenNavigationArgs(true, ScreenId.GameOptionScreenId) { shouldLeaveGameLobby = true, leaveGameReason = LeaveGameReason.CLIENT_REQUESTED_LEAVE }, goHome: !played);
        if (!played) return;
        foreach (var character in Cast.Characters) character.Node.Active = false;
        UIManager.Instance.QueuePush(ScreenId.BattleRoyaleVictoryScreenId, shouldHideCurrentScreen: true);

        static void LogTap(string what) => QZGameAnalyticsDataHandler.LogUIButtonTapEvents(what, "In Game Screen", "Game Quit Confirmation", QZGameAnalyticsDataHandler.GetCurrentMatchMode());
    }

    public Actor? GetFollowPlayer(bool isUpdateFollowPlayer)
    {
        var players = Eligible();
        iMaxPlayerToFollow = players.Count;
        UpdateNextPrevButton();
        if (players.Count == 0 || !isUpdateFollowPlayer) return null;
        iPlayerIndex = iPlayerIndex >= players.Count ? 0 : iPlayerIndex < 0 ? players.Count - 1 : iPlayerIndex;
        return players[iPlayerIndex];
    }

    public void UpdateFollowPlayerName(bool bInc)
    {
        Actor? next = GetFollowPlayer(true);
        if (next is not null && ControllerOf(next) is null)
        {
            iPlayerIndex += bInc ? 1 : -1;
            next = GetFollowPlayer(true);
        }
        SetFollowPlayerName(next);
    }

    public void SetFollowPlayerName(Actor? actor)
    {
        if (actor is null) return;
        mFollowed?.SpectatorShowHide(false);
        followPlayer = actor;
        mFollowed = ControllerOf(actor);
        txtSpectedPlayerName.Text = HeroCast.NameOf(actor);
        txtSpectedPlayerName.Node.Punch(new(0.08f, 0.08f), 0.2f);
        mFollowed?.SpectatorShowHide(true);
        DisplaySquadName();
    }

    protected override void OnCreated()
    {
        Instance = this;
        mSpectatorContainer.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFirstFrame()
    {
        btnPrevPlayer.Tapped += PrevPlayerButtonOnTap;
        btnNextPlayer.Tapped += NextPlayerButtonOnTap;
        btnUnFollow.Tapped += UnFollowButtonOnTap;
        exitButton.Tapped += QuittingConfirm;
        exitButton.Node.Active = gm.Mode == GameMode.BATTLE_ROYALE;
        if (IsOut) Schedule(ShowUI, kStarts);
        else Schedule(CallStart, kStarts);
    }

    protected override void OnStep()
    {
        if (!isFollow || followPlayer is null || gm.GameObjectData.PWSpectatorCharacter is not { } ghost || !ghost.IsAlive()) return;
        if (!mFollowed.IsAlive()) mFollowed = ControllerOf(followPlayer);
        if (mFollowed is not null && mFollowed.Node != ghost.Node) ghost.Node.WorldPosition = mFollowed.Node.WorldPosition;
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type == Types.STATUS) ShowContainer();
        if (e.CompUpdated.Data is not PlayerStats stats || !Watches) return;
        if (isFollow && stats.isKilled && e.CompUpdated.Id == followPlayer?.Id) GoOn(stats);
        GetFollowPlayer(false);
    }

    /// <summary>The one I watched is out: I go with his killer, or with the next who still has lives.</summary>
    void GoOn(PlayerStats stats)
    {
        if (!gm.IsLive) SetFollowPlayerName(Room.GetActorPlayer(stats.killerId));
        else if (Room.GetActorPlayer(followPlayer!.Id).GetNumberOfLives() < 1) SetFollowPlayerName(GetFollowPlayer(true));
    }

    void Step(int way)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        iPlayerIndex += way;
        UpdateFollowPlayerName(way > 0);
    }

    void Leave()
    {
        mFollowed?.SpectatorShowHide(false);
        (mFollowed, followPlayer) = (null, null);
    }

    List<Actor> Eligible()
    {
        var players = Room.Players().Where(player => !player.IsSpectator() && (!gm.IsLive || player.GetNumberOfLives() >= 1)).ToList();
        if (!IsOut) return players;
        // friends first, as long as one of them plays
        bool friendsOnly = gm.IsSquadBRGameMode() ? Room.IsSquadAlive(Me.PlayerIds()?.SquadId) : gm.Map == GameMap.PUMBLE_WAR;
        return friendsOnly ? players.FindAll(player => player.IsInMySquad()) : players;
    }

    PWPlayerController? ControllerOf(Actor player) => gm.GameObjectData.PWPlayerDict.GetValueOrDefault(player.Id) as PWPlayerController;

    void UpdateNextPrevButton()
    {
        bool several = isFollow && iMaxPlayerToFollow > 1;
        btnPrevPlayer.Node.Active = btnNextPlayer.Node.Active = several;
    }

    void ShowLayout()
    {
        mSpectedPlayerNameBg.Active = isFollow;
        mSpectatingBg.Active = isFollow;
        btnUnFollow.Style = isFollow ? "danger" : "primary";
        btnUnFollow.Text = (isFollow ? QZ_UI_Screen_Strings.UN_FOLLOW : QZ_UI_Screen_Strings.FOLLOW).ToUpperInvariant();
        Tween.StopAll(btnUnFollow.Node);
        btnUnFollow.Rect.SlideTo(null, isFollow ? kFollowY : kFreeY, kSlides);
        UpdateNextPrevButton();
        DisplaySquadName();
    }

    void DisplaySquadName()
    {
        bool shown = isFollow && followPlayer is not null && gm.IsSquadBRGameMode();
        // who is out of lives has no button there: the squad takes its place
        (mSquadWidgetInText.Node.Active, mSquadWidget.Node.Active) = (shown && Me.IsSpectator(), shown && !Me.IsSpectator());
        if (shown) (Me.IsSpectator() ? mSquadWidgetInText : mSquadWidget).SetSquadName(followPlayer);
    }

    void ShowContainer()
    {
        mSpectatorContainer.Active = Watches && Room.MatchStatus() == Statuses.PW_IN_MINIGAME && (Ghost is not null || Me.IsSpectator());
        if (IsShowing) PWBehindHidingManager.Instance?.DisabledObjectForSpectator();
    }
}
