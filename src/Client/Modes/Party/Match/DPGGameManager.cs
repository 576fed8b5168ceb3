using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Runs the scene of a party: brings everybody in, tells the room where I am, and hears who leaves.</summary>
public sealed class DPGGameManager : Component
{
    /// <summary>The games of a party, each also the id of its status.</summary>
    public const string FloorIsLavaId = Ids.FIL_STATUS, CoinFrenzyId = Ids.GFG_STATUS, PassTheBombId = Ids.PTB_STATUS;

    const float kPatience = 20, kSpectatorFarthest = 5, kSpectatorNearest = 3, kSpectatorHeight = 1.5f;
    const int kSlowest = 10;

    [Field] GameSessionPlayerController mRoster = null!;
    [Field] Stick fixedJoystick = null!, floatingJoystick = null!;
    [Field] Label leftText = null!, m_infoText = null!;

    readonly GameManager gameManager = GameManager.GetInstance();
    Tween? mInfo;

    /// <summary>The room has closed while he still read a notice.</summary>
    bool mIsLetGo;

    public static DPGGameManager? Instance { get; private set; }

    public DPGPlayerController? mainPlayer => mRoster.mainPlayer;

    /// <summary>Everybody stands in the arena.</summary>
    public bool startCallDone { get; private set; }

    protected override void OnCreated()
    {
        Instance = this;
        gameManager.GameObjectData.reset();
        gameManager.ProfileManager.IsAbandoned = true;
        QZPopUpManager.Instance?.HideCurrentActivePopUp(true);
        UIManager.Instance.PushBlackOverlayScreen(true, 5);
    }

    protected override void OnEnabled()
    {
        gameManager.GameplayEventSystem.PlayerLeft += OnPlayerLeft;
        gameManager.GameplayEventSystem.GameStatusChanged += OnGameStatusChanged;
        gameManager.GameplayEventSystem.ServerTick += ServerTick;
        gameManager.OnGameEndResponse += OnGameEndResponse;
        gameManager.RaiseEvent += OnGameEvent;
        Schedule(KeepWayBack, 1, MatchLine.NotedEvery);
    }

    void KeepWayBack()
    {
        if (PartyRoom.IsWatching || PartyRoom.PartyStatus == Statuses.DPG_GAME_END) gameManager.ForgetMatch();
        else MatchLine.NoteWayBack();
    }

