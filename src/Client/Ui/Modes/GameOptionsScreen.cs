using Protocol.Rooms;
using QZ_MiniTasks;
using QZ_UIScreens;
using Tarsel.Analytics;
using Tarsel.Core;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Offers three ways into a hidden-role match: hosting a room, quick play, or joining a friend's room.</summary>
public sealed class GameOptionsScreen : PopUp
{
    /// <summary>Prefix of the keys in the local storage that mark an unlocked mode as seen.</summary>
    public const string kNewUnlockKey = "nw_unl_";

    const string kLocation = "Match Type Selection Screen";
    const float kRetryDelay = 3, kButtonDelay = 0.1f, kNarrowAspect = 1.5f, kNarrowScale = 0.95f, kNarrowPadding = -25;

    [Field] QZ_RoundBtn mBackScreenBtn = null!;
    [Field] PlayerUserNameField mUserNameField = null!;
    [Field] QZ_ToggleButtonGroup mButtonGroup = null!;
    [Field] GameCardView mHostGameBtn = null!;
    [Field] GameCardView mQuickGameBtn = null!;
    [Field] GameCardView mJoinGameBtn = null!;
    [Field] RowLayout mHorizoantalGroup = null!;
    [Field] AnimatedLoaderView? m_Loader;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Opens the screen in place of the current one. A deeplink can also choose quick play, joining or hosting for the player.</summary>
    public static void Open(VLDeeplinkData? link = null) => UIManager.Instance.QueuePush(
        ScreenId.GameOptionScreenId, new() { ["data"] = new ScreenInputData { DeepLinkData = link } }, shouldHideCurrentScreen: true);

    public override void OnSetup()
    {
        SetIpadUI();
        QZ_SoundManager.Instance.PlayBgClip();
        mHostGameBtn.InitializeCard(Card(QZGameOptions.eHostGame, HOST_GAME_TIP_LONG, PERSONAL_LOBBY, "host_game", OnHostGameBtnClicked) with
        {
            supportVoiceChat = true,
            isNewUnlock = HasNewMode(isPublic: false),
        });
        mQuickGameBtn.InitializeCard(Card(QZGameOptions.eQuickPlay, QUICK_PLAY_TIP_LONG, QUICK_PLAY, "find_game", OnQuickGameBtnClicked) with
        {
            supportVoiceChat = GameSettingsManager.ConfigDetails.AllowVoiceChatInPublicRoom,
            isNewUnlock = HasNewMode(isPublic: true),
        });
        mJoinGameBtn.InitializeCard(Card(QZGameOptions.eJoinGame, JOIN_GAME_TIP_LONG, JOIN_GAME, "join_game", OnJoinGameBtnClicked));
        mBackScreenBtn.InitializeButton(text: "", "back_active_green", "back_press_green", OnBackBtnClicked,
            shouldLoopActiveState: true, kButtonDelay, shouldWaitForPressStateAnimComp: true, AudioClipHandler.ClickBack);
        // Despite its name, the flag is set while a match runs. The player has left the match by now.
        if (Game.ProfileManager.IsAbandoned) Game.ProfileManager.IsAbandoned = false;
        mUserNameField.InitializeUserNameField();
        mUserNameField.SetPlayerAvatarIcon();
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        bool hasLostMatch = Device.Network == Network.None && Game.CheckIfRejoinAvailable();
        if (hasLostMatch)
        {
            // The game counts as offline since the server didn't answer, but the server may be back by now. If this attempt fails, RetryRejoin makes another
            // one as soon as the server answers.
            Game.CheckAndRejoinGame();
            Schedule(RetryRejoin, kRetryDelay);
        }
        else if (data.TryGet("data", out object? input) && input is ScreenInputData { DeepLinkData.View: { } view }) Follow(view);
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        // Each kind of room reports in its own way that the player has entered.
        Game.RaiseEvent += OnEventRaisedByGameManager;
        Game.AcsEventsSystem.GameEntered += OnGameEntered;
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnEventRaisedByGameManager;
        Game.AcsEventsSystem.GameEntered -= OnGameEntered;
    }

