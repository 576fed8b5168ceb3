using System.Collections;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>Runs the scene of a shooter match: creates the characters, uploads the local player's position, and moves the camera.</summary>
public sealed class PWGameManager : Component
{
    /// <summary>Key under which the client saves, when the connection breaks, how often the player has been knocked out.</summary>
    public const string kPumbleWarsDeathCount = "py_tdm_d";

    const float kPanTime = 3;
    const int kDefaultUploadsPerSecond = 10;

    [Field] ArenaInput inputManager = null!;
    [Field] FollowCamera cameraController = null!;
    [Field] Template playerTemplate = null!;
    [Field] Template? spectatorTemplate;
    [Field] QZEmoteParentBtn? mEmoteButton;
    [Field] Label? leftText;

    readonly GameManager gameManager = GameManager.GetInstance();
    CharacterBuilder mCast = null!;
    ConnectionWatch mConnection = null!;
    Routine? positionUpdater;

    public static PWGameManager? Instance { get; private set; }

    public PWPlayerController? mainPlayer { get; internal set; }
    /// <summary>True once the fight has begun. Bots start then.</summary>
    public bool isReady { get; set; }
    /// <summary>True once all characters are on the map.</summary>
    public bool IsInitialised { get; private set; }
    public bool HasMainPlayerRejoinedViaCode { get; internal set; }
    public IGunLoadout? Loadout { get; private set; }
    public RejoinInfo RejoinInfo => mConnection.Info;
    public ArenaInput InputManager => inputManager;
    public FollowCamera CameraController => cameraController;

    static State? Room => GameManager.GetInstance().GameData.State;

    public void SetLoadout(IGunLoadout? loadout)
    {
        Loadout = loadout;
        if (mainPlayer is { InputController: { } controls }) loadout?.SetInputController(controls);
    }

    public void EnableEmoteButton(bool enabled)
    {
        if (mEmoteButton is null || Room.MyPlayer() is not { } me) return;
        mEmoteButton.Node.Active = !me.IsSpectator();
        mEmoteButton.EnableDisableInteraction(enabled);
    }

    public static void onEmoteBtnTapped() => QZPopUpManager.Instance?.ShowEmoteWheel();

    /// <summary>Shows the spectators' spawn point for a few seconds, and then moves the camera to the local player.</summary>
    public IEnumerator PanningTheCamera()
    {
        yield return null;
        if (CTFSpawnPositionScript.Instance is not { } places) yield break;
        cameraController.StopFollowing();
        // Despite its name, the method returns the spectators' spawn point.
        cameraController.Node.WorldPosition = places.GetOppTeamBasePos();
        yield return Wait.Seconds(kPanTime);
        // Once the fight has begun, the camera already follows the player.
        if (!isReady) MoveCamToCharacterPos(animate: true);
    }

    /// <summary>Moves the camera to the local player. Without an animation, also lets the player act at once.</summary>
    public void MoveCamToCharacterPos(bool animate)
    {
        if (!mainPlayer.IsAlive()) return;
        PanTo(mainPlayer.Node.WorldPosition, animate ? kPanTime : 0);
        if (!animate) LetPlayerAct();
    }

    void PanTo(Vector2 place, float time)
    {
        Tween.StopAll(cameraController.Node);
        cameraController.Node.FlyTo(place.X, place.Y, time).With(Ease.InSine);
    }

    /// <summary>Switches on the joysticks, and makes the camera follow the local player.</summary>
    void LetPlayerAct()
    {
        MyPumbleWarsManager.Instance?.EnableJoysitcks(true);
        StartCameraFollowForMyPlayer();
    }

    public void StartCameraFollowForMyPlayer()
    {
        if (gameManager.GetMyPWPlayerController() is { Character: { } mine }) Follow(mine);
    }

    /// <summary>Makes the camera follow a character.</summary>
    public void Follow(Character target)
    {
        Tween.StopAll(cameraController.Node);
        cameraController.StopFollowing();
        SetViewTarget(target);
        cameraController.StartFollowing();
    }

    /// <summary>Sets the character that the camera follows and that the map keeps visible.</summary>
    internal void SetViewTarget(Character target)
    {
        cameraController.Target = target;
        Scenes.Find<MapView>()?.Me = target.Node;
    }

    /// <summary>Plays tense music for the end of the match.</summary>
    public void PlayTension() => PlayMusic("Music_Tension");

    public void QuitToOnline()
    {
        gameManager.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        MatchLine.GoHome(LeaveGameReason.CLIENT_REQUESTED_LEAVE);
    }

    public void QuitToLobby() => QZUIManager.Instance.LoadGameLobby(isRejoin: false, hideLoading: true);

    protected override void OnCreated()
    {
        Instance = this;
        gameManager.GameObjectData.reset();
        mCast = new CharacterBuilder(this, playerTemplate, spectatorTemplate);
        mConnection = new ConnectionWatch(gameManager);
        // Covers the scene until OnEnabled closes all loading screens. That usually happens at once, so that nobody sees the overlay.
        UIManager.Instance.PushBlackOverlayScreen(value: true, duration: 5);
        // Despite its name, this flag stays set from here until the connection to the room ends.
        if (gameManager.ProfileManager is { } profile) profile.IsAbandoned = true;
    }

    protected override void OnEnabled()
    {
        UIManager.Instance.PopLoadingScreen();
        gameManager.RaiseEvent += mConnection.OnGameEvent;
        gameManager.OnGameEndResponse += OnGameEndResponse;
        gameManager.GameplayEventSystem.PlayerLeft += OnPlayerLeft;
    }

