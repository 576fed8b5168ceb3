using Protocol.Rooms;

namespace Client;

/// <summary>Who else is in my lobby, players and spectators; strangers before friends.</summary>
public class LobbyPeopleListView : SocialListView
{
    const float kHeader = 80, kRow = 140, kAskAgain = 10;

    [Field] Node mEmpty = null!;
    [Template] string mPlayerRow = "LobbyPlayerRow", mSpectatorRow = "LobbySpectatorRow";

    /// <summary>A classic room names those who only watch to who asks.</summary>
    List<Player> mLobbySpectators = [];

    protected virtual bool ShowsPlayers => true;
    protected virtual bool ShowsSpectators => true;

    static GameData Room => GameManager.GetInstance().GameData;

    protected override void OnEnabled()
    {
        EventManager.AddEventListener<ActorAddedEventArgs>(OnCame);
        EventManager.AddEventListener<ActorRemovedEventArgs>(OnLeft);
        GameManager.GetInstance().RaiseEvent += OnRoomEvent;
        GameActionManager.FriendActions.OnFriendAdded += OnFriendAdded;
        VLRequestManager.Instance.OnNewRequestReceived += OnNewRequestRecieved;
        VLRequestManager.Instance.OnRequestResponseReceived += OnRequestResponseReceived;
        LoadData(true);
        if (ShowsSpectators && Room.Game != null) Schedule(FetchSpectatorsList, 0, kAskAgain);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Unschedule(FetchSpectatorsList);
        EventManager.RemoveEventListener<ActorAddedEventArgs>(OnCame);
        EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnLeft);
        GameManager.GetInstance().RaiseEvent -= OnRoomEvent;
        GameActionManager.FriendActions.OnFriendAdded -= OnFriendAdded;
        VLRequestManager.Instance.OnNewRequestReceived -= OnNewRequestRecieved;
        VLRequestManager.Instance.OnRequestResponseReceived -= OnRequestResponseReceived;
    }

    protected override float HeaderHeight => kHeader;
    protected override float GetRowHeight(Data row) => kRow;

    protected override Cell? MakeRow(Data row)
    {
        if (row is not PlayerRowData person) return null;
        var cell = Take<LobbyPersonCellView>(person.IsSpectator ? mSpectatorRow : mPlayerRow, "Here" + person.DisplayName);
        cell.SetData(person);
        return cell;
    }

    protected override void LoadData(bool shouldResetScrollPos)
    {
        data = [];
        var people = QZ.UI.FriendChatUtil.GetPlayersInLobbySortedByUnknownToFriends(mLobbySpectators);
        if (ShowsPlayers) Add("PLAYERS", people.FindAll(person => !person.IsSpectator));
        if (ShowsSpectators) Add("SPECTATORS", people.FindAll(person => person.IsSpectator));
        mEmpty.Active = data.Count == 0;
        Reload(shouldResetScrollPos);
    }

    void Add(string header, List<PlayerRowData> people)
    {
        if (people.Count == 0) return;
        data.Add(new HeaderData { Header = ScriptLocalization.Get(header) });
        data.AddRange(people);
        data.Add(new FooterData());
    }

    void OnCame(ActorAddedEventArgs e) => ReloadSoon();
    void OnLeft(ActorRemovedEventArgs e) => ReloadSoon();
    void OnFriendAdded(VLFriend friend) => ReloadSoon();
    void OnNewRequestRecieved(VLRequest request) => ReloadSoon();
    void OnRequestResponseReceived(VLRequest request, bool didAccept) => ReloadSoon();

    static void FetchSpectatorsList() => GameManager.GetInstance().SFS.ListSpectators();

    void OnRoomEvent(string sender, CoreEvent? told)
    {
        if (told is SpectatorsListEvent list)
        {
            mLobbySpectators = list.Spectators ?? [];
            ReloadSoon();
        }
        if (told is PlayerJoinedEvent or PlayerLeftEvent) ReloadSoon();
    }
}