    public void OnHostGameBtnClicked(int cardId, bool isDisabled)
    {
        LogChoice("host_game");
        QZGameAnalyticsDataHandler.Instance.DidJoinViaCode = false;
        if (!mUserNameField.IsValidNameInput()) return;
        Choose(QZGameOptions.eHostGame, GameJoinType.Host_Match);
        QZUIManager.SelectedGameOption = QZGameOptions.eHostGame;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        // The host can change mode and map in the lobby.
        Game.SFS.HostGame(GameMode.HIDE_N_SEEK, GameMap.MANSION, eventId: null);
    }

    public void OnQuickGameBtnClicked(int cardId, bool isDisabled)
    {
        LogChoice("quick_play");
        QZGameAnalyticsDataHandler.Instance.DidJoinViaCode = false;
        if (!mUserNameField.IsValidNameInput() || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        RoomEntry.OpenQuickPlay();
    }

    public void OnJoinGameBtnClicked(int cardId, bool isDisabled)
    {
        LogChoice("join_game");
        if (!mUserNameField.IsValidNameInput()) return;
        Choose(QZGameOptions.eJoinGame, GameJoinType.Join_Match);
        ShowRoomCodeEntryScreen(deeplinkData: null);
    }

    public void ShowRoomCodeEntryScreen(VLDeeplinkData? deeplinkData) => RoomCodeEntryScreen.Open(deeplinkData);

    public void OnBackBtnClicked()
    {
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents("back", kLocation);
        GameActionManager.UIActions.OnBackKeyNavigation?.Invoke("options");
        UIManager.Instance.QueuePush(ScreenId.MainEntryScreenId, shouldHideCurrentScreen: true);
    }

    void SetIpadUI()
    {
        if (Screen.Aspect >= kNarrowAspect) return;
        mHorizoantalGroup.Node.Scale = new(kNarrowScale);
        mHorizoantalGroup.Padding = mHorizoantalGroup.Padding with { Left = kNarrowPadding, Right = kNarrowPadding };
        mHorizoantalGroup.Spacing = Vector2.Zero;
    }

    GameCardInitArgs Card(QZGameOptions option, string tip, string btnText, string animName, Action<int, bool> onBtnClick) => new()
    {
        id = (int)option,
        tip = tip,
        btnText = btnText,
        animName = animName,
        onBtnClick = onBtnClick,
        group = mButtonGroup,
        unlockedTxt = NEW_MODE_UNLOCK,
    };

    void Follow(string view)
    {
        switch (view)
        {
            case "quick":
                OnQuickGameBtnClicked((int)QZGameOptions.eQuickPlay, isDisabled: false);
                break;
            case "join":
                OnJoinGameBtnClicked((int)QZGameOptions.eJoinGame, isDisabled: false);
                break;
            case "create":
                m_Loader?.ShowLoading(true, text: "");
                OnHostGameBtnClicked((int)QZGameOptions.eHostGame, isDisabled: false);
                break;
        }
    }

    /// <summary>Rejoins the room as soon as the network is back. Until then, checks again every few seconds. Does nothing if the room has ended.</summary>
    void RetryRejoin()
    {
        if (Game.MustWaitToRejoin) Schedule(RetryRejoin, kRetryDelay);
        else Game.CheckAndRejoinGame();
    }

    void OnEventRaisedByGameManager(string eventName, CoreEvent? gameEvent)
    {
        if (eventName == nameof(GameEnteredEvent)) HandleGameEnterEvent();
    }

    void OnGameEntered(object? sender, EventArgs args) => HandleGameEnterEvent();

    static void HandleGameEnterEvent() => RoomEntry.GoToLobby();

    static bool HasNewMode(bool isPublic) => GameModeScreen.NewlyUnlockedModes(isPublic).Count > 0;

    static void LogChoice(string button)
    {
        QZGameAnalyticsDataHandler.SendFTUEEvents("Game_Selected");
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents(button, kLocation);
    }

    static void Choose(QZGameOptions option, GameJoinType joinType)
    {
        QZGameAnalyticsDataHandler.SetCurrentMatchType(option);
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(joinType);
    }
}
