using Client;
using Protocol.Rooms;
using QZ.Game;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Quorrels.UI.Screens;

/// <summary>The settings for the host of an actor-component room: mode, map and privacy, an event to start, or the code of another room to join.</summary>
/// <remarks>
/// When the host chooses a mode and a map, the popup selects the event that combines them. So it offers only combinations for which an event without a fee is
/// running.
/// </remarks>
public sealed class LobbySettingPopUp : LobbySidePopUp
{
    const int kCreateTab = 0, kEventsTab = 1, kJoinTab = 2;

    [Field] Label m_headerTxt = null!;
    [Field] Button m_closeBtn = null!;
    [Field] Button m_newCloseBtn = null!;
    [Field] CustomButtonView m_mapButton = null!;
    [Field] CustomButtonView m_settingButton = null!;
    [Field] CustomButtonView m_doneButton = null!;
    [Field] Node m_createGameBtnContainer = null!;
    [Field] QZ_ToggleSwitchWithText m_privacySwitch = null!;
    [Field] TabGroup m_tabGroup = null!;
    [Field] LobbySelectOptions lobbySelectOptions = null!;
    [Field] RoomCodeEntryViewConfig joinViewConfig = null!;
    [Field] EventsViewConfig eventsViewConfig = null!;
    [Field] GameModeViewConfig gameModeViewConfig = null!;

    IGameSessionManager? gameSessionManager;
    IGameLevelDataManager? gameLevelDataManager;
    bool didChangeSetting;

    GeneralSettings Edited => gameSessionManager?.PlayerSetGameSettingValues ?? new() { Mode = TeamMatch.Mode, Map = TeamMatch.Map };
    bool IsHost => gameSessionManager?.GetGameData()?.IsHost() == true;

    public static void Open(IGameSessionManager lobby) =>
        UIManager.Instance.QueuePush(ScreenId.LobbySettingPopupId, new() { ["mgr"] = lobby, ["dmgr"] = lobby.GetLevelDataManager() });

    public override void OnSetup()
    {
        m_closeBtn.Tapped += OnCloseBtnTap;
        m_newCloseBtn.Tapped += OnCloseBtnTap;
        foreach (var tab in m_tabGroup.Node.GetAllBelow<TabButton>()) m_tabGroup.Subscribe(tab);
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        gameSessionManager = data.Get<IGameSessionManager>("mgr");
        gameLevelDataManager = data.Get<IGameLevelDataManager>("dmgr");
        m_headerTxt.Text = ScriptLocalization.Get("SETTING").ToUpperInvariant();
        InitButtons();
        gameSessionManager?.OnSettingChanged += RefreshButtons;
        gameSessionManager?.OnDisconnected += OnDisconnected;
        Game.GameplayEventSystem.GameEntered += OnOtherRoom;
        Show();
    }

    /// <summary>Updates the buttons. The match settings, which were open above this popup, may have locked or unlocked the room.</summary>
    public override void OnFocus() => RefreshButtons();

    protected override void OnDisabled()
    {
        base.OnDisabled();
        gameSessionManager?.OnSettingChanged -= RefreshButtons;
        gameSessionManager?.OnDisconnected -= OnDisconnected;
        Game.GameplayEventSystem.GameEntered -= OnOtherRoom;
    }

    protected override void OnHidden() => didChangeSetting = false;

    void InitButtons()
    {
        m_mapButton.Init(text: "", AudioClipHandler.ClickDefault, OnMapBtnTap);
        m_settingButton.Init(text: "", AudioClipHandler.ClickDefault, OnGameSettingBtnTap);
        m_doneButton.Init(DONE, OnDoneBtnTap);
        bool isPrivate = !Edited.isPublic;
        m_privacySwitch.InitializeToggle(PRIVATE, PUBLIC, OnTapOfPrivacyToggle, isPrivate);
        // Somebody who only stands in for the leader has to keep the room private.
        m_privacySwitch.Node.Active = !Game.StandsIn();
        m_tabGroup.Init((index, _) => OnTabChanged(index));
        m_tabGroup.SelectTab(kCreateTab);
        RefreshButtons();
    }

