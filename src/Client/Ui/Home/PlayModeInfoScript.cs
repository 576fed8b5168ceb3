using Protocol.Rooms;
using Quorrels.UI.Screens;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The PLAY button of the home screen, and the card of the mode that it starts.</summary>
public sealed class PlayModeInfoScript : Component
{
    const string kRandom = "RANDOM";
    const int kFlyingTrophies = 20;
    const float kPressedScale = 0.95f, kEventCheckInterval = 20;

    [Field] List<ModeIconDetails> m_modeIconList = [];
    [Field] CustomButtonView m_play = null!;
    [Field] CustomButtonView m_modeBtn = null!;
    [Field] Label m_gameModeFirstTxt = null!;
    [Field] Label m_gameModeSecondTxt = null!;
    [Field] Label m_mapTxt = null!;
    [Field] Image m_mapIcon = null!;
    [Field] Image m_icon = null!;
    [Field] Sprite m_randomMap = null!;
    [Field] ModeStakes mStakes = null!;
    [Field] CollectionItem trophyCollection = null!;
    [Field] Node m_tooltip = null!;

    readonly List<GameEventEntryDetail> eventEntryDetailList = [];
    GameEventEntryDetail? eventEntryDetail;
    bool mShouldFetchCachedData;
    string mShownEvents = "", mPicked = "";

    /// <summary>Raised when another mode is shown, or the events have changed.</summary>
    public event Action? Changed;

    public IReadOnlyList<GameEventEntryDetail> Events => eventEntryDetailList;

    /// <summary>The selected mode, or null for a random one.</summary>
    public GameEventEntryDetail? Chosen => eventEntryDetail;

    /// <summary>True if the player has selected the shown mode. False if it was preselected, or for a random mode.</summary>
    public bool IsPicked => eventEntryDetail?.eventEntry?.Id == mPicked;

    /// <summary>All events that the game knows now, and whether they are running. Compared with <see cref="mShownEvents"/> to notice changes.</summary>
    static string KnownEvents
    {
        get
        {
            var events = GameEventManager.GetInstance()?.GetGameEventEntryDetails(VLConstants.ClientGameId) ?? [];
            return string.Join(' ', events.Select(detail => (detail.eventEntry?.Id, detail.IsEventRunning)));
        }
    }

    static GameManager Game => GameManager.GetInstance();
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;

    protected override void OnEnabled()
    {
        Game.AcsEventsSystem.GameEntered += OnGameEntered;
        Game.RaiseEvent += OnEventRaisedByGameManager;
        Texts.Changed += UpdateButtonName;
    }

    protected override void OnDisabled()
    {
        Game.AcsEventsSystem.GameEntered -= OnGameEntered;
        Game.RaiseEvent -= OnEventRaisedByGameManager;
        Texts.Changed -= UpdateButtonName;
    }

    protected override void OnFirstFrame()
    {
        CheckAndShowEventsBtn().Forget();
        Schedule(UpdateIfChanged, kEventCheckInterval, kEventCheckInterval);
        ShowTokenCollection();
        SetUpModeToolTip(Game.ProfileManager.ModeToolTipShown);
    }

    public void UpdateInfo()
    {
        m_play.Init(QZ_UI_Screen_Strings.PLAY.ToUpperInvariant(), OnPlayBtnTapped);
        m_modeBtn.Init(text: "", ShowModeOptions);
    }

    public void UpdateButtonName()
    {
        m_play.SetBtnText(QZ_UI_Screen_Strings.PLAY.ToUpperInvariant());
        if (eventEntryDetail?.eventEntry is { } entry) m_gameModeFirstTxt.Text = ScriptLocalization.Get(entry.Title).ToUpperInvariant();
    }

    /// <summary>Called with the event that the player has chosen. If its id is unknown, a random mode is played.</summary>
    public void UpdateEventLobby(int index, bool isPublic, GameMap map, string eventId) => Choose(eventId);

    public void Choose(string eventId)
    {
        mPicked = eventId;
        eventEntryDetail = eventEntryDetailList.Find(detail => detail.eventEntry?.Id == eventId);
        if (eventEntryDetail != null) Game.ProfileManager.EventMode = eventId;
        SetModeInfo();
    }

