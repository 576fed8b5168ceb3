using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using VelMora;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>
/// The settings that the host of a private classic room can change: mode, map, rules, privacy and event. The other players see the first three.
/// </summary>
public sealed class LobbyHostSettings : Component
{
    public enum HorizontalButtonType { eMapSelector, eModeSelector, eGamePlaySettingsEditor }

    const string kInsufficientFunds = "You have insufficient funds to play this game event. You have joined as a Spectator";

    static readonly Dictionary<GameMap, string> mapOptions = new() { [GameMap.MANSION] = "MANSION", [GameMap.PRISON] = "PRISON" };

    static readonly Dictionary<GameMode, string> modeOptions = new()
    {
        [GameMode.MURDER_MYSTERY] = "MURDER_MYSTERY",
        [GameMode.HIDE_N_SEEK] = "HIDE_AND_SEEK",
        [GameMode.COPS_N_ROBBERS] = "JAIL_BREAK",
    };

    [Field] QZ_ToggleSwitchWithText mGamePrivacyToggle = null!;
    [Field] QZHorizontalButtonWithIconAndText m_mapSelectBtn = null!, m_modeSelectBtn = null!, m_gameSettingEditBtn = null!;
    [Field] Sprite m_mapSelectIcon = null!, m_modeSelectIcon = null!, m_gamePlaySettingIcon = null!;
    [Field] CustomButtonView? m_eventBtn;
    [Field] Node m_settingInfoView = null!;
    [Field] Label m_settingInfoTxt = null!;
    [Field] Label mMapModeSelectorAlert = null!;
    [Field] LobbySelectOptions lobbySelectOptions = null!;

    bool isShowingMapModeSelectorAlert;
    bool mHasEvents;

    static GameManager Game => GameManager.GetInstance();
    static bool IsHost => Game.GameData.IsHost();

    /// <summary>True while the settings are shown. Only players of a private room see them, until the countdown begins.</summary>
    static bool IsOpen => !Game.IsPublic() && Game.GameData.Game is { NextStatus: null } && Game.GameData.GetMyPlayer() is { IsSpectator: false };

    /// <summary>True if the host can choose another mode. An event doesn't allow that.</summary>
    static bool HasChoice => IsOpen && modeOptions.ContainsKey(Game.Mode) && !Game.IsGameEvent();

    protected override void OnEnabled()
    {
        Texts.Changed += Redraw;
        GamePlaySettingManager.OnHostChanged += OnHostChanged;
        Redraw();
    }

    protected override void OnDisabled()
    {
        Texts.Changed -= Redraw;
        GamePlaySettingManager.OnHostChanged -= OnHostChanged;
    }

    protected override void OnFirstFrame() => m_eventBtn?.Init(EVENTS, AudioClipHandler.ClickDefault, () => OnEventBtnClicked().Forget());

    public void Redraw()
    {
        InitMapSelector();
        InitModeSelector();
        InitGamePlaySettingEditBtn();
        SetGamePlaySettingInfoView();
        ShowPrivacyToggleForPlayers(GameSettingsManager.ConfigDetails.ShowPrivacyToggle && IsOpen && CanShowPrivacyToggle());
        ShowEventButton(mHasEvents && IsOpen && IsHost);
    }

    /// <summary>Whether the local player is the host and may make the room public. The player must have unlocked the mode for public rooms.</summary>
    public static bool CanShowPrivacyToggle()
    {
        if (!Game.LeadsFriends() || Game.configData is not { } config) return false;
        if (config.featureData.GetFeatureDataForMode(Game.Mode, isPublic: true) is not { } feature) return false;
        bool isAlwaysUnlocked = config.GetUnlockXPPointsForItem(feature.id) == 0;
        return isAlwaysUnlocked || Game.GameData.ProfileStats.IsItemUnlocked(feature.id);
    }

