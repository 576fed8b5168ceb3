/*
 * Shows the people in the room in up to two sections, which LoadData rebuilds from scratch and
 * MakeRow turns into cells. While the list is enabled, room, friend and request events call
 * ReloadSoon, so a burst of them ends in one delayed reload. In a classic room it also requests
 * the spectators repeatedly; the answer comes back as an event, is kept in mLobbySpectators and
 * enters the rows with the next LoadData.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>List of the other players and the spectators in the lobby, friends last.</summary>
public class LobbyPeopleListView : SocialListView
{
    const float kHeaderHeight = 80, kRowHeight = 140, kFetchInterval = 10;

    [Field] Node mEmpty = null!;
    [Template] string mPlayerRow = "LobbyPlayerRow", mSpectatorRow = "LobbySpectatorRow";

    /// <summary>Spectators of a classic room, which lists them only on request.</summary>
    List<Player> mLobbySpectators = [];

    protected virtual bool ShowsPlayers => true;
    /// <summary>
    /// If overridden with false, this drops the section and also stops the requests for spectators.
    /// </summary>
    protected virtual bool ShowsSpectators => true;

    static GameData Room => GameManager.GetInstance().GameData;

    protected override void OnEnabled()
    {
        EventManager.AddEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.AddEventListener<ActorRemovedEventArgs>(OnActorRemoved);
        GameManager.GetInstance().RaiseEvent += OnRoomEvent;
        GameActionManager.FriendActions.OnFriendAdded += OnFriendAdded;
        VLRequestManager.Instance.OnNewRequestReceived += OnNewRequestRecieved;
        VLRequestManager.Instance.OnRequestResponseReceived += OnRequestResponseReceived;
        // Fills the list at once, without the delay of ReloadSoon.
        LoadData(shouldResetScrollPos: true);
        bool isClassicRoom = Room.Game != null;
        // The first request goes out without a delay and repeats until OnDisabled unschedules it.
        if (ShowsSpectators && isClassicRoom) Schedule(FetchSpectatorsList, after: 0, kFetchInterval);
    }

    /// <summary>
    /// Must undo each subscription of OnEnabled; one left over would keep a disabled list reacting
    /// and be doubled when it is enabled again.
    /// </summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        Unschedule(FetchSpectatorsList);
        EventManager.RemoveEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnActorRemoved);
        GameManager.GetInstance().RaiseEvent -= OnRoomEvent;
        GameActionManager.FriendActions.OnFriendAdded -= OnFriendAdded;
        VLRequestManager.Instance.OnNewRequestReceived -= OnNewRequestRecieved;
        VLRequestManager.Instance.OnRequestResponseReceived -= OnRequestResponseReceived;
    }

    protected override float HeaderHeight => kHeaderHeight;
    protected override float GetRowHeight(Data row) => kRowHeight;

    protected override Cell? MakeRow(Data row)
    {
        // Null hands headers, footers and decorations back to GetCellView in the base class.
        if (row is not PlayerRowData player) return null;
        var cell = Take<LobbyPersonCellView>(player.IsSpectator ? mSpectatorRow : mPlayerRow, name: "Here" + player.DisplayName);
        cell.SetData(player);
        return cell;
    }

    protected override void LoadData(bool shouldResetScrollPos)
    {
        data = [];
        var players = QZ.UI.FriendChatUtil.GetPlayersInLobbySortedByUnknownToFriends(mLobbySpectators);
        if (ShowsPlayers) Add("PLAYERS", players.FindAll(player => !player.IsSpectator));
        if (ShowsSpectators) Add("SPECTATORS", players.FindAll(player => player.IsSpectator));
        // Has to come before Reload, which can append decorative rows to data, so that an empty
        // lobby would no longer count as empty.
        mEmpty.Active = data.Count == 0;
        Reload(shouldResetScrollPos);
    }

    void Add(string header, List<PlayerRowData> players)
    {
        // Without this, an empty section would still add a header and a footer, and data.Count
        // would not reach 0.
        if (players.Count == 0) return;
        data.Add(new HeaderData { Header = ScriptLocalization.Get(header) });
        data.AddRange(players);
        data.Add(new FooterData());
    }

    void OnActorAdded(ActorAddedEventArgs e) => ReloadSoon();
    void OnActorRemoved(ActorRemovedEventArgs e) => ReloadSoon();
    void OnFriendAdded(VLFriend friend) => ReloadSoon();
    void OnNewRequestRecieved(VLRequest request) => ReloadSoon();
    void OnRequestResponseReceived(VLRequest request, bool didAccept) => ReloadSoon();

    /// <summary>
    /// Returns nothing itself: the answer arrives in OnRoomEvent as a SpectatorsListEvent.
    /// </summary>
    static void FetchSpectatorsList() => GameManager.GetInstance().SFS.ListSpectators();

    void OnRoomEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is SpectatorsListEvent list)
        {
            // Replaces the whole list, so spectators who have left drop out; a missing list counts
            // as empty.
            mLobbySpectators = list.Spectators ?? [];
            ReloadSoon();
        }
        if (gameEvent is PlayerJoinedEvent or PlayerLeftEvent) ReloadSoon();
    }
}
