using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Runs the match scene of Pool Party: creates the figures, sends the local player's position, and handles lost connections.</summary>
public sealed class DPGGameManager : Component
{
    /// <summary>Ids of the games. Each is also the id of the game's status.</summary>
    public const string FloorIsLavaId = Ids.FIL_STATUS, CoinFrenzyId = Ids.GFG_STATUS, PassTheBombId = Ids.PTB_STATUS;

    const float kLoadTimeout = 20, kMaxSpectatorDistance = 5, kMinSpectatorDistance = 3, kSpectatorRangeY = 1.5f;
    const int kDefaultUploadsPerSecond = 10;

    [Field] GameSessionPlayerController mRoster = null!;
    [Field] Stick fixedJoystick = null!, floatingJoystick = null!;
    [Field] Label leftText = null!, m_infoText = null!;

    readonly GameManager gameManager = GameManager.GetInstance();
    Tween? mInfo;

    /// <summary>True if the server has removed the player from the room after the match, while an alert was still hiding the results.</summary>
    bool mIsRemovedAfterEnd;

    public static DPGGameManager? Instance { get; private set; }

    public DPGPlayerController? mainPlayer => mRoster.mainPlayer;

    /// <summary>True once the arena is loaded and the figures are in place.</summary>
    public bool startCallDone { get; private set; }

    protected override void OnCreated()
    {
        Instance = this;
        gameManager.GameObjectData.reset();
        // Despite its name, this flag is true while the player is in a match. It remains true if the game is closed during one.
        gameManager.ProfileManager.IsAbandoned = true;
        QZPopUpManager.Instance?.HideCurrentActivePopUp(hideStore: true);
        UIManager.Instance.PushBlackOverlayScreen(value: true, duration: 5);
    }

    protected override void OnEnabled()
    {
        gameManager.GameplayEventSystem.PlayerLeft += OnPlayerLeft;
        gameManager.GameplayEventSystem.GameStatusChanged += OnGameStatusChanged;
        gameManager.GameplayEventSystem.ServerTick += ServerTick;
        gameManager.OnGameEndResponse += OnGameEndResponse;
        gameManager.RaiseEvent += OnGameEvent;
        Schedule(UpdateRejoinData, after: 1, every: MatchLine.SaveInterval);
    }

    /// <summary>Saves the room for a rejoin, or forgets it for spectators and after the match.</summary>
    void UpdateRejoinData()
    {
        if (PartyRoom.IsWatching || PartyRoom.PartyStatus == Statuses.DPG_GAME_END) gameManager.ForgetMatch();
        else MatchLine.SaveRejoinData();
    }

    protected override void OnDisabled()
    {
        gameManager.GameplayEventSystem.PlayerLeft -= OnPlayerLeft;
        gameManager.GameplayEventSystem.GameStatusChanged -= OnGameStatusChanged;
        gameManager.GameplayEventSystem.ServerTick -= ServerTick;
        gameManager.OnGameEndResponse -= OnGameEndResponse;
        gameManager.RaiseEvent -= OnGameEvent;
        QZGameAnalyticsDataHandler.Instance.ResetGameAnalyticsHandler();
        // A reveal that is still open would cover the home screen.
        UIManager.Instance.CloseScreenById(ScreenId.RoleRevealScreenId.name);
        gameManager.StopAllMapRelatedSounds();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFirstFrame() => Run(Begin());

    IEnumerator Begin()
    {
        UIManager.Instance.PopLoadingScreen();
        double until = Clock.AppNow + kLoadTimeout;
        yield return Wait.Until(() => DPGAssetsManager.IsReady || Clock.AppNow > until);
        if (!DPGAssetsManager.IsReady || PartyRoom.State is not { } room || !gameManager.SFS.IsConnectedToGameRoom())
        {
            OfferRejoinAfterLoss();
            yield break;
        }
        if (QZUIManager.Instance.LoadGameLobbyWhenMatchIsOver()) yield break;
        DPGAssetsManager.Instance!.InitGameMode();
        // The new arena sets itself up in its first frame.
        yield return null;
        mRoster.InitGame(room);
        if (mainPlayer is { } me)
        {
            me.joystick = fixedJoystick;
            me.floatingJoystick = floatingJoystick;
        }
        QZ_SoundManager.Instance.StopAudioClip(isSecondAudioSource: false, shouldStopBgMusic: true);
        UIManager.Instance.PushBlackOverlayScreen(value: false, duration: 1);
        UIManager.Instance.CloseScreen(ScreenId.LoadingSceneUIScreenId, playAnimation: false);
        startCallDone = true;
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.InGame);
        Run(UploadPosition(room.GeneralSettings()?.refreshRate ?? 0));
        MiniGameStateManager.Instance?.InitUIAsPerCurrentDpgGameStatus();
    }

    /// <summary>The spawn point of a player in the current game. Spectators get a random one at the side.</summary>
    public static Vector2 GetPlayerSpawnPositionFor(Actor player)
    {
        if (!player.IsSpectator()) return PartyStage.Current?.GetSpawnPos(player) ?? default;
        float away = kMinSpectatorDistance + (kMaxSpectatorDistance - kMinSpectatorDistance) * App.Random.NextSingle();
        return new(-away, kSpectatorRangeY * (2 * App.Random.NextSingle() - 1));
    }

    /// <summary>Size of the figures. In Pass the Bomb they are a little smaller, since they stand close together.</summary>
    public static float GetPlayerCharacterSize() => PartyRoom.GameId == PassTheBombId ? 0.7f : 0.75f;

