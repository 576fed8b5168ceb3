/*
 * Translates the state of the room into a role and a lobby state, and hands both to every view in
 * m_subViews. Init stores the session manager and draws the views for the first time. After that,
 * changes to players, tickets, settings or host lead through RefreshView to SetView, which works
 * out everything afresh and calls Init on each view again. The views in turn use this object, as
 * their ILobbyController, for sounds, the tooltip and details of the room. Reset ends a session
 * and lets the next Init subscribe again.
 */
using System.Globalization;
using Client;
using Protocol.Rooms;

namespace QZ.Game;

/// <summary>Determines the player's role and the state of the lobby, and updates all its views.</summary>
public sealed class LobbyViewController : ActorCompListener, ILobbyController
{
    const float kTipGap = 20;

    /// <summary>Ids of shooter events, and texts that belong to them. Unused: no view asks for either.</summary>
    static readonly string[] m_quorrelMode = ["QVBR", "QVTDM_2V2", "QVTDM"], modeVsType = ["", "", "4"];

    [Field] List<BaseLobbyView> m_subViews = [];
    [Field] Node? mTip;
    [Field] Label? mTipText;

    IGameSessionManager? sessionManager;
    bool didAddListeners;
    string sPrevEvent = "";

    public GameAudioController? LobbyAudioController { get; private set; }

    static GameManager Manager => GameManager.GetInstance();
    static State? Room => Manager.GameData.State;
    static string EventId => Room.GeneralSettings()?.eventId ?? "";

    protected override void OnEnabled()
    {
        // Takes the current event as already loaded, so LoadStaticLobby acts only if the event
        // changes after this point.
        sPrevEvent = EventId;
        EventManager.AddEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.AddEventListener<ActorRemovedEventArgs>(OnActorRemoved);
        base.OnEnabled();
    }

