/*
 * Lists the hidden-role modes in a scrolling row and takes the player from a tapped card to a
 * room. Setup collects the new unlocks, then fills the list, which calls back for the number,
 * width and content of its cells. A tap is logged, stopped if the card is locked, and then leads
 * either to the map popup or through the mode's introduction to RoomEntry.StartClassic.
 * GameManager later raises an event that the player has entered, and only then does the screen go
 * to the lobby. RoomEntry.IsQuickPlay decides throughout whether public or private rules apply.
 */
using Protocol.Rooms;
using QZ_MiniTasks;
using QZ_UIScreens;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Shows the hidden-role modes as cards. Tapping an unlocked mode leads to a room for it.</summary>
public sealed class GameModeScreen : PopUp, IListSource
{
    /// <summary>
    /// kHunt is the key under which Open stores its flag and OnPush reads it back.
    /// </summary>
    const string kLocation = "Game Mode Selection Screen", kHunt = "hunt";
    const float kCardWidth = 550, kDesignWidth = 1920, kButtonDelay = 0.1f;

    /// <summary>Seconds for which the cards ignore presses, since they appear where the home screen has its PLAY button.</summary>
    const float kIgnorePressTime = 0.6f;

    [Field] QZ_ToggleButtonGroup mButtonGroup = null!;
    [Field] Sprite mOriginalModeIcon = null!;
    [Field] Sprite mHideAndSeekModeIcon = null!;
    [Field] Sprite mCopsAndRobbersIcon = null!;
    [Field] QZ_RoundBtn mBackScreenBtn = null!;
    [Field] ScrollList m_scrollView = null!;
    [Field] Template mCard = null!;
    [Field] Template mEventsSection = null!;
    [Field] PlayerUserNameField mUserNameField = null!;

    /// <summary>
    /// The position of a mode here is also its cell index. The index just past the end stands for
    /// the events section.
    /// </summary>
    List<Feature> mGameFeatures = [];
    /// <summary>
    /// Ids gathered once during setup, from the public and the private list together. Cards look
    /// themselves up here to show that they are newly unlocked.
    /// </summary>
    List<string> mNewUnlockedModes = [];

    static GameManager Game => GameManager.GetInstance();

    /// <param name="beginsHunt">True to choose the first mode, Devil Hunt, as if the player had tapped its card.</param>
    public static void Open(bool beginsHunt) =>
        UIManager.Instance.QueuePush(ScreenId.GameModeScreenId, new() { [kHunt] = beginsHunt }, shouldHideCurrentScreen: true);

    public override void OnSetup()
    {
        QZ_SoundManager.Instance.PlayBgClip();
        // The new ids and the list's source have to be in place before LoadData reloads the list,
        // because the cells draw on both.
        CheckForAnyModeUnlocked();
        SetEnhancedScrollPadding();
        m_scrollView.Source = this;
        LoadData();
        mBackScreenBtn.InitializeButton("", "back_active_green", "back_press_green", OnBackBtnClicked,
            shouldLoopActiveState: true, kButtonDelay, shouldWaitForPressStateAnimComp: true, AudioClipHandler.ClickBack);
        mUserNameField.InitializeUserNameField();
        mUserNameField.SetPlayerAvatarIcon();
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        SecondPress.Ignore(m_scrollView.Node, kIgnorePressTime).Forget();
        // Calls the handler directly, so the pause for presses above doesn't hold it up. It passes
        // isDisabled as false without checking whether the mode is locked.
        if (data.TryGet(kHunt, out bool begins) && begins) OnGameModeCardClicked((int)GameMode.MURDER_MYSTERY, isDisabled: false);
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        Game.RaiseEvent += OnEventRaisedByGameManager;
        if (GameEventManager.GetInstance() is { } events) events.OnGameEventsFetch += OnGameEventsFetched;
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnEventRaisedByGameManager;
        if (GameEventManager.GetInstance() is { } events) events.OnGameEventsFetch -= OnGameEventsFetched;
    }

