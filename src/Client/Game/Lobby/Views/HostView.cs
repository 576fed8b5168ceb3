using System.Globalization;
using Protocol.Rooms;
using QZ.Game;
using QZ_MiniTasks;

namespace Client;

/// <summary>The host's button that starts the match.</summary>
public sealed class HostView : BaseLobbyView
{
    const float kPressedScale = 0.95f;

    [Field] CustomButtonView playBtn = null!;

    IGameSessionManager? sessionManager;
    ILobbyController? lobbyController;

    static GameManager Game => GameManager.GetInstance();

    public override void Init(IGameSessionManager manager, LobbyRole role, LobbyViewState lobbyViewState, ILobbyController controller, bool isRefresh)
    {
        sessionManager = manager;
        lobbyController = controller;
        playBtn.Init(Caption, OnStart);
        // A spectator becomes the host if nobody else is left, but must take a seat before starting.
        playBtn.Node.Active = role == LobbyRole.Host && !Game.GameData.State.MyPlayer().IsSpectator();
        bool isWaiting = lobbyViewState is LobbyViewState.None or LobbyViewState.WaitingForPlayer;
        playBtn.SetIsInteractable(isWaiting && !Game.GameData.State.IsStarted());
        CheckAndAddListeners();
    }

    /// <summary>Names of the players who can't pay the fee, as text for a label.</summary>
    public static string WhoCantPay => string.Join(", ", Game.GameData.State.Players().Where(player => player.HasNoTicket())
        .Select(player => Label.Escape(player.Avatar()?.DisplayName ?? "")));

    static string PlayersAtResults =>
        string.Join(", ", Game.GameData.State.Game().FindOne<MayFollow>(Types.MAY_FOLLOW)?.names.Select(Label.Escape) ?? []);

    static string Caption => QZ_UI_Screen_Strings.START.ToUpperInvariant();

    protected override void AddListeners() => sessionManager!.OnExtraPlayer += AllowStart;

    protected override void RemoveListeners()
    {
        if (sessionManager != null) sessionManager.OnExtraPlayer -= AllowStart;
    }

    protected override void OnEnabled() => Texts.Changed += SetCaption;
    protected override void OnDisabled() => Texts.Changed -= SetCaption;
    protected override void OnDestroyed() => CheckAndRemoveListeners();

    public override void Reset()
    {
        playBtn.Node.Active = false;
        CheckAndRemoveListeners();
    }

    void SetCaption() => playBtn.SetBtnText(Caption);

    /// <summary>Called when the room has refused a request, usually for lack of seats. A host who has tried to start the match can try again.</summary>
    void AllowStart() => playBtn.SetIsInteractable(true);

    void OnStart() => playBtn.Press(AudioClipHandler.ClickDefault, AskAndStart, kPressedScale);

    /// <summary>Starts the match if the host can pay. Asks first if others can't pay and would only watch, or if some still view the last results.</summary>
    void AskAndStart()
    {
        if (Game.GameData.State.MyPlayer().HasNoTicket())
        {
            QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("NOT ENOUGH GOLD"));
            return;
        }
        if (WhoCantPay is { Length: > 0 } withoutFee) EventCards.Ask(ScriptLocalization.Format("START_WITHOUT", withoutFee), Start);
        else if (PlayersAtResults is { Length: > 0 } late) EventCards.Ask(ScriptLocalization.Format("START_TOO_EARLY", late), Start);
        else Start();
    }

    void Start()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert() || Game.GameData.State is not { } room) return;
        lobbyController?.LobbyAudioController?.PlayButtonClick();
        if (lobbyController?.GetLobbyRole(Game.GameData) != LobbyRole.Host) return;
        // The protocol lets the host announce the start. Our rooms ignore that, and set the same component themselves.
        room.MyPlayer().SetStarted();
        // Despite its name, this starts the match: that of the event or, if the id is empty, the room's own.
        string eventId = sessionManager?.PlayerSetGameSettingValues?.eventId ?? "";
        sessionManager?.SwitchToEvent(eventId);
        playBtn.SetIsInteractable(false);
    }
}