    void RefreshButtons()
    {
        string? mapName = GameEventManager.GetInstance()?.GetEventDetails(Edited.eventId)?.eventCustomData?.MapName;
        m_mapButton.SetBtnText(mapName?.ToUpperInvariant() ?? MAP);
        string settingType = Edited is { IsDefault: true, LockRoom: false } ? DEFAULT : CUSTOM;
        m_settingButton.SetBtnText(settingType);
        m_settingButton.SetIsInteractable(!Edited.isPublic);
    }

    void OnTabChanged(int index)
    {
        ShowCreateGameButtons(index == kCreateTab);
        ShowDoneButton(index != kJoinTab);
        if (index == kJoinTab) joinViewConfig.Init();
        else if (index == kEventsTab) eventsViewConfig.Init(OnEventCardClicked, gameSessionManager?.GameEventId ?? "").Forget();
        else ShowModes();
    }

    void ShowCreateGameButtons(bool value) => m_createGameBtnContainer.Active = value;
    void ShowDoneButton(bool value) => m_doneButton.Node.Active = value;

    void ShowModes()
    {
        gameModeViewConfig.Init(new GameModeViewInitArgs(Edited.Mode, gameSessionManager?.GetGameData(), Edited.isPublic)
        {
            gameModeEnabledCheckFunc = IsModeUnlocked,
            iqUnlockPointsFetchFunc = (mode, isPublic) => gameLevelDataManager?.GetUnlockXPPointsForMode(mode, isPublic) ?? 0,
            canPlayModeCheckFunc = CanPlayMode,
            onCardSelected = OnModeCardTapped,
            modeDetailsList = lobbySelectOptions.modeDetails,
            syncToServer = false,
            XPPointsEarned = gameLevelDataManager?.XPPointsEarned ?? 0,
        });
        CheckAndEnableMapButton(Edited.Mode);
    }

    bool IsModeUnlocked(GameMode mode, bool isPublic) =>
        gameLevelDataManager?.GetFeatureDataForMode(mode, isPublic) is not { } feature || gameLevelDataManager.IsFeatureUnlocked(feature);

    bool CanPlayMode(GameMode mode, bool isPublic)
    {
        if (EventsOf(mode).Count == 0) return false;
        return gameLevelDataManager?.GetFeatureDataForMode(mode, isPublic) is null || gameLevelDataManager.CanPlayMode(mode, isPublic);
    }

    /// <summary>The running events of a mode that have no entry fee.</summary>
    static List<GameEventEntryDetail> EventsOf(GameMode mode)
    {
        var events = GameEventManager.GetInstance()?.GetGameEventEntryDetails(VLConstants.ClientGameId) ?? [];
        return events.FindAll(IsFreeEventOfMode);

        bool IsFreeEventOfMode(GameEventEntryDetail detail)
        {
            if (!detail.IsEventRunning || detail.eventCustomData is not { } data) return false;
            bool isFree = data.eventFee is null or { Value: 0 };
            return isFree && data.Mode == (int)mode;
        }
    }

    static GameEventEntryDetail? EventOf(GameMode mode, GameMap map) => EventsOf(mode).Find(detail => detail.eventCustomData!.Map == (int)map);

    void CheckAndEnableMapButton(GameMode mode) => m_mapButton.SetIsInteractable(GetCardViewArgsForGameMap(mode, Edited.Map).Count > 1);

    void OnModeCardTapped(int modeId, bool syncToServer)
    {
        var mode = (GameMode)modeId;
        List<GameMap> maps = [.. GetCardViewArgsForGameMap(mode, selectedMap: GameMap.NONE).Select(card => Enum.Parse<GameMap>(card.id))];
        if (mode == Edited.Mode || maps.Count == 0) return;
        // Comes first, since ChooseMap looks for an event of the mode that is set.
        gameSessionManager?.SetMode(mode);
        // Keeps the map if the mode can be played there.
        var map = maps.Contains(Edited.Map) ? Edited.Map : maps[0];
        ChooseMap(map);
        CheckAndEnableMapButton(mode);
        if (syncToServer) gameSessionManager?.SaveLobbySetting();
    }