    /// <summary>One card for each mode and, for quick play, one for events. Hosts choose an event later, in the lobby.</summary>
    public int GetNumberOfCells(ScrollList list) => RoomEntry.IsQuickPlay ? mGameFeatures.Count + 1 : mGameFeatures.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCardWidth;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        // With three modes, indexes 0 to 2 are mode cards and 3 is the events section. Index 3 is
        // reached only in quick play, where GetNumberOfCells adds one.
        if (dataIndex == mGameFeatures.Count)
        {
            var section = (GameEventsCardsSection)list.GetCell(mEventsSection);
            section.SetupGameEventTile();
            return section;
        }
        var feature = mGameFeatures[dataIndex];
        var card = (GameCardView)list.GetCell(mCard);
        card.Node.Name = ((GameMode)feature.valueAsInt).ToString();
        card.InitializeCard(GetGameCardDetailsFor((GameMode)feature.valueAsInt, feature));
        return card;
    }

    /// <summary>Ids of modes that the player has unlocked in the current tier, and that aren't marked as seen.</summary>
    public static List<string> NewlyUnlockedModes(bool isPublic) =>
        QZ_UtilityClass.IsAnyFeatureUnlocked(Game.configData?.featureData.GetAllGameModeFeatures(isPublic) ?? [], GameOptionsScreen.kNewUnlockKey);

    /// <summary>
    /// Returns why a mode is locked; the default value if it isn't. Modes that no tier unlocks are coming soon. A mode that isn't listed for both public and
    /// private rooms counts as unlocked.
    /// </summary>
    public static LockedStateInfo CheckIsModeAvaiable(GameConfigData config, GameMode mode, Feature feature, bool shouldCheckForPublic)
    {
        if (config.featureData.GetFeatureDataForMode(mode, isPublic: false) is not { } inPrivate) return default;
        if (config.featureData.GetFeatureDataForMode(mode, isPublic: true) is not { } inPublic) return default;
        bool hasPrivateTier = config.iqLevelData.GetIQLevelForUnlockedItem(inPrivate.id) != null;
        bool hasPublicTier = config.iqLevelData.GetIQLevelForUnlockedItem(inPublic.id) != null;
        // The first three cases compare the two kinds of room and ignore the player's progress.
        // Progress counts only once some tier unlocks the mode for the wanted kind. For example, a
        // mode with only a private tier gives (true, false, true) in quick play and is reported as
        // private only, but when hosting it gives (true, false, false) and falls through to the
        // check of experience points.
        return (hasPrivateTier, hasPublicTier, shouldCheckForPublic) switch
        {
            (true, false, true) => new(AVAIABLE_IN_PRIVATE, UnlockIqPoints: 0, ModeLockType.eAvaiableInPrivateOnly),
            (false, true, false) => new(AVAILABLE_IN_PUBLIC, UnlockIqPoints: 0, ModeLockType.eAvaiableInPublicOnly),
            (false, false, _) => new(COMING_SOON, UnlockIqPoints: 0, ModeLockType.eComingSoon),
            _ when Game.IsFeatureUnlockedAtCurrentXP(feature.id) => default,
            _ => new(LockedStateMessage: null, config.GetUnlockXPPointsForItem(feature.id), ModeLockType.eIQBasedLock),
        };
    }

    public GameCardInitArgs GetGameCardDetailsFor(GameMode mode, Feature feature)
    {
        // GetCellView gets here only with a loaded configuration, since LoadData leaves the list
        // empty without one.
        var locked = CheckIsModeAvaiable(Game.configData!, mode, feature, RoomEntry.IsQuickPlay);
        var name = QZ_UtilityClass.GetModeName(mode);
        return new()
        {
            id = (int)mode,
            tip = name,
            btnText = locked.LockedBy == ModeLockType.eNone ? PLAY.ToUpperInvariant() : name,
            onBtnClick = OnGameModeCardClicked,
            onInfoBtnClicked = OnInfoBtnClicked,
            group = mButtonGroup,
            icon = IconOf(mode),
            iconUrl = QZ_UtilityClass.GetModeIconUrlFor(mode),
            lockStateInfo = locked,
            isNew = mode == GameMode.COPS_N_ROBBERS && !RoomEntry.IsQuickPlay,
            isNewUnlock = mNewUnlockedModes.Contains(feature.id),
            unlockedTxt = UNLOCKED,
        };
    }

    public void OnGameModeCardClicked(int cardId, bool isDisabled)
    {
        var mode = (GameMode)cardId;
        // Any mode besides the first two is logged under the last name, so a further mode needs a
        // case of its own to be told apart.
        string eventName = mode switch
        {
            GameMode.MURDER_MYSTERY => "game_mode_original",
            GameMode.HIDE_N_SEEK => "game_mode_hide&seek",
            _ => "game_mode_cops&robbers",
        };
        CheckForMatchPrivacyAndLaunchMatch(mode, isDisabled, eventName, kLocation);
        // Passes all the new ids, not just that of the tapped mode. It also runs after a tap on a
        // locked card, as the early return for those leaves only the method called above.
        QZ_UtilityClass.SetModeUnlockShown(mNewUnlockedModes, GameOptionsScreen.kNewUnlockKey);
    }

    public void CheckForMatchPrivacyAndLaunchMatch(GameMode mode, bool isDisabled, string eventName, string location)
    {
        // Logged before the check for a locked card, so taps on locked cards are counted too.
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents(eventName, location);
        if (isDisabled) return;
        bool hasPrison = Game.configData?.featureData.GetFeatureDataForMap(GameMap.PRISON, isPublic: true) is { } prison && Game.IsItemUnlocked(prison.id);
        // The map popup needs all three: a mode not tied to one map, quick play, and the prison
        // map unlocked. Otherwise TakePlayerToLobby picks the map.
        bool canChooseMap = MatchTraits.Of(mode).OnlyMap is null && RoomEntry.IsQuickPlay && hasPrison;
        if (canChooseMap) QZPopUpManager.Instance?.ShowMapSelectionpPopUp(mode);
        else if (QZ_UtilityClass.CheckForInternetOrShowAlert()) CheckForFTUEAndTakeToLobby(QZ_UtilityClass.GetGameIdForMode(mode));
    }

    public void CheckForFTUEAndTakeToLobby(string gameId) => GameModeFTUEScreen.ShowOnceThen(gameId, TakePlayerToLobby);

    public void TakePlayerToLobby(string gameId)
    {
        // Checked again because the connection may have dropped while the introduction was
        // showing.
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        var mode = QZ_UtilityClass.GetGameModeForId(gameId);
        // A mode tied to one map gets that map; the others get the mansion.
        CheckAndStartNewGame(mode, MatchTraits.Of(mode).OnlyMap ?? GameMap.MANSION);
    }

    /// <summary>
    /// The introduction is marked as completed from the onSent callback, not when the player leaves
    /// it.
    /// </summary>
    public void CheckAndStartNewGame(GameMode mode, GameMap map) =>
        RoomEntry.StartClassic(mode, map, onSent: () => GameModeFTUEManager.GetInstance().UpdateFTUEStatusAsCompleted(QZ_UtilityClass.GetGameIdForMode(mode)));

    public void OnInfoBtnClicked(int cardId)
    {
        QZPopUpManager.Instance?.ShowTutorialScreen((GameMode)cardId, kLocation);
        QZGameAnalyticsDataHandler.LogUIInteractionEventForNewPlayer("Info", "GameMode_Screen", "Home_Screen", "Game_Mode_UI");
    }

    public void OnBackBtnClicked()
    {
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents("back", kLocation);
        GameActionManager.UIActions.OnBackKeyNavigation?.Invoke("mode");
        GameOptionsScreen.Open();
    }

    /// <summary>
    /// Ignores the fetched list and just has the cells built again; the modes stay as they were
    /// loaded.
    /// </summary>
    void OnGameEventsFetched(List<GameEventEntryDetail>? events) => m_scrollView.Reload();

    void CheckForAnyModeUnlocked() => mNewUnlockedModes = [.. NewlyUnlockedModes(isPublic: true), .. NewlyUnlockedModes(isPublic: false)];

    /// <summary>Lists the modes that have an icon on this screen. The others are played through their events.</summary>
    void LoadData()
    {
        // The public or private list is chosen here once, whereas the cell count and the lock
        // checks read IsQuickPlay afresh, so its value has to stay the same while the cards are
        // shown.
        mGameFeatures = Game.configData?.featureData.GetAllGameModeFeatures(RoomEntry.IsQuickPlay)
            .FindAll(feature => IconOf((GameMode)feature.valueAsInt) != null) ?? [];
        m_scrollView.Reload(factor: 0); // from the first card
    }

    void SetEnhancedScrollPadding()
    {
        // Centres the row on wide screens. A list 2400 wide gets (2400 - 1920) / 2 = 240 more on
        // each side; one 1600 wide would get -160, which is raised to 0. The extra is added to the
        // current padding, so a second call would add it again.
        int extra = Math.Max(0, (int)((m_scrollView.Rect.Size.X - kDesignWidth) / 2));
        var padding = m_scrollView.Padding;
        m_scrollView.Padding = padding with { Left = padding.Left + extra, Right = padding.Right + extra };
    }

    /// <summary>
    /// Also decides which modes get a card: LoadData drops those for which this returns null.
    /// </summary>
    Sprite? IconOf(GameMode mode) => mode switch
    {
        GameMode.MURDER_MYSTERY => mOriginalModeIcon,
        GameMode.HIDE_N_SEEK => mHideAndSeekModeIcon,
        GameMode.COPS_N_ROBBERS => mCopsAndRobbersIcon,
        _ => null,
    };

    void OnEventRaisedByGameManager(string eventName, CoreEvent? gameEvent)
    {
        if (eventName == nameof(GameEnteredEvent)) RoomEntry.GoToLobby();
    }
}
