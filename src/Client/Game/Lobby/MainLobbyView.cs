/*
 * Fills the lobby's frame in Init and connects its buttons. Room-full messages and latency then
 * arrive through the session manager's callbacks, while the spectator count is read from the room
 * at each frame. The player counts are set only by Init, so they change when it runs again. Reset
 * and destruction both take the listeners off.
 */
using System.Globalization;
using Protocol.Rooms;
using QZ.Game;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The frame of the lobby: how many are there, how good the line is, who watches, and the way out.</summary>
public sealed class MainLobbyView : BaseLobbyView
{
    const float kFullMessage = 4;

    [Field] CustomButtonView mSettingBtn = null!;
    [Field] CustomButtonView mQuitBtn = null!;
    [Field] CustomButtonView mInfoBtn = null!;
    [Field] Label numPlayersTxt = null!;
    [Field] Label minPlayersTxt = null!;
    [Field] FadeGroup ErrorCG = null!;
    [Field] Label pingTxt = null!;
    [Field] Image? mPingIcon;
    [Field] Label numOfSpectatorTxt = null!;
    [Field] Node spectatorCountContainer = null!;
    [Field] LobbyHeads? mHeads;

    IGameSessionManager? sessionManager;
    ILobbyController? lobbyController;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public override void Init(IGameSessionManager manager, LobbyRole role, LobbyViewState lobbyViewState, ILobbyController controller, bool isRefresh)
    {
        (sessionManager, lobbyController) = (manager, controller);
        mSettingBtn.Init("", OnSettings);
        mQuitBtn.Init(ScriptLocalization.Get("QUIT"), OnQuitTapped);
        mInfoBtn.Init("", OnInfo);
        mInfoBtn.Node.Active = !Game.IsGameEvent();
        SetPing(Game.SFS.GetPingRate());
        SetPlayerCount();
        SetMinPlayers();
        // Has to come after sessionManager is set, because AddListeners uses it without a null
        // check.
        CheckAndAddListeners();
    }

    protected override void AddListeners()
    {
        sessionManager!.OnExtraPlayer += ShowRoomFull;
        sessionManager.OnLatencyUpdated += SetPing;
    }

    protected override void RemoveListeners()
    {
        // The view may be destroyed before Init has given it a manager.
        if (sessionManager == null) return;
        sessionManager.OnExtraPlayer -= ShowRoomFull;
        sessionManager.OnLatencyUpdated -= SetPing;
    }

    protected override void OnDestroyed() => CheckAndRemoveListeners();

    protected override void OnFrame()
    {
        int watching = Room.SpectatorPlayers().Count;
        spectatorCountContainer.Active = watching > 0;
        if (watching > 0) numOfSpectatorTxt.Text = watching.ToString(CultureInfo.InvariantCulture);
    }

    public override void Reset()
    {
        spectatorCountContainer.Active = false;
        QZPopUpManager.Instance?.HideEmoteWheel();
        CheckAndRemoveListeners();
    }

    void SetPing(int latency)
    {
        pingTxt.Text = $"{(latency < 1 ? "<1" : latency)} {MILLISECOND}";
        // Four steps of signal: up to 80 gives signal_4, 120 gives signal_3, 400 gives signal_2,
        // and above 500 gives signal_1.
        if (mPingIcon != null) mPingIcon.Sprite = Content.Get<Sprite>("signal_" + latency switch { <= 80 => 4, <= 150 => 3, <= 500 => 2, _ => 1 });
    }

    void SetPlayerCount()
    {
        // During a move to another room the old count stays on screen.
        if (Game.SFS.IsBeingMovedToAnotherRoom() || Room.GeneralSettings() is not { } settings) return;
        var here = Room.Players().Where(player => !player.IsLeftPlayer()).ToList();
        // The number shown is capped: nine present with room for eight read as 8 / 8. The heads
        // get the whole list.
        numPlayersTxt.Text = $"{Math.Min(here.Count, settings.maxPlayers)} / {settings.maxPlayers}";
        mHeads?.Show(here, settings.maxPlayers);
    }

    void SetMinPlayers()
    {
        // Cleared first, so that each way out below without a message leaves no old text.
        minPlayersTxt.Text = "";
        if (Room.GeneralSettings() is not { } settings || sessionManager?.PlayerSetGameSettingValues is not { isPublic: true }) return;
        var status = Room.Game().FindOne<Status>(Types.STATUS);
        bool isSoon = status is { NextStatus: Statuses.STARTING } or { CurrentStatus: Statuses.LOBBY };
        // A public room that isn't about to start asks for minAutoStart, any other for minNeeded.
        // With 4 and 2 for these and three players, the hint names 4 at first, then disappears
        // once STARTING is next, as 3 is enough for 2.
        int needed = !settings.isPublic || isSoon ? settings.minNeeded : settings.minAutoStart;
        if (Room.Players().Count < needed) minPlayersTxt.Text = string.Format(CultureInfo.InvariantCulture, ScriptLocalization.Get("MIN_PLAYER_INFO"), needed);
    }

    void ShowRoomFull()
    {
        // A second refusal restarts the four seconds: after messages at 0 and 3 seconds, the text
        // goes at 7, not at 4.
        Unschedule(HideRoomFull);
        ErrorCG.Alpha = 1;
        Schedule(HideRoomFull, kFullMessage);
    }

    void HideRoomFull() => ErrorCG.Alpha = 0;

    void OnSettings()
    {
        lobbyController?.LobbyAudioController?.PlayButtonClick();
        QZPopUpManager.Instance?.HideEmoteWheel();
        QZPopUpManager.Instance?.ShowSettingUIPopUp();
    }

    void OnInfo()
    {
        lobbyController?.LobbyAudioController?.PlayButtonClick();
        QZPopUpManager.Instance?.ShowTutorialScreen(Game.Mode);
    }

    void OnQuitTapped()
    {
        lobbyController?.LobbyAudioController?.PlayButtonClick();
        // The first match can't be quit from here; the player gets a message and stays in the
        // lobby.
        if (Game.IsFirstMatch())
        {
            ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Get("Please complete the practice match first!"));
            return;
        }
        // Destroys the figures and empties their dictionary before ExitLobby starts the way home,
        // which also asks to leave the room.
        sessionManager?.ClearGameObjectDataPlayers();
        sessionManager?.ExitLobby();
    }
}
