using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The screen of spectators, who follow a player or walk around as a ghost.</summary>
public sealed class PumbleWarSpectatorUI : GameStateActorListener
{
    const float kStartDelay = 2, kSlideTime = 0.3f, kButtonX = 540, kNameOffset = 90;
    const string sYellowColorCode = "f4eb7f", sRedColorCode = "f76b6b";

    [Field] Node mSpectatorContainer = null!;
    [Field] Node mSpectedPlayerNameBg = null!;
    [Field] Node mSpectatingBg = null!;
    [Field] Label txtSpectating = null!;
    [Field] Node mSquadWidgetInText = null!;
    [Field] Graphic imgSqudBgInText = null!;
    [Field] Label txtSquadNameInText = null!;
    [Field] Node mSquadWidget = null!;
    [Field] Graphic imgSqudBgButton = null!;
    [Field] Label txtSquadButton = null!;
    [Field] Label txtSpectedPlayerName = null!;
    [Field] Button btnPrevPlayer = null!;
    [Field] Button btnNextPlayer = null!;
    [Field] Button btnUnFollow = null!;
    [Field] Label txtUnFollow = null!;
    [Field] Button exitButton = null!;
    [Field] Label playerRank = null!;
    [Field] SquadBattleRoyalInfo squadColorInfo = null!;

    Actor? followPlayer;
    PWPlayerController? mFollowed;
    Tween? fPosTween;
    int iPlayerIndex;
    /// <summary>Number of players who can be followed, as <see cref="UpdateButtonsFor"/> has last counted them.</summary>
    int iMaxPlayerToFollow;

    public static PumbleWarSpectatorUI? Instance { get; private set; }

    public bool isFollow { get; private set; }
    public bool IsShowing => mSpectatorContainer.Active;

    State? Room => gm.GameData.State;
    Actor? Me => Room.MyPlayer();

    /// <summary>True if the local player took part and has no lives left. "IsLive" means that the number of lives is limited.</summary>
    bool IsOut => gm.IsLive && Me is { } me && !me.IsSpectator() && me.GetNumberOfLives() < 1;
    bool IsWatching => Me.IsSpectator() || IsOut;
    bool FollowsSquad => isFollow && followPlayer is not null && gm.IsSquadBRGameMode();

    PumbleWarSpectatorScript? Ghost
    {
        get
        {
            Component? character = gm.GameObjectData.PWSpectatorCharacter;
            return character.IsAlive() ? character.Node.Get<PumbleWarSpectatorScript>() : null;
        }
    }

    /// <summary>Opens the screen for a player who has no lives left, and begins to follow another player.</summary>
    public void ShowUI()
    {
        // If the player's character becomes a ghost soon after the start, that opens the screen before the scheduled call does.
        Unschedule(ShowUI);
        bool isSolo = gm.IsBRGameMode() && !gm.IsSquadBRGameMode();
        playerRank.Node.Parent!.Active = isSolo;
        playerRank.Text = isSolo ? $"{ScriptLocalization.Get("YOU RANKED")}<size=75> #{Room.GetSquadRank(Me.PlayerIds()?.SquadId)}</size>" : "";
        btnUnFollow.Node.Active = false;
        CallStart();
        if (!isFollow) SetFollowing(true);
    }

    /// <summary>Updates the screen, and shows it if the player only watches.</summary>
    public void CallStart()
    {
        Unschedule(CallStart);
        txtSpectating.Text = QZ_UI_Screen_Strings.SPECTATING;
        if (isFollow) UpdateFollowPlayerName(bInc: true);
        else StopFollowing();
        ShowLayout();
        ShowContainer();
    }

    /// <summary>Begins or stops following a player.</summary>
    public void UnFollowButtonOnTap() => SetFollowing(!isFollow);

    void SetFollowing(bool follows)
    {
        isFollow = follows;
        if (follows)
        {
            Ghost?.Hide();
            UpdateFollowPlayerName(bInc: true);
        }
        else
        {
            Ghost?.Show();
            StopFollowing();
        }
        MyPumbleWarsManager.Instance?.EnableJoysitcks(!follows);
        ShowLayout();
    }

    public void PrevPlayerButtonOnTap() => Step(-1);
    public void NextPlayerButtonOnTap() => Step(1);