    protected override void OnDisabled()
    {
        gameManager.GameplayEventSystem.PlayerLeft -= OnPlayerLeft;
        gameManager.GameplayEventSystem.GameStatusChanged -= OnGameStatusChanged;
        gameManager.GameplayEventSystem.ServerTick -= ServerTick;
        gameManager.OnGameEndResponse -= OnGameEndResponse;
        gameManager.RaiseEvent -= OnGameEvent;
        QZGameAnalyticsDataHandler.Instance.ResetGameAnalyticsHandler();
        // whoever leaves while it is up must not take it home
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
        double until = Clock.AppNow + kPatience;
        yield return Wait.Until(() => DPGAssetsManager.IsReady || Clock.AppNow > until);
        if (!DPGAssetsManager.IsReady || PartyRoom.State is not { } room || !gameManager.SFS.IsConnectedToGameRoom())
        {
            SayDisconnected();
            yield break;
        }
        if (QZUIManager.Instance.LoadGameLobbyWhenMatchIsOver()) yield break;
        DPGAssetsManager.Instance!.InitGameMode();
        yield return null;
        mRoster.InitGame(room);
        if (mainPlayer is { } me) (me.joystick, me.floatingJoystick) = (fixedJoystick, floatingJoystick);
        QZ_SoundManager.Instance.StopAudioClip(isSecondAudioSource: false, shouldStopBgMusic: true);
        UIManager.Instance.PushBlackOverlayScreen(false, 1);
        UIManager.Instance.CloseScreen(ScreenId.LoadingSceneUIScreenId, false);
        startCallDone = true;
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.InGame);
        Run(UploadPosition(room.GeneralSettings()?.refreshRate ?? 0));
        MiniGameStateManager.Instance?.InitUIAsPerCurrentDpgGameStatus();
    }

    /// <summary>Each game has places of its own; who watches stands beside them.</summary>
    public static Vector2 GetPlayerSpawnPositionFor(Actor player)
    {
        if (!player.IsSpectator()) return PartyStage.Current?.GetSpawnPos(player) ?? default;
        float away = kSpectatorNearest + (kSpectatorFarthest - kSpectatorNearest) * App.Random.NextSingle();
        return new(-away, kSpectatorHeight * (2 * App.Random.NextSingle() - 1));
    }

    /// <summary>Who stands in a circle with a bomb is a little smaller.</summary>
    public static float GetPlayerCharacterSize() => PartyRoom.GameId == PassTheBombId ? 0.7f : 0.75f;

    /// <summary>Counts real time: a slow match is still told as often.</summary>
    IEnumerator UploadPosition(int fps)
    {
        float pause = 1f / (fps > 0 ? fps : kSlowest);
        while (true)
        {
            if (mainPlayer.IsAlive() && PartyRoom.State is not null) mainPlayer.UpdatePosition(pause);
            yield return Wait.AppSeconds(pause);
        }
    }

    void ServerTick(object? sender, EventData told)
    {
        // The game itself moves them.
        if (gameManager.IsGoForGold) return;
        foreach (var figure in PartyRoom.Figures) figure.UpdatePlayerPosition();
    }

    void OnGameStatusChanged(object? sender, EventData told)
    {
        if (told.Data["status"] is Status { CurrentStatus: Statuses.GAME_END }) ShowGameEnd();
    }

    /// <summary>Also for who comes, or is back, when it is over.</summary>
    public void ShowGameEnd()
    {
        gameManager.ProfileManager.IsAbandoned = false;
        ClassicScene.ClearForResults();
        if (MatchFamilies.AreResultsOpen) return;
        if (UIManager.Instance.GetScreen(ScreenId.DefaultAlertDialogId) is { } notice) notice.Left += () => Schedule(ShowGameEndAfterNotice, 0);
        else UIManager.Instance.QueuePush(ScreenId.GameEndScreenId);
    }

    /// <summary>What he chose there may have led out of the match.</summary>
    void ShowGameEndAfterNotice()
    {
        if (mIsLetGo || gameManager.SFS.IsConnectedToGameRoom()) ShowGameEnd();
    }

    void OnPlayerLeft(object? sender, EventData told)
    {
        // In the middle of a jump or a throw his figure stays until the round is over.
        if (told.Data.GetValueOrDefault("actor") is Actor gone && PartyStage.Current is not { KeepsFigures: true }) OnPlayerLeftGame(gone.Id);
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

    /// <summary>Those of whom the room says that they left.</summary>
    public void RemoveLeftPlayers()
    {
        foreach (var left in PartyRoom.State.leftPlayers() ?? []) OnPlayerLeftGame(left.Id);
    }

    public void ServerDataSynced()
    {
        RemoveLeftPlayers();
        MiniGameStateManager.Instance?.InitUIAsPerCurrentDpgGameStatus();
    }

    void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is LatencyMearsuredEvent measured) QZGameAnalyticsDataHandler.Instance.PingRateChangeList.Add(measured.Latency);
        if (told is not DisconnectedEvent lost) return;
        gameManager.ProfileManager.IsAbandoned = false;
        if (lost.Reason != DisconnectionReason.USER_REQUESTED_LEAVE) QZGameAnalyticsDataHandler.Instance.PlayerDeathReason = QZPlayerDeathReason.eAbandon;
        if (lost.Reason == DisconnectionReason.USER_REQUESTED_LEAVE)
        {
            gameManager.ForgetMatch();
            mIsLetGo = PartyRoom.PartyStatus == Statuses.DPG_GAME_END && UIManager.Instance.IsOpen(ScreenId.DefaultAlertDialogId);
        }
        else if (!MatchFamilies.AreResultsOpen) MatchLine.Answer(lost.Reason);
    }

    static void OnGameEndResponse(GameEndResponse response)
    {
        AnalyticsParameterTracking.IncrementTotalEventsEnded();
        QZGameAnalyticsDataHandler.setCurrentMatchState(PartyRoom.Party?.SquadIds.FirstOrDefault() == PartyRoom.MySquadId ? MatchState.eWon : MatchState.eLost);
    }

    protected override void OnPaused(bool paused)
    {
        if (paused) PartyRoom.Me.SetActive(false);
        else if (!gameManager.SFS.IsConnectedToGameRoom()) SayDisconnected();
        else PartyRoom.Me.SetActive(true);
    }

    /// <summary>A short word to me alone.</summary>
    public void SetInfoText(string message, Color color, float fadeOutTime)
    {
        mInfo?.Stop();
        m_infoText.Text = message;
        m_infoText.Color = color;
        if (message.Length > 0) mInfo = m_infoText.FadeTo(0, fadeOutTime).After(0.3f);
    }

    /// <summary>Who looks at the results is not sent away from them.</summary>
    static void SayDisconnected()
    {
        if (!MatchFamilies.AreResultsOpen) MatchLine.OfferWayBack();
    }
}
