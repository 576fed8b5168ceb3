/*
 * Draws the room's header, code, lock and mode card, and passes the host's changes on. Init
 * redraws everything from GetRoomDetailViewArgs and the general settings, and runs again on each
 * refresh, so it must be harmless to repeat. Taps on the lock go to the session manager, and a
 * chosen mode is written to the room's settings; the resulting settings update makes the
 * controller refresh the view. Between refreshes, only the header, the code and the lock icon are
 * changed directly, by the handlers attached in OnEnabled.
 */
using Protocol.Rooms;
using Quorrels.UI.Screens;
using QZ.Game;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Shows the host's name, the room code, the lock and the card of the mode.</summary>
public sealed class RoomDetailView : BaseLobbyView
{
    const float kTipTime = 3, kTipOffsetX = 340, kTipOffsetY = 240;

    /// <summary>
    /// Static, so that a new view, or another Init, doesn't show the tip again.
    /// </summary>
    static readonly PlayerOwned<bool> didShowLockTooltip = new();

    [Field] Label roomHeaderTxt = null!;
    [Field] CodeBlocks mCode = null!;
    [Field] CustomButtonView shareBtn = null!;
    [Field] Toggle lockToggle = null!;
    [Field] Node unlockIcon = null!;
    [Field] CustomButtonView nonHostBtn = null!;
    [Field] CustomButtonView modeBtn = null!;
    [Field] Image mapIcon = null!;
    [Field] Image? modeIcon;
    [Field] Label modeHader = null!;
    [Field] Label mapName = null!;
    [Field] Label txtSelectMode = null!;
    /// <summary>Displays of the fee: one on the card, one beside the start button.</summary>
    [Field] List<ModeStakes> mFees = [];

    IGameSessionManager? lobbyDataSource;
    ILobbyController? lobbyController;
    /// <summary>
    /// Keeps the real code even while stars are shown, because the invitation needs it.
    /// </summary>
    string codeToShare = "";

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public override void Init(IGameSessionManager manager, LobbyRole role, LobbyViewState lobbyViewState, ILobbyController controller, bool isRefresh)
    {
        lobbyDataSource = manager;
        lobbyController = controller;
        var args = controller.GetRoomDetailViewArgs(Game.GameData);
        // Must be set before ShowCode, which reads the field.
        codeToShare = args.roomCode;
        roomHeaderTxt.Text = args.roomText ?? "";
        ShowCode(args.hideCode);
        bool isWaiting = lobbyViewState is LobbyViewState.None or LobbyViewState.WaitingForPlayer;
        // The room accepts no changes once the countdown has begun.
        SetLockState(args, canLock: role == LobbyRole.Host && isWaiting);

        shareBtn.Init(Share.ToUpperInvariant(), OnShareBtnTap);
        // The host may invite even into a locked room, another player only while it is unlocked,
        // and a spectator not at all.
        bool mayShare = role == LobbyRole.Host || (role == LobbyRole.JoinedPlayer && !args.isLocked);
        shareBtn.Node.Active = isWaiting && mayShare;
        nonHostBtn.Init(text: "", OnNonHostBtnClick);
        nonHostBtn.Node.Active = role != LobbyRole.Host && !args.isPublic;

        modeBtn.Init(text: "", OnModeBtnTap);
        SetModeInfo(Room.GeneralSettings()?.eventId);
        // In public rooms and during the countdown the card can't be used, and only shows the mode.
        modeBtn.Node.Get<Button>()!.Enabled = isWaiting && !args.isPublic;
        bool canSelect = role == LobbyRole.Host && !args.isPublic;
        txtSelectMode.Text = ScriptLocalization.Get(canSelect ? "SELECT MODE" : "MODE");
    }

    public override void Reset() { }

    protected override void OnEnabled()
    {
        // Paired with OnDisabled. A handler left on the static events would keep a disabled view
        // reacting, and enabling it again would add a second one.
        lockToggle.Changed += OnLockChanged;
        Texts.Changed += RedrawHeader;
        GamePlaySettingManager.OnSettingValueChangedByHost += OnSettingValueChangedByHost;
    }

    protected override void OnDisabled()
    {
        lockToggle.Changed -= OnLockChanged;
        Texts.Changed -= RedrawHeader;
        GamePlaySettingManager.OnSettingValueChangedByHost -= OnSettingValueChangedByHost;
    }

    /// <summary>
    /// Hides the code behind as many stars as it has characters: "AB12" becomes "****".
    /// </summary>
    void ShowCode(bool isHidden) => mCode.Show(isHidden ? new string('*', codeToShare.Length) : codeToShare);

    void OnSettingValueChangedByHost(bool isDefault, GameSettingOption option, float value)
    {
        // The setting arrives as a number, and any value but 0 hides the code. This redraws at
        // once instead of waiting for the next Init.
        if (option == GameSettingOption.eHideRoomCode) ShowCode(isHidden: value != 0);
    }