    public void OnPlayBtnTapped()
    {
        // The press was probably meant for a screen that has just closed.
        if (UIManager.Instance.GetTopScreen() is HomeScreen { IsSecondPress: true }) return;
        string? rulesToRead = null;
        // A random mode is drawn only after the press. No mode that can be drawn is ever locked or has rules to read first.
        bool isRandom = eventEntryDetail == null;
        if (!isRandom)
        {
            var mode = TeamMatch.ModeOr(eventEntryDetail);
            if (MatchFamilies.Of(mode)?.LockReason(mode) is { } why)
            {
                ToastMessageHandler.Instance?.ShowToastmessage(why);
                return;
            }
            if (MatchTraits.Of(mode).IsTaughtBefore) rulesToRead = QZ_UtilityClass.GetGameIdForMode(mode);
        }
        m_play.Press(AudioClipHandler.ClickDefault, () => CheckAndBegin(rulesToRead), kPressedScale);
    }

    /// <summary>Starts a match if the player can join one.</summary>
    /// <param name="rulesToRead">Id of the rules that a new player reads first; null if there are none.</param>
    void CheckAndBegin(string? rulesToRead)
    {
        if (!RoomEntry.CheckConnectionOrShowAlert()) return;
        if (eventEntryDetail == null) SetRandomGameMode();
        // If the player can't join, each of these checks shows why.
        if (!RoomEntry.CheckSignUpOrOpenPage(eventEntryDetail) || !RoomEntry.CheckFeeOrShowMessage(eventEntryDetail)) return;
        QZPopUpManager.Instance?.HideInAppNotification();
        if (rulesToRead != null) GameModeFTUEScreen.ShowOnceThen(rulesToRead, OnRulesRead);
        else Begin();
    }

    void OnRulesRead(string gameId)
    {
        GameModeFTUEManager.GetInstance().UpdateFTUEStatusAsCompleted(gameId);
        Begin();
    }

    void Begin()
    {
        UIManager.Instance.PushLoadingScreen(isScene: true);
        QZGameAnalyticsDataHandler.LogUIInteractionEvent("View", "Home_Screen", "Play", "Play_Btn");
        LoadGameMode();
    }

    public void AutoTapPlay() => OnPlayBtnTapped();

