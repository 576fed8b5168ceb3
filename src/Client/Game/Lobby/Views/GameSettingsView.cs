/*
 * Shows the room's type of settings, privacy, map and mode, and reacts to taps on the row. Init
 * stores the manager and controller, subscribes to changes and fills the labels; after that,
 * SetLabels runs again on each change of settings, game config or language. Taps go to
 * OnRoomSettings, which checks the role and state anew before it opens the settings.
 */
using Protocol.Rooms;
using QZ.Game;
using Quorrels.UI.Screens;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The row on the mode's card that sums up the room's settings, and opens them for the host.</summary>
public sealed class GameSettingsView : BaseLobbyView
{
    [Field] Label? modeTxt;
    [Field] Label? mapTxt;
    [Field] Label settingTypeTxt = null!;
    [Field] Label privacyTxt = null!;
    [Field] Image mPrivacyIcon = null!;
    [Field] Sprite mPublic = null!, mPrivate = null!;
    [Field] CustomButtonView roomSettingsBtn = null!;

    IGameSessionManager? lobbyDataSource;
    ILobbyController? lobbyController;

    static GameManager Game => GameManager.GetInstance();

    public override void Init(IGameSessionManager manager, LobbyRole role, LobbyViewState lobbyViewState, ILobbyController controller, bool isRefresh)
    {
        lobbyDataSource = manager;
        lobbyController = controller;
        // The manager must be stored before this call, because AddListeners subscribes to its
        // event without a null check.
        CheckAndAddListeners();
        roomSettingsBtn.Init(text: "", OnRoomSettings);
        bool hasBegun = lobbyViewState is LobbyViewState.Started or LobbyViewState.RoleReveal;
        // Players who aren't the host keep an enabled button in a private room: their tap leads to
        // a notice in OnRoomSettings.
        roomSettingsBtn.Node.Get<Button>()!.Enabled = !Game.IsPublic() && role != LobbyRole.Spectator && !hasBegun;
        SetLabels();
    }

    public override void Reset() { }

    protected override void AddListeners()
    {
        lobbyDataSource!.OnSettingChanged += SetLabels;
        Texts.Changed += SetLabels;
        GamePlaySettingManager.OnGameConfigChanged += SetLabels;
        GamePlaySettingManager.OnSettingValueChangedByHost += OnSettingValueChangedByHost;
    }

    protected override void RemoveListeners()
    {
        if (lobbyDataSource != null) lobbyDataSource.OnSettingChanged -= SetLabels;
        Texts.Changed -= SetLabels;
        GamePlaySettingManager.OnGameConfigChanged -= SetLabels;
        GamePlaySettingManager.OnSettingValueChangedByHost -= OnSettingValueChangedByHost;
    }

    protected override void OnDestroyed() => CheckAndRemoveListeners();

    /// <summary>
    /// Updates just this label, from the flag that comes with the event; the others wait for
    /// SetLabels.
    /// </summary>
    void OnSettingValueChangedByHost(bool isDefault, GameSettingOption option, float value) => settingTypeTxt.Text = isDefault ? DEFAULT : CUSTOM;

    void SetLabels()
    {
        if (lobbyDataSource?.PlayerSetGameSettingValues is not { } settings) return;
        bool isEvent = lobbyDataSource.GameEventId.Length > 0;
        settingTypeTxt.Node.Parent!.Active = !isEvent;
        // A locked room counts as custom even if all else is default.
        settingTypeTxt.Text = settings is { IsDefault: true, LockRoom: false } ? DEFAULT : CUSTOM;
        privacyTxt.Text = settings.isPublic ? PUBLIC : PRIVATE;
        mPrivacyIcon.Sprite = settings.isPublic ? mPublic : mPrivate;
        // An event on MANSION or PRISON shows that map's name, and on another map "custom".
        // Without an event, the map's name is always shown.
        bool hasEventOwnMap = isEvent && settings.Map is not (GameMap.MANSION or GameMap.PRISON);
        if (mapTxt != null) mapTxt.Text = hasEventOwnMap ? CUSTOM : QZ_UtilityClass.GetLocaliziedMapName(settings.Map);
        if (modeTxt != null) modeTxt.Text = QZ_UtilityClass.GetModeName(settings.Mode);
    }

    void OnRoomSettings()
    {
        QZPopUpManager.Instance?.HideEmoteWheel();
        if (Game.GameData.State is null) return;
        if (lobbyController?.GetLobbyRole(Game.GameData) != LobbyRole.Host)
        {
            QZPopUpManager.Instance?.ShowNotice(MAP_MODE_SELECTOR_INFO);
            return;
        }
        // The state is read again here, since the match may have started after Init set the
        // button. In that case the tap does nothing.
        if (lobbyController.GetLobbyViewState(Game.GameData) != LobbyViewState.Started) LobbySettingPopUp.Open(lobbyDataSource!);
    }
}