    protected override void OnDisabled()
    {
        Stop(positionUpdater);
        gameManager.RaiseEvent -= mConnection.OnGameEvent;
        gameManager.OnGameEndResponse -= OnGameEndResponse;
        gameManager.GameplayEventSystem.PlayerLeft -= OnPlayerLeft;
        gameManager.StopAllMapRelatedSounds();
        QZGameAnalyticsDataHandler.Instance.ResetGameAnalyticsHandler();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
        Quorrels.AI.BotSenses.Forget();
    }

    protected override void OnFirstFrame()
    {
        UIManager.Instance.CloseScreen(ScreenId.EventLoadingScreenId, playAnimation: false);
        if (QZUIManager.Instance.LoadGameLobbyWhenMatchIsOver()) return;
        mEmoteButton?.InitializeButton(onEmoteBtnTapped);
        if (Room is not null)
        {
            UIManager.Instance.QueuePush(ScreenId.PumbleWarLoadingScreenID);
            // Shows nothing, but closes the loading screen of the scene after two seconds at the latest.
            UIManager.Instance.PushBlackOverlayScreen(value: false, duration: 2);
            Run(Initialise());
            positionUpdater = Run(UploadMyPlayer(Room.GeneralSettings()?.refreshRate ?? 0));
        }
        if (!gameManager.SFS.IsConnectedToGameRoom()) mConnection.CheckRejoinOrDisconnect();
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.InGame);
    }

    protected override void OnPaused(bool paused)
    {
        if (paused)
        {
            if (Room is not null) Room.MyPlayer().SetActive(false);
        }
        else if (!gameManager.SFS.IsConnectedToGameRoom())
        {
            mConnection.CheckRejoinOrDisconnect();
        }
        else
        {
            Room.MyPlayer().SetActive(true);
        }
    }

    /// <summary>Plays special music on a map at night.</summary>
    void PlayNightMusic()
    {
        if (Scenes.Find<MapView>() is { Darkness: > 0 }) PlayMusic("Match_Night");
    }

    void PlayMusic(string name)
    {
        if (Node.Get<SoundSource>() is not { } music || Content.Get<Sound>(name) is not { } clip || music.Clip == clip) return;
        music.Stop();
        music.Clip = clip;
        music.Play();
    }

    IEnumerator Initialise()
    {
        yield return Wait.Until(() => GameComponentLoader.Instance is { } loader && loader.DidLoadComponents());
        PlayNightMusic();
        yield return null;
        yield return mCast.BuildPlayers();
        mCast.BuildSpectator();
        Actor? me = Room.MyPlayer();
        if (me is not null) inputManager.PlayerId = me.Id;
        if (me.IsSpectator()) mEmoteButton?.Node.Active = false;
        else if (mainPlayer is not null) PrepareToPlay(mainPlayer);
        QZ_MiniTasks.QZ_SoundManager.Instance.StopAudioClip(isSecondAudioSource: false, shouldStopBgMusic: true);
        UIManager.Instance.PopLoadingScreen();
        yield return Wait.Seconds(1);
        // Normally, both loading screens are closed by now.
        UIManager.Instance.CloseScreen(ScreenId.EventLoadingScreenId);
        if (UIManager.Instance.GetScreen(ScreenId.LoadingSceneUIScreenId) is not null) UIManager.Instance.CloseTopScreenWithId(ScreenId.LoadingSceneUIScreenId);
        if (mainPlayer is not null && me.HasRejoinedViaCode()) MoveCamToCharacterPos(animate: false);
        IsInitialised = true;
    }

    /// <summary>Gives the local player their weapons. If the match is running already, lets them act at once.</summary>
    void PrepareToPlay(PWPlayerController player)
    {
        SetLoadout(player.loadout);
        if (!Room.IsMatchRunning()) return;
        // OnFirstFrame has already raised this event. Each time it is raised, the voice chat checks its channel again.
        QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.InGame);
        // Without an animation, this also switches on the joysticks.
        MoveCamToCharacterPos(animate: false);
    }

    /// <summary>Uploads the local player's position at a fixed rate, whatever the speed of the game.</summary>
    IEnumerator UploadMyPlayer(int refreshRate)
    {
        int uploadsPerSecond = refreshRate > 0 ? refreshRate : kDefaultUploadsPerSecond;
        float pause = 1f / uploadsPerSecond;
        while (true)
        {
            UploadChanges();
            yield return Wait.AppSeconds(pause);
        }
    }

    void UploadChanges()
    {
        if (mainPlayer is not { InputController: { } controls } || gameManager.GameData.State is null) return;
        var changed = controls.FetchUpdatedPositionComps();
        if (changed.Count > 0) gameManager.SFS.UpdateCompsInline(changed);
    }

    void OnGameEndResponse(GameEndResponse response)
    {
        AnalyticsParameterTracking.IncrementTotalEventsEnded();
        mConnection.HasEnded = true;
        var outcome = Room.GetWinnerComp()?.WinnerSquadId switch
        {
            "" => MatchState.eDraw,
            { } winner when winner == Room.MyPlayer()?.PlayerIds()?.SquadId => MatchState.eWon,
            _ => MatchState.eLost,
        };
        QZGameAnalyticsDataHandler.setCurrentMatchState(outcome);
    }

    void OnPlayerLeft(object? sender, EventData eventData)
    {
        if (leftText is null || eventData.Data.GetValueOrDefault("actor") is not Actor leaver || leaver.IsSpectator()) return;
        QZ_UtilityClass.SetPlayerLeftFadeOutText(leftText, leaver.Avatar()?.DisplayName ?? "");
    }
}