    public void LoadGameMode()
    {
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Quick_Play);
        Game.QuickPlay(eventEntryDetail);
    }

    public void ShowModeOptions() => m_modeBtn.Press(AudioClipHandler.ClickDefault, OpenModeSelection, kPressedScale);

    public void OpenModeSelection()
    {
        if (!RoomEntry.CheckConnectionOrShowAlert() || CrateTutorial.Instance?.IsTutorialPlaying() == true) return;
        if (Game.ProfileManager.ModeToolTipShown) Game.ProfileManager.MarkModeToolTipAsSeen();
        SetUpModeToolTip(isShown: false);
        ModeSelection.Open(eventEntryDetail?.eventEntry?.Id, isPublic: true, isInLobby: false, UpdateEventLobby);
    }

    public void ShowTrophy()
    {
        Game.ShowTokenAnimation = true;
        ShowTokenCollection();
    }

    public void ShowTokenCollection()
    {
        if (!Game.ShowTokenAnimation) return;
        Game.ShowTokenAnimation = false;
        trophyCollection.CollectItem(kFlyingTrophies, callback: null);
    }

    public void SetModeInfo()
    {
        mStakes.Show(eventEntryDetail);
        // Enter and Space press a button with a ring, and must not pay a fee.
        m_play.Node.Get<Button>()!.Ring = eventEntryDetail is null or { IsFree: true };
        Changed?.Invoke();
        if (eventEntryDetail is not { eventEntry: { } entry, eventCustomData: { } custom })
        {
            ShowCard(kRandom, players: "", subtitle: "GAME MODE", icon: kRandom);
            m_mapIcon.Sprite = m_randomMap;
            return;
        }
        ShowCard(ScriptLocalization.Get(entry.Title).ToUpperInvariant(), custom.PlayerInfo ?? "", eventEntryDetail.Place, custom.iconKey);
        if (!string.IsNullOrEmpty(custom.iconUrl)) IconManager.Instance.DownloadAndSetIconSprite(custom.iconUrl, m_icon);
        IconManager.Instance.DownloadAndSetIconSprite(custom.smallTileBGImg, m_mapIcon);
    }

    void ShowCard(string title, string players, string subtitle, string? icon)
    {
        m_gameModeFirstTxt.Text = title;
        m_gameModeSecondTxt.Text = players;
        m_mapTxt.Text = subtitle;
        m_gameModeSecondTxt.Node.Parent!.Active = players != "";
        if (m_modeIconList.Find(known => known.ModeKey == icon)?.Icon is { } sprite) m_icon.Sprite = sprite;
    }

    /// <summary>Shows the events that are known already, then those that the server returns.</summary>
    async Task CheckAndShowEventsBtn()
    {
        if (GameEventManager.GetInstance() is not { } manager) return;
        if (manager.GetGameEventEntryDetails(VLConstants.ClientGameId) is { } known) ShowEvents(known);
        var events = await manager.FetchGameEventsAndDetails(mShouldFetchCachedData).For(this);
        mShouldFetchCachedData = true;
        ShowEvents(events ?? []);
    }

    /// <summary>Updates the card when an event has begun or ended.</summary>
    void UpdateIfChanged()
    {
        if (KnownEvents == mShownEvents) return;
        mShouldFetchCachedData = false;
        CheckAndShowEventsBtn().Forget();
    }

    void ShowEvents(List<GameEventEntryDetail> events)
    {
        eventEntryDetailList.Clear();
        eventEntryDetailList.AddRange(events);
        mShownEvents = KnownEvents;
        var running = events.FindAll(detail => detail is { IsEventRunning: true, eventCustomData: not null });
        // The player's choice has priority, even if the server's response comes later.
        eventEntryDetail = running.Find(detail => detail.eventEntry?.Id == mPicked);
        if (eventEntryDetail == null) Preselect(running);
        SetModeInfo();
    }

    /// <summary>Selects a mode for a player who hasn't chosen one, or a random mode if the settings ask for that.</summary>
    void Preselect(List<GameEventEntryDetail> running)
    {
        eventEntryDetail = running.Find(detail => detail.IsFree && IsPreselected(detail))
            ?? running.Find(detail => detail.eventCustomData!.OptionMode);
        if (eventEntryDetail is not { } preselected) return;
        // Players who may still get the crate tutorial always keep the preselected mode. It isn't saved as their last choice.
        if (Game.CanCrateFTUEPlay(checkCrate: false)) return;
        if (Settings.ShowRandomMode) eventEntryDetail = null;
        else Game.ProfileManager.EventMode = preselected.eventEntry!.Id;
    }

    /// <summary>Whether the mode may be selected automatically. That depends on the settings, the player's matches so far and the last choice.</summary>
    static bool IsPreselected(GameEventEntryDetail detail)
    {
        var custom = detail.eventCustomData!;
        int matchesPlayed = ProfileStats.Mine.GetTotalMatchesPlayed();
        int matchesAsNewPlayer = Settings.MatchModeIndex;
        if (!Settings.ShowMatchModeIndex || matchesPlayed < matchesAsNewPlayer) return custom.DefaultMode;
        // After exactly that number of matches, the last choice is ignored.
        string lastChoice = Game.ProfileManager.EventMode;
        bool keepsLastChoice = Settings.EventModePersistence && matchesPlayed > matchesAsNewPlayer && lastChoice != "";
        return keepsLastChoice ? detail.eventEntry!.Id == lastChoice : custom.OptionMode;
    }

    /// <summary>Selects one of the free modes at random, by their chances. If these add up to less than 1, there may be no selection.</summary>
    void SetRandomGameMode()
    {
        var drawn = App.Random.Next(1, 101) / 100f;
        var sum = 0f;
        foreach (var detail in eventEntryDetailList)
        {
            if (detail is not { IsEventActive: true, IsFree: true, eventCustomData: { RandomChance: > 0 } custom }) continue;
            sum += custom.RandomChance;
            if (drawn > sum) continue;
            eventEntryDetail = detail;
            return;
        }
    }

    void SetUpModeToolTip(bool isShown) => m_tooltip.Active = isShown;

    // When the player enters a room, either GameEnteredEvent or GameEntered is raised, depending on the kind of room.
    void OnEventRaisedByGameManager(string eventName, CoreEvent? gameEvent)
    {
        if (eventName == nameof(GameEnteredEvent)) HandleGameEnterEvent();
    }

    void OnGameEntered(object? sender, EventArgs args) => HandleGameEnterEvent();

    static void HandleGameEnterEvent() => RoomEntry.GoToLobby();
}