    /// <summary>Leaves a battle royale before its end. A player who took part sees their results.</summary>
    public void QuittingConfirm()
    {
        // This button asks for no confirmation, but logs the same as the question in the settings: "popup", then "yes".
        LogTap("popup");
        if (gm.Mode != GameMode.BATTLE_ROYALE) return;
        // Despite its name, this flag is set while a match is running.
        if (gm.ProfileManager is { } profile) profile.IsAbandoned = false;
        QZPopUpManager.Instance?.HideCurrentActivePopUp(hideStore: true);
        LogTap("yes");
        CrateTutorial.Instance?.ShowCrateReminder(show: true);
        bool played = !Me.IsSpectator();
        gm.QuitMatch(new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.GameOptionScreenId)
        {
            shouldLeaveGameLobby = true,
            leaveGameReason = LeaveGameReason.CLIENT_REQUESTED_LEAVE,
        }, goHome: !played);
        if (!played) return;
        foreach (var character in Cast.Characters) character.Node.Active = false;
        BattleRoyaleVictoryScreen.Open(shouldHideCurrentScreen: true);

        static void LogTap(string what) =>
            QZGameAnalyticsDataHandler.LogUIButtonTapEvents(what, "In Game Screen", "Game Quit Confirmation", QZGameAnalyticsDataHandler.GetCurrentMatchMode());
    }

    /// <summary>
    /// Returns the player to follow, or null if there is none. There may be fewer players than before, so this also updates the buttons for the next and
    /// the previous player.
    /// </summary>
    /// <param name="isUpdateFollowPlayer">False to update only the buttons and return null. Nothing needs that at present.</param>
    public Actor? GetFollowPlayer(bool isUpdateFollowPlayer = true)
    {
        var players = PlayersToFollow();
        UpdateButtonsFor(players);
        if (!isUpdateFollowPlayer || players.Count == 0) return null;
        MoveIndexInto(players);
        return players[iPlayerIndex];
    }

    /// <summary>Shows the buttons for the next and the previous player if there are several to follow.</summary>
    void UpdateButtonsFor(List<Actor> players)
    {
        iMaxPlayerToFollow = players.Count;
        UpdateNextPrevButton();
    }

    /// <summary>If the index is beyond either end of the list, goes on at the other end.</summary>
    void MoveIndexInto(List<Actor> players)
    {
        if (iPlayerIndex >= players.Count) iPlayerIndex = 0;
        else if (iPlayerIndex < 0) iPlayerIndex = players.Count - 1;
    }

    /// <summary>Follows the chosen player. If that player has no character, follows the one after or before.</summary>
    /// <param name="bInc">True for the player after, false for the one before.</param>
    public void UpdateFollowPlayerName(bool bInc)
    {
        Actor? next = GetFollowPlayer();
        if (next is not null && gm.GetPWPlayerController(next.Id) is null)
        {
            iPlayerIndex += bInc ? 1 : -1;
            next = GetFollowPlayer();
        }
        if (next is null) StopFollowing();
        else SetFollowPlayerName(next);
    }

    public void SetFollowPlayerName(Actor? actor)
    {
        // For example, a knock-out by the storm has no killer to follow. The camera then stays with the victim.
        if (actor is null) return;
        // An eye marks the followed player.
        mFollowed?.SpectatorShowHide(shown: false);
        followPlayer = actor;
        mFollowed = gm.GetPWPlayerController(actor.Id);
        txtSpectedPlayerName.Text = PlayerPresentation.NameOf(actor);
        mFollowed?.SpectatorShowHide(shown: true);
        DisplaySquadNameInText();
        DisplaySquadNameOnButton();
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
        if (IsOut) Schedule(ShowUI, kStartDelay);
        else Schedule(CallStart, kStartDelay);
    }

    protected override void OnStep()
    {
        if (!isFollow || followPlayer is null) return;
        // If the followed player has left the match, the screen follows another player from now on, if there is one.
        if (Room is not null && Room.GetActorPlayer(followPlayer.Id) is null) UpdateFollowPlayerName(bInc: true);
        if (followPlayer is null || gm.GameObjectData.PWSpectatorCharacter is not { } myCharacter || !myCharacter.IsAlive()) return;
        if (!mFollowed.IsAlive()) mFollowed = gm.GetPWPlayerController(followPlayer.Id);
        // The local player's own character stays with the followed player.
        if (mFollowed is not null && mFollowed.Node != myCharacter.Node) myCharacter.Node.WorldPosition = mFollowed.Node.WorldPosition;
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type == Types.STATUS) ShowContainer();
        if (e.CompUpdated.Data is not PlayerStats stats || !IsWatching) return;
        if (isFollow && stats.isKilled && e.CompUpdated.Id == followPlayer?.Id.Text) FollowNext(stats);
        // There may be fewer players to follow now.
        UpdateButtonsFor(PlayersToFollow());
    }

    /// <summary>
    /// Called when the followed player was knocked out. In modes without lives, follows the killer from now on. In modes with lives, follows another
    /// player once this one has none left.
    /// </summary>
    void FollowNext(PlayerStats stats)
    {
        if (!gm.IsLive) SetFollowPlayerName(Room.GetActorPlayer(stats.killerId));
        else if (Room.GetActorPlayer(followPlayer!.Id).GetNumberOfLives() < 1) SetFollowPlayerName(GetFollowPlayer());
    }

    void Step(int direction)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        iPlayerIndex += direction;
        UpdateFollowPlayerName(bInc: direction > 0);
        txtSpectedPlayerName.Rect.Position = txtSpectedPlayerName.Rect.Position with { X = direction * kNameOffset };
        txtSpectedPlayerName.Rect.SlideTo(x: 0, y: null, time: 0.2f).With(Ease.OutBack);
    }

    void StopFollowing()
    {
        mFollowed?.SpectatorShowHide(shown: false);
        mFollowed = null;
        followPlayer = null;
    }

    List<Actor> PlayersToFollow()
    {
        var players = Room.Players().Where(IsPlaying).ToList();
        if (!IsOut) return players;
        // Players without lives may only watch their own squad: always on the map PUMBLE_WAR, and in a squad battle royale until the squad is eliminated.
        bool friendsOnly = gm.IsSquadBRGameMode() ? Room.IsSquadAlive(Me.PlayerIds()?.SquadId) : gm.Map == GameMap.PUMBLE_WAR;
        return friendsOnly ? players.FindAll(player => player.IsInMySquad()) : players;

        bool IsPlaying(Actor player)
        {
            if (player.IsSpectator()) return false;
            return !gm.IsLive || player.GetNumberOfLives() >= 1;
        }
    }

    void UpdateNextPrevButton()
    {
        bool several = isFollow && iMaxPlayerToFollow > 1;
        btnPrevPlayer.Node.Active = btnNextPlayer.Node.Active = several;
    }

    void ShowLayout()
    {
        SpectedPlayerBg(isFollow);
        btnUnFollow.Color = Util.GetColor(isFollow ? sRedColorCode : sYellowColorCode);
        txtUnFollow.Text = (isFollow ? QZ_UI_Screen_Strings.UN_FOLLOW : QZ_UI_Screen_Strings.FOLLOW).ToUpperInvariant();
        fPosTween?.Stop();
        fPosTween = btnUnFollow.Rect.SlideTo(isFollow ? kButtonX : 0, y: null, kSlideTime);
        UpdateNextPrevButton();
        DisplaySquadNameInText();
        DisplaySquadNameOnButton();
    }

    void SpectedPlayerBg(bool isShow) => mSpectedPlayerNameBg.Active = mSpectatingBg.Active = isShow;

    /// <summary>Shows the squad of the followed player to spectators.</summary>
    void DisplaySquadNameInText()
    {
        mSquadWidgetInText.Active = FollowsSquad && Me.IsSpectator();
        if (mSquadWidgetInText.Active) squadColorInfo.ShowName(imgSqudBgInText, txtSquadNameInText, followPlayer);
    }

    /// <summary>Shows the squad of the followed player to players who have no lives left.</summary>
    void DisplaySquadNameOnButton()
    {
        mSquadWidget.Active = FollowsSquad && !Me.IsSpectator();
        if (mSquadWidget.Active) squadColorInfo.ShowName(imgSqudBgButton, txtSquadButton, followPlayer);
    }

    void ShowContainer()
    {
        // A player without lives sees the screen only after their character has become a ghost.
        bool isGhost = IsOut && Ghost is not null;
        mSpectatorContainer.Active = (Me.IsSpectator() || isGhost) && Room.MatchStatus() == Statuses.PW_IN_MINIGAME;
        if (IsShowing) PWBehindHidingManager.Instance?.DisabledObjectForSpectator();
    }
}
