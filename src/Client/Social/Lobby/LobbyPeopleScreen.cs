using Protocol.Rooms;

namespace Client;

/// <summary>Everybody else in my lobby: players, then spectators; strangers before friends.</summary>
public sealed class LobbyPeopleScreen : LobbySidePopUp, IListSource
{
    const float kRowHeight = 140;

    [Field] ScrollList mList = null!;
    [Field] Template mPlayerRow = null!, mSpectatorRow = null!;
    [Field] Node mEmpty = null!;
    [Field] Button mClose = null!;

    List<PlayerRowData> mRows = [];

    public override void OnSetup() => mClose.Tapped += Hide;

    public override void OnPush(Data data)
    {
        PushFinished();
        mList.Source = this;
        Load();
        Show();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        EventManager.AddEventListener<ActorAddedEventArgs>(OnCame);
        EventManager.AddEventListener<ActorRemovedEventArgs>(OnLeft);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EventManager.RemoveEventListener<ActorAddedEventArgs>(OnCame);
        EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnLeft);
    }

    public int GetNumberOfCells(ScrollList list) => mRows.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kRowHeight;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var cell = (LobbyPersonCellView)list.GetCell(mRows[dataIndex].Player.IsSpectator() ? mSpectatorRow : mPlayerRow);
        cell.SetData(mRows[dataIndex]);
        return cell;
    }

    void OnCame(ActorAddedEventArgs e) => Load();
    void OnLeft(ActorRemovedEventArgs e) => Load();

    void Load()
    {
        var room = Game.GameData.State;
        mRows =
        [
            .. from person in room.Players().Concat(room.SpectatorPlayers())
               where !person.IsMe()
               let row = new PlayerRowData(person)
               orderby person.IsSpectator(), row.Friend != null, person.Avatar()?.DisplayName
               select row,
        ];
        mEmpty.Active = mRows.Count == 0;
        mList.Reload();
    }
}