    void RedrawHeader()
    {
        // Texts can change before the first Init, when there is no controller to ask for the
        // header yet.
        if (lobbyController != null) roomHeaderTxt.Text = lobbyController.GetRoomDetailViewArgs(Game.GameData).roomText ?? "";
    }

    void SetLockState(RoomDetailViewArgs args, bool canLock)
    {
        // A refresh must not raise Changed: OnLockChanged would play the click and call
        // SetRoomLock with a value that came from the room.
        lockToggle.SetSilently(args.isLocked);
        unlockIcon.Active = !args.isLocked;
        lockToggle.Interactable = canLock;
        lockToggle.Node.Active = !args.isPublic;
        // The tip is for a host who can use the lock now. Others leave before the flag is set, so
        // they still get the tip if they become host later.
        if (!canLock || args.isPublic || didShowLockTooltip.Value) return;
        didShowLockTooltip.Value = true;
        // ShowToolTip adds its own shift to this place. With a toggle 60 high and a tip 80 high,
        // the height is -240 + 40 + 60 + 20 = -120, so the tip lands 340 to the right of the
        // toggle and 120 below it.
        Vector2 tipPlace = lockToggle.Node.WorldPosition + new Vector2(kTipOffsetX, -kTipOffsetY);
        lobbyController?.ShowToolTip(ScriptLocalization.Get("Tap to stop un-invited friends joining your room"), tipPlace, yShift: lockToggle.Rect.Size.Y);
        Schedule(HideTip, kTipTime);
    }

    void HideTip() => lobbyController?.HideToolTip();

    void OnLockChanged(bool isOn)
    {
        // Cancels the timed hiding first. It would otherwise run up to 3 seconds later and could
        // hide a tip shown in the meantime, since the controller has a single tip for all views.
        Unschedule(HideTip);
        HideTip();
        unlockIcon.Active = !isOn;
        lobbyDataSource?.SetRoomLock(isOn);
        QZ_SoundManager.Instance.PlayButtonClickClip();
    }

    void SetModeInfo(string? eventId)
    {
        // Without complete details of the event, the card keeps what it showed before.
        if (GameEventManager.GetInstance()?.GetEventDetails(eventId) is not { eventEntry: { } entry, eventCustomData: { } custom } detail) return;
        foreach (var fee in mFees) fee.Show(detail);
        modeHader.Text = ScriptLocalization.Get(entry.Title).ToUpperInvariant();
        mapName.Text = detail.Place;
        IconManager.Instance.DownloadAndSetIconSprite(custom.smallTileBGImg, mapIcon);
        IconManager.Instance.DownloadAndSetIconSprite(custom.ModeIcon, modeIcon);
    }

    void OnModeBtnTap()
    {
        // Spectators can't choose a mode. But if only spectators are left in the room, one of them is the host, and can choose it.
        var role = lobbyController?.GetLobbyRole(Game.GameData);
        if (role == LobbyRole.Spectator) return;
        if (role != LobbyRole.Host)
        {
            OnNonHostBtnClick();
            return;
        }
        // The controller can't be null here: without one, role would be null and the method would
        // have returned above.
        lobbyController!.LobbyAudioController?.PlayButtonClick();
        var settings = lobbyDataSource?.PlayerSetGameSettingValues;
        ModeSelection.Open(settings?.eventId, settings?.isPublic ?? false, isInLobby: true, UpdateEventLobby);
    }

    /// <summary>Called when the host has chosen a mode. The room stays private, since the card can't be used in public ones.</summary>
    public void UpdateEventLobby(int index, bool isPublic, GameMap map, string eventId) =>
        Room.SetGeneralSettings(eventId, GetMap(map), LockRoom: lobbyDataSource?.PlayerSetGameSettingValues?.LockRoom ?? false);

    /// <summary>
    /// Maps not listed here get PWMapId, so a new map needs its own arm to be told apart.
    /// </summary>
    public static string GetMap(GameMap map) => map switch
    {
        GameMap.MUMBAI_MAP => GeneralSettings.MumbaiMapId,
        GameMap.MUMBAI_BR => GeneralSettings.MumbaiBRMapId,
        GameMap.DELHI_BR => GeneralSettings.DelhiBRMapId,
        GameMap.RUMBLE_CITY => GeneralSettings.RumbleMapId,
        _ => GeneralSettings.PWMapId,
    };

    static void OnNonHostBtnClick() => QZPopUpManager.Instance?.ShowNotice(MAP_MODE_SELECTOR_INFO);

    void OnShareBtnTap()
    {
        lobbyController?.LobbyAudioController?.PlayButtonClick();
        QZPopUpManager.Instance?.ShowRoomInvitePopup(codeToShare, QZRegionServerManager.Instance?.CurrentGameRegionName ?? "");
    }
}