    void ChooseMap(GameMap map)
    {
        if (EventOf(Edited.Mode, map) is not { eventEntry.Id: { } eventId }) return;
        didChangeSetting = true;
        Edited.eventId = eventId;
        gameSessionManager?.SetMap(map);
        // Otherwise an event that the host chose earlier would start.
        gameSessionManager?.SetGameEventId("");
    }

    void OnEventCardClicked(bool didSelect, bool hasEnoughFunds, string eventId)
    {
        if (didSelect && hasEnoughFunds) SwitchToEvent(eventId);
    }

    void SwitchToEvent(string eventId)
    {
        gameSessionManager?.SetGameEventId(eventId);
        gameSessionManager?.StartGame(Edited.isPublic);
        Hide();
    }

    void OnTapOfPrivacyToggle(bool isPrivate)
    {
        bool wasPrivate = !Edited.isPublic;
        if (isPrivate == wasPrivate) return;
        gameSessionManager?.SetPrivacy(isPublic: !isPrivate);
        didChangeSetting = true;
        if (m_tabGroup.GetSelectedTabIndex() == kCreateTab) ShowModes();
    }

    void OnMapBtnTap()
    {
        if (!IsHost) return;
        QZLobbyGameMapSelectorPopUp.Open(new()
        {
            cardViewList = GetCardViewArgsForGameMap(Edited.Mode, Edited.Map),
            onCardClicked = OnGameMapCardClick,
            shouldCloseOnCardSelection = true,
            cardPrefab = lobbySelectOptions.mapCardPrefab,
        });
    }

    List<CardViewArgs> GetCardViewArgsForGameMap(GameMode mode, GameMap selectedMap)
    {
        var allMaps = lobbySelectOptions.GetCardViewArgsForGameMap(selectedMap, allowRandomOption: false, LockOf);
        return allMaps.FindAll(card => EventOf(mode, Enum.Parse<GameMap>(card.id)) != null);
    }

    /// <summary>Whether the player has unlocked a map, and how many points that takes. A map for which nothing is configured is open to all.</summary>
    (bool IsOpen, int Points)? LockOf(GameMap map)
    {
        if (gameLevelDataManager?.GetFeatureDataForMap(map, Edited.isPublic) is not { } feature) return (true, 0);
        return (gameLevelDataManager.IsFeatureUnlocked(feature), gameLevelDataManager.GetUnlockXPPointsFor(feature.id));
    }

    void OnGameMapCardClick(string cardId)
    {
        if (!IsHost) return;
        var map = Enum.Parse<GameMap>(cardId);
        if (map != Edited.Map) ChooseMap(map);
    }

    static void OnGameSettingBtnTap()
    {
        // Closes what else is open, such as the wardrobe. This popup stays open below the match settings.
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        QZPopUpManager.Instance?.HideFriendInvitePopup();
        QZGamePlaySettingScreen.Open(QZGamePlayTabs.eGeneral);
    }

    void OnDoneBtnTap()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClaimBtnClip);
        Save();
    }

    void OnCloseBtnTap()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        if (!didChangeSetting)
        {
            Discard();
            return;
        }
        // YES is the negative button here. The alert highlights it nevertheless, since it isn't a refusal.
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(SAVE_SETTING_CONFRIM,
            onClickOfPosBtn: Discard, posBtnText: NO, onClickOfNegBtn: Save, negBtnText: YES);
    }

    void Save()
    {
        gameSessionManager?.SaveLobbySetting();
        Hide();
    }

    void Discard()
    {
        gameSessionManager?.ResetLobbySetting();
        Hide();
    }

    /// <summary>Called when the player has entered another room, where these settings don't apply.</summary>
    void OnOtherRoom(object? sender, EventData gameEvent) => Hide();

    /// <summary>Called when the connection is lost. An event whose map is still loading is then no longer started.</summary>
    void OnDisconnected(DisconnectionReason reason) => eventsViewConfig.HandleDisconnection();
}