    /// <summary>Keeps sending the local player's position, at a fixed rate in real time even if game time runs slowly.</summary>
    /// <param name="fps">Updates per second; 0 for the default.</param>
    IEnumerator UploadPosition(int fps)
    {
        float pause = 1f / (fps > 0 ? fps : kDefaultUploadsPerSecond);
        while (true)
        {
            if (mainPlayer.IsAlive() && PartyRoom.State is not null) mainPlayer.UpdatePosition(pause);
            yield return Wait.AppSeconds(pause);
        }
    }

    void ServerTick(object? sender, EventData gameEvent)
    {
        // In Coin Frenzy the game itself moves the figures.
        if (gameManager.IsGoForGold) return;
        foreach (var figure in PartyRoom.Figures) figure.UpdatePlayerPosition();
    }

    void OnGameStatusChanged(object? sender, EventData gameEvent)
    {
        if (gameEvent.Data["status"] is Status { CurrentStatus: Statuses.GAME_END }) ShowGameEnd();
    }

    /// <summary>Shows the results as soon as no alert is open. Also called if the player joins or returns after the end.</summary>
    public void ShowGameEnd()
    {
        gameManager.ProfileManager.IsAbandoned = false;
        ClassicScene.ClearForResults();
        if (MatchFamilies.AreResultsOpen) return;
        if (UIManager.Instance.GetScreen(ScreenId.DefaultAlertDialogId) is { } alert)
        {
            // In the next frame, the button that closed the alert has done its work, which may be to leave the match.
            alert.Closed += () => Schedule(ShowGameEndUnlessLeft, after: 0);
            return;
        }
        UIManager.Instance.QueuePush(ScreenId.GameEndScreenId);
    }

    /// <summary>Called after an alert has closed. Tries again to show the results, unless the player has used the alert to leave the match.</summary>
    void ShowGameEndUnlessLeft()
    {
        // A player whom the server has removed after the match is disconnected, too, but still gets the results.
        bool hasLeft = !mIsRemovedAfterEnd && !gameManager.SFS.IsConnectedToGameRoom();
        if (!hasLeft) ShowGameEnd();
    }

    void OnPlayerLeft(object? sender, EventData gameEvent)
    {
        // In some games the figure stays until the round is over, since it may be jumping or throwing.
        if (gameEvent.Data.GetValueOrDefault("actor") is Actor gone && PartyStage.Current is not { KeepsFigures: true }) OnPlayerLeftGame(gone.Id);
    }

    public void OnPlayerLeftGame(string id)
    {
        if (PartyRoom.FigureOf(id) is not { } figure) return;
        QZ_UtilityClass.SetPlayerLeftFadeOutText(leftText, figure.Player.Avatar()?.DisplayName ?? "");
        SquadPlayerStatusManager.Instance?.OnPlayerLeft();
        if (gameManager.IsFloorIsLava) PartyMessages.CalculateSquadWipeOutMsg();
        gameManager.GameObjectData.DPGPlayersDict.Remove(id);
        figure.Node.Destroy();
    }

    /// <summary>Removes the figures of players who have left the room.</summary>
    public void RemoveLeftPlayers()
    {
        foreach (var left in PartyRoom.State.leftPlayers() ?? []) OnPlayerLeftGame(left.Id);
    }

    public void ServerDataSynced()
    {
        RemoveLeftPlayers();
        MiniGameStateManager.Instance?.InitUIAsPerCurrentDpgGameStatus();
    }

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is LatencyMearsuredEvent measured) QZGameAnalyticsDataHandler.Instance.PingRateChangeList.Add(measured.Latency);
        if (gameEvent is not DisconnectedEvent lost) return;
        gameManager.ProfileManager.IsAbandoned = false;
        if (lost.Reason == DisconnectionReason.USER_REQUESTED_LEAVE)
        {
            gameManager.ForgetMatch();
            // The room also gives this reason when it removes players after the match. If an alert is still open, the room has removed the player: an alert
            // with which the player leaves the match closes before the disconnection.
            bool isMatchOver = PartyRoom.PartyStatus == Statuses.DPG_GAME_END;
            mIsRemovedAfterEnd = isMatchOver && UIManager.Instance.IsOpen(ScreenId.DefaultAlertDialogId);
            return;
        }
        QZGameAnalyticsDataHandler.Instance.PlayerDeathReason = QZPlayerDeathReason.eAbandon;
        if (!MatchFamilies.AreResultsOpen) MatchLine.OfferRejoinOrExplain(lost.Reason);
    }

    static void OnGameEndResponse(GameEndResponse response)
    {
        AnalyticsParameterTracking.IncrementTotalEventsEnded();
        // After the match, the squads are sorted by their ranking.
        bool haveIWon = PartyRoom.Party?.SquadIds.FirstOrDefault() == PartyRoom.MySquadId;
        QZGameAnalyticsDataHandler.setCurrentMatchState(haveIWon ? MatchState.eWon : MatchState.eLost);
    }

    protected override void OnPaused(bool paused)
    {
        if (paused) PartyRoom.Me.SetActive(false);
        else if (!gameManager.SFS.IsConnectedToGameRoom()) OfferRejoinAfterLoss();
        else PartyRoom.Me.SetActive(true);
    }

    /// <summary>Shows a short message to the local player, which fades out.</summary>
    public void SetInfoText(string message, Color color, float fadeOutTime)
    {
        mInfo?.Stop();
        m_infoText.Text = message;
        m_infoText.Color = color;
        if (message.Length > 0) mInfo = m_infoText.FadeTo(0, fadeOutTime).After(0.3f);
    }

    /// <summary>Offers a rejoin after a lost connection, unless the player is viewing the results.</summary>
    static void OfferRejoinAfterLoss()
    {
        if (!MatchFamilies.AreResultsOpen) MatchLine.OfferRejoin();
    }
}
