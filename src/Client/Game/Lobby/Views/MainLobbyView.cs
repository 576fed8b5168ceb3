using System.Globalization;
using Protocol.Rooms;
using QZ.Game;
using Tarsel.Analytics;

namespace Client;

/// <summary>The frame of the lobby: player count, latency, number of spectators, settings and exit.</summary>
public sealed class MainLobbyView : BaseLobbyView
{
    const float kFullMessageTime = 4;

    [Field] CustomButtonView mSettingBtn = null!;
    [Field] CustomButtonView mQuitBtn = null!;
    [Field] CustomButtonView mInfoBtn = null!;
    [Field] Label numPlayersTxt = null!;
    [Field] Label minPlayersTxt = null!;
    [Field] FadeGroup ErrorCG = null!;
    [Field] LobbyPing mPing = null!;
    [Field] Label numOfSpectatorTxt = null!;
    [Field] Node spectatorCountContainer = null!;
    [Field] LobbyHeads? mHeads;

    IGameSessionManager? sessionManager;
    ILobbyController? lobbyController;
    int mSpectators;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public override void Init(IGameSessionManager manager, LobbyRole role, LobbyViewState lobbyViewState, ILobbyController controller, bool isRefresh)
    {
        sessionManager = manager;
        lobbyController = controller;
        mSettingBtn.Init(text: "", OnSettings);
        mQuitBtn.Init(QZ_UI_Screen_Strings.QUIT, OnQuitTapped);
        mInfoBtn.Init(text: "", OnInfo);
        mInfoBtn.Node.Active = !Game.IsGameEvent();
        SetPing(Game.SFS.GetPingRate());
        SetPlayerCount();
        SetMinPlayers();
        CheckAndAddListeners();
    }

    protected override void AddListeners()
    {
        sessionManager!.OnExtraPlayer += ShowRoomFull;
        sessionManager.OnLatencyUpdated += SetPing;
    }

    protected override void RemoveListeners()
    {
        if (sessionManager == null) return;
        sessionManager.OnExtraPlayer -= ShowRoomFull;
        sessionManager.OnLatencyUpdated -= SetPing;
    }

    protected override void OnDestroyed() => CheckAndRemoveListeners();

    protected override void OnFrame()
    {
        int spectators = Room?.Actors.GetValueOrDefault(Types.SPECTATOR)?.Count ?? 0;
        if (spectators == mSpectators) return;
        mSpectators = spectators;
        spectatorCountContainer.Active = spectators > 0;
        numOfSpectatorTxt.Text = spectators.ToString(CultureInfo.InvariantCulture);
    }

    public override void Reset()
    {
        spectatorCountContainer.Active = false;
        mSpectators = 0;
        QZPopUpManager.Instance?.HideEmoteWheel();
        QZPopUpManager.Instance?.HideCustomizeStore();
        CheckAndRemoveListeners();
    }

    /// <summary>Opens the list of players. Called by a tap on the player count.</summary>
    void ShowPeople() => UIManager.Instance.QueuePush(ScreenId.LobbyPeopleScreenId);

    void SetPing(int latency)
    {
        QZGameAnalyticsDataHandler.Instance.PingRateChangeList.Add(latency);
        mPing.Show(latency);
    }

    void SetPlayerCount()
    {
        if (Game.SFS.IsBeingMovedToAnotherRoom() || Room.GeneralSettings() is not { } settings) return;
        var here = Room.Players().Where(player => !player.IsLeftPlayer()).ToList();
        numPlayersTxt.Text = $"{Math.Min(here.Count, settings.maxPlayers)} / {settings.maxPlayers}";
        mHeads?.Show(here, settings.maxPlayers);
    }

    /// <summary>Shows how many players are needed if a public room has too few, or else tells the host who can't pay the fee.</summary>
    void SetMinPlayers()
    {
        if (UnmetMinPlayers() is { } needed)
            minPlayersTxt.Text = string.Format(CultureInfo.InvariantCulture, ScriptLocalization.Get("MIN_PLAYER_INFO"), needed);
        else if (Game.GameData.IsHost() && HostView.WhoCantPay is { Length: > 0 } names)
            minPlayersTxt.Text = string.Format(CultureInfo.InvariantCulture, ScriptLocalization.Get("FRIEND_HAS_NO_TICKET"), names);
        else
            minPlayersTxt.Text = "";
    }

    /// <summary>Returns how many players a public room needs; null if it has enough, or isn't public.</summary>
    int? UnmetMinPlayers()
    {
        // Hosts first switch their own copy of the settings to public. The room follows when they send it.
        bool isPublicChosen = sessionManager?.PlayerSetGameSettingValues is { isPublic: true };
        if (!isPublicChosen || Room.GeneralSettings() is not { } settings) return null;
        int needed = MinPlayers(settings);
        return Room.Players().Count < needed ? needed : null;
    }

    /// <summary>Number of players that the room needs now.</summary>
    static int MinPlayers(GeneralSettings settings)
    {
        bool isCountdownOver = Util.GetGameStatus()?.CurrentStatus != Statuses.LOBBY;
        // After the countdown, a public room replaces players who leave until it has minAutoStart again. Before, fewer than minNeeded cancel the countdown.
        bool isRefilled = settings.isPublic && isCountdownOver;
        return isRefilled ? settings.minAutoStart : settings.minNeeded;
    }

    void ShowRoomFull()
    {
        Unschedule(HideRoomFull);
        ErrorCG.Alpha = 1;
        Schedule(HideRoomFull, kFullMessageTime);
    }

    void HideRoomFull() => ErrorCG.Alpha = 0;

    void OnSettings()
    {
        LobbyReport.LogTap("setting_button");
        lobbyController?.LobbyAudioController?.PlayButtonClick();
        QZPopUpManager.Instance?.HideEmoteWheel();
        QZPopUpManager.Instance?.ShowSettingUIPopUp();
    }

    void OnInfo()
    {
        lobbyController?.LobbyAudioController?.PlayButtonClick();
        QZPopUpManager.Instance?.ShowTutorialScreen(Game.Mode, LobbyReport.kPlace);
    }

    void OnQuitTapped()
    {
        LobbyReport.LogTap("back");
        QZGameAnalyticsDataHandler.LogUIInteractionEventForNewPlayer("Back", "Lobby", "GameMode_Screen", "Lobby_UI");
        lobbyController?.LobbyAudioController?.PlayButtonClick();
        // Players may always leave a private room, since it starts only when its host likes.
        if (Game.IsFirstMatch() && Game.IsPublic())
        {
            ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Get("Please complete the practice match first!"));
            return;
        }
        sessionManager?.ClearGameObjectDataPlayers();
        sessionManager?.ExitLobby();
    }
}