    protected override void OnDisabled()
    {
        EventManager.RemoveEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnActorRemoved);
        base.OnDisabled();
    }

    public void Init(IGameSessionManager manager, GameAudioController audio, bool isRefresh)
    {
        if (!this.IsAlive()) return;
        sessionManager = manager;
        LobbyAudioController = audio;
        // Init can run again before Reset. Without the flag, the handler would be added twice and
        // a single disconnection would call it twice.
        if (!didAddListeners) manager.OnDisconnected += DisconnectionNotice.Show;
        didAddListeners = true;
        SetView(manager, isRefresh);
    }

    public void SetView(IGameSessionManager manager, bool isRefresh)
    {
        var role = GetLobbyRole(Manager.GameData);
        var state = GetLobbyViewState(Manager.GameData);
        // Role and state are worked out once, before the loop, so all views of one pass agree on
        // them.
        foreach (var view in m_subViews) view.Init(manager, role, state, this, isRefresh);
    }

    public void RefreshView()
    {
        // Room events can arrive before Init has supplied a manager. There is nothing to draw with
        // then, and Init draws the views itself.
        if (sessionManager != null) SetView(sessionManager, isRefresh: true);
    }

    public void Reset()
    {
        // Views may already be destroyed when the lobby is torn down, so each is checked before it
        // is reset.
        foreach (var view in m_subViews)
            if (view.IsAlive()) view.Reset();
        if (sessionManager != null) sessionManager.OnDisconnected -= DisconnectionNotice.Show;
        didAddListeners = false;
    }

    /// <summary>The local player's role in the current room. <paramref name="gameData"/> is unused, here and in the next two methods.</summary>
    public LobbyRole GetLobbyRole(Client.GameData? gameData)
    {
        // Until the room contains the local player, the role is JoinedPlayer, so views never get
        // None from here. The host test comes before the spectator test: a spectator who is the
        // host counts as Host and keeps the host's controls.
        if (Room.MyPlayer() is not { } me) return LobbyRole.JoinedPlayer;
        if (GameManager.GetInstance().GameData.IsHost()) return LobbyRole.Host;
        return me.IsSpectator() ? LobbyRole.Spectator : LobbyRole.JoinedPlayer;
    }

    /// <summary>
    /// Derives the state from the current status and the one that follows it. LOBBY followed by
    /// STARTING is StartCountdown, and STARTING followed by IN_PROGRESS is Started, but STARTING
    /// followed by anything else is still StartCountdown. The specific pairs must stay above their
    /// wildcard arms, which would otherwise catch them.
    /// </summary>
    public LobbyViewState GetLobbyViewState(Client.GameData? gameData)
    {
        if (Util.GetGameStatus() is not { } status) return LobbyViewState.None;
        return (status.CurrentStatus, status.NextStatus) switch
        {
            (Statuses.NONE, _) => LobbyViewState.WaitingForPlayer,
            (Statuses.LOBBY, Statuses.STARTING) => LobbyViewState.StartCountdown,
            (Statuses.LOBBY, _) => LobbyViewState.WaitingForPlayer,
            (Statuses.STARTING, Statuses.IN_PROGRESS) => LobbyViewState.Started,
            (Statuses.STARTING, _) => LobbyViewState.StartCountdown,
            (Statuses.IN_PROGRESS, _) => LobbyViewState.RoleReveal,
            _ => LobbyViewState.None,
        };
    }

    public RoomDetailViewArgs GetRoomDetailViewArgs(Client.GameData? gameData)
    {
        // The header stays null while the host's player can't be found; RoomDetailView then shows
        // an empty text.
        string? header = Room.GetActorPlayer(Room.HostId()) is { } host ? HeaderOf(host) : null;
        var settings = Room.GeneralSettings();
        return new(header, settings?.code ?? "", hideCode: settings?.HideRoomCode ?? false, Manager.IsPublic(), isLocked: settings?.LockRoom ?? false);
    }

    static string HeaderOf(Actor host)
    {
        string name = host.Avatar()?.DisplayName ?? "";
        if (name.Length == 0) return ScriptLocalization.Get("Lobby").ToUpperInvariant();
        var (format, isKnown) = ScriptLocalization.GetTranslation("LOBBY_HEADER");
        // A host named "Asha" gives "ASHA LOBBY" if the header has no translation. The name is
        // escaped last, so that changing its case can't alter what Escape has added.
        return string.Format(CultureInfo.InvariantCulture, isKnown ? format : "{0} LOBBY", Label.Escape(name.ToUpperInvariant()));
    }

    /// <summary>
    /// An index past the end gives the first entry. It must not be negative.
    /// </summary>
    public string GetQuorrelMode(int index) => m_quorrelMode[index < m_quorrelMode.Length ? index : 0];

    public int GetModeIndex(string modeName)
    {
        int index = Array.IndexOf(m_quorrelMode, modeName);
        // An unknown name gives 3, one past the last entry, which GetQuorrelMode turns into the
        // first entry. GetModeVsType has no such fallback and takes 0 to 2 only.
        return index >= 0 ? index : m_quorrelMode.Length;
    }

    public string GetModeVsType(int index) => modeVsType[index];

    public void ShowToolTip(string text, Vector2 worldPos, float yShift)
    {
        if (mTip == null || mTipText == null) return;
        mTipText.Text = text;
        mTip.Active = true;
        // Raises the tip by half its height, the caller's shift and the gap. A tip 60 high with a
        // yShift of 40 is placed 30 + 40 + 20 = 90 above worldPos.
        mTip.WorldPosition = worldPos + new Vector2(0, mTip.Rect!.Size.Y / 2 + yShift + kTipGap);
    }

    public void HideToolTip()
    {
        if (mTip != null) mTip.Active = false;
    }

    /// <summary>Covers the lobby while the server looks for another room. The value only decides whether an animation is shown.</summary>
    public void ShowLoading(bool value) => LobbyLoaderView.Open(ScriptLocalization.Get("SEARCHING FOR GAME..."), spins: value);

    public void ShowEventDetailPopup(GameEventEntryDetail? entry)
    {
        if (entry is not null) DPGSInfoPopupScreen.Open(entry).Forget();
    }

    /// <summary>Loads the lobby that belongs to the map of the room's event, if the event has changed. Maps without a lobby get the default one.</summary>
    public void LoadStaticLobby()
    {
        string eventId = EventId;
        if (eventId == sPrevEvent) return;
        sPrevEvent = eventId;
        var details = GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(eventId)?.eventCustomData;
        // Without an event, the name is empty, and the loader chooses the default lobby.
        string mapName = details == null ? "" : $"{(GameMap)details.Map}".ToLowerInvariant();
        // The name is that of the enum value in lower case, such as "mumbai_br" for MUMBAI_BR.
        LobbyLoader.GetInstance()?.LoadLobby(AssetBundleManager.Instance.GetLobbyAddress(mapName));
    }

    void OnActorAdded(ActorAddedEventArgs e)
    {
        // Players who are added while the match is in progress don't redraw the lobby. An unknown
        // status counts as not in progress, so the views are refreshed.
        if (e.ActorAdded.Type == Types.PLAYER && Util.GetGameStatus()?.CurrentStatus != Statuses.IN_PROGRESS) RefreshView();
    }

    void OnActorRemoved(ActorRemovedEventArgs e)
    {
        if (e.ActorRemoved.Type == Types.PLAYER) RefreshView();
    }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        // The notice in LobbyWaitStatusView depends on whether the local player has this
        // component, so gaining or losing it needs a redraw.
        if (e.CompAdded.Type == Types.NO_TICKET) RefreshView();
    }

    protected override void OnActorCompRemoved(ActorCompRemovedEventArgs e)
    {
        if (e.CompRemoved.Type == Types.NO_TICKET) RefreshView();
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        // The settings hold the code, lock and event that the views show, and the host decides the
        // local player's role.
        if (e.CompUpdated.Type is Types.GENERAL_SETTINGS or Types.HOST) RefreshView();
    }
}