    public static string GetHorizontalButtonTextfor(HorizontalButtonType type) => type switch
    {
        HorizontalButtonType.eMapSelector => mapOptions.GetValueOrDefault(Game.Map, ""),
        HorizontalButtonType.eModeSelector => modeOptions.GetValueOrDefault(Game.Mode, ""),
        HorizontalButtonType.eGamePlaySettingsEditor => Game.GameData.Game?.GameSettings is { IsDefault: false } ? CUSTOM : DEFAULT,
        _ => "",
    };

    public void OnGameSettingEditBtnClicked(QZGamePlayTabs selectedTab)
    {
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        QZPopUpManager.Instance?.HideFriendInvitePopup();
        QZGamePlaySettingScreen.Open(selectedTab);
    }

    /// <summary>Shows a hint that fades out, unless one is still visible.</summary>
    public void ShowSkinSelectionAlert(string msg)
    {
        if (isShowingMapModeSelectorAlert) return;
        isShowingMapModeSelectorAlert = true;
        QZ_UtilityClass.SetFadeOutTextMessage(mMapModeSelectorAlert, msg, () => isShowingMapModeSelectorAlert = false);
    }

    public async Task SetGameEventUI()
    {
        bool canHaveEvents = m_eventBtn != null && !Game.IsPublic();
        var cards = canHaveEvents ? await EventCards.GetCardViewArgsForEvents().For(this) : null;
        mHasEvents = cards is { Count: > 0 };
        Redraw();
    }

    /// <summary>Called when the host has chosen an event. A player who can't pay for it learns that they only watch, and is offered a public match.</summary>
    public void OnGameEventSelectedByHost(string eventId)
    {
        if (GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(eventId) is { } detail && !EventCards.CanPay(detail, offersMore: false))
            EventCards.Ask(ScriptLocalization.Get(kInsufficientFunds), () => Game.QuickPlay(detail));
    }

    void InitMapSelector() => m_mapSelectBtn.InitialiseButton(MAP.ToUpperInvariant(), GetHorizontalButtonTextfor(HorizontalButtonType.eMapSelector),
        m_mapSelectIcon, isButtonActionValid: IsHost, ShowMapSelectorUI, isshownByDefault: HasChoice && MatchTraits.Current.OnlyMap is null);

    void InitModeSelector() => m_modeSelectBtn.InitialiseButton(GAME_MODE.ToUpperInvariant(), GetHorizontalButtonTextfor(HorizontalButtonType.eModeSelector),
        m_modeSelectIcon, isButtonActionValid: IsHost, ShowModeSelectorUI, isshownByDefault: HasChoice);

    void InitGamePlaySettingEditBtn()
    {
        m_gameSettingEditBtn.InitialiseButton("SETTING", GetHorizontalButtonTextfor(HorizontalButtonType.eGamePlaySettingsEditor), m_gamePlaySettingIcon,
            isButtonActionValid: IsHost, () => OnGameSettingEditBtnClicked(QZGamePlayTabs.eGeneral), isshownByDefault: IsOpen);
        m_gameSettingEditBtn.SetNotificationIndicator(IsHost && !StreamerModeManager.Instance.HasSeenStreamerModeSetting ? 1 : 0);
    }

    void SetGamePlaySettingInfoView()
    {
        bool hasCustomSettings = IsOpen && Game.GameData.Game?.GameSettings is { IsDefault: false };
        m_settingInfoTxt.Text = hasCustomSettings ? GamePlaySettingManager.GetMiniSettingChangedInfo() : "";
        ShowOrHideMiniSettingInfoUI(m_settingInfoTxt.Text.Length > 0);
    }

    void ShowOrHideMiniSettingInfoUI(bool shouldShow) => m_settingInfoView.Active = shouldShow;

    void ShowMapSelectorUI() => Choose(QZLobbyGameMapSelectorPopUp.Open, ClassicCards.ForMaps(lobbySelectOptions));
    void ShowModeSelectorUI() => Choose(QZLobbyGameModeSelectorPopUp.Open, ClassicCards.ForModes(lobbySelectOptions));

    void Choose(Action<CardPopupArgs> open, CardPopupArgs cards)
    {
        if (!IsHost)
        {
            ShowSkinSelectionAlert(MAP_MODE_SELECTOR_INFO);
            return;
        }
        open(cards);
    }

    void ShowPrivacyToggleForPlayers(bool value)
    {
        bool isNew = value && !mGamePrivacyToggle.Node.Active;
        mGamePrivacyToggle.Node.Active = value;
        if (isNew) mGamePrivacyToggle.InitializeToggle(PRIVATE, PUBLIC, OnTapOfPrivacyToggle, initialState: true);
        // The language may have changed. This sets the texts and keeps the state of the toggle.
        else mGamePrivacyToggle.OnLanguageChanged(PRIVATE, PUBLIC);
    }

    void OnTapOfPrivacyToggle(bool isPrivate)
    {
        if (!isPrivate) CheckCanTogglePrivacy();
    }

    /// <summary>Makes the room public if there are enough players and the host confirms it. A host who is alone moves to a public room.</summary>
    void CheckCanTogglePrivacy()
    {
        int players = Game.GameData.Game?.Players.Count ?? 0;
        int needed = GameSettingsManager.ConfigDetails.PlayerCountForTogglePrivacy;
        if (players == 1) ForcePlayerIntoPublicLobby();
        else if (players >= needed)
            // CANCEL is the positive button here. The alert highlights CONFIRM nevertheless.
            QZPopUpManager.Instance?.ShowDefaultAlertDialog(CHANGE_PRIVACY_CONFIRM, onCloseBtnClicked: StayPrivate,
                onClickOfPosBtn: StayPrivate, posBtnText: CANCEL, onClickOfNegBtn: ConfirmAndChangePrivacy, negBtnText: CONFIRM);
        else
            QZPopUpManager.Instance?.ShowDefaultAlertDialog(string.Format(CultureInfo.InvariantCulture, MIN_PLAYER_PRIVACY_TOGGLE, needed),
                onCloseBtnClicked: StayPrivate, onClickOfPosBtn: StayPrivate, posBtnText: OK);
    }

    void StayPrivate()
    {
        if (this.IsAlive()) mGamePrivacyToggle.SetState(true);
    }

    /// <summary>Moves a host who is alone to a public room, where players may be waiting already.</summary>
    static void ForcePlayerIntoPublicLobby()
    {
        var mode = Game.Mode;
        var map = Game.Map;
        string eventId = Game.GameEventId;
        Game.SFS.LeaveGame(LeaveGameReason.CLIENT_REQUESTED_LEAVE, ErrorCode.NONE);
        // Leaving a room closes the loading screen, so it is opened only now.
        UIManager.Instance.PushLoadingScreen(isScene: false);
        if (eventId.Length > 0) Game.SFS.QuickPlayEvent(eventId, (int)mode);
        else Game.SFS.QuickPlay(mode, map);
    }

    static void ConfirmAndChangePrivacy()
    {
        // Returns to the voice channel for all players.
        Game.InitVoiceChat(raiseEvent: true);
        HostChoices.Classic.Edited.IsPublic = true;
        HostChoices.Classic.Send();
    }

    void OnHostChanged(Player? hostPlayer)
    {
        if (hostPlayer != null) SetGameEventUI().Forget();
    }

    void ShowEventButton(bool value) => m_eventBtn?.Node.Active = value;

    async Task OnEventBtnClicked()
    {
        var cards = await EventCards.GetCardViewArgsForEvents().For(this);
        if (cards is not { Count: > 0 }) QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("No events available"));
        else Choose(CardSelectorPopup.Open, new()
        {
            cardViewList = cards,
            onCardClicked = OnEventCardClick,
            shouldCloseOnCardSelection = true,
            cardPrefab = lobbySelectOptions.eventCardPrefab,
            allowSwitchOff = true,
        });
    }

    static void OnEventCardClick(string cardId)
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert() || GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(cardId) is not { } detail) return;
        if (EventCards.CanPay(detail, offersMore: true)) EventCards.Ask(EVENT_PUBLIC_LOBBY_TRANSFER, () => Game.SFS.SwitchToEvent(cardId));
    }
}
