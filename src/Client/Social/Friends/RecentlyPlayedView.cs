using Client;

namespace QZ.UI.Friends;

/// <summary>List of the players from the last matches, friends or not.</summary>
public sealed class RecentlyPlayedView : SocialListView
{
    const float kRowHeight = 180;

    [Template] string mRow = "FriendRoomRow";
    [Field] Node mEmpty = null!;

    List<FriendListRowData> mPlayers = [];

    protected override void OnEnabled()
    {
        GameActionManager.FriendActions.OnFriendAdded += OnFriendAdded;
        Fetch();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        GameActionManager.FriendActions.OnFriendAdded -= OnFriendAdded;
    }

    protected override float GetRowHeight(Data row) => kRowHeight;

    protected override Cell? MakeRow(Data row)
    {
        if (row is not FriendListRowData met) return null;
        var cell = Take<FriendCellViewRow>(mRow, "Met" + met.DisplayName);
        cell.SetData(met, _ => ReloadSoon());
        return cell;
    }

    protected override void LoadData(bool shouldResetScrollPos)
    {
        data = [];
        mEmpty.Active = mPlayers.Count == 0;
        if (mPlayers.Count > 0)
        {
            data.Add(new HeaderData { Header = ScriptLocalization.Get("RECENTLY_PLAYED") });
            data.AddRange(mPlayers.Select(player =>
                VLFriendManager.Instance.GetOstraFriendWithId(player.FriendId) is { } friend ? new FriendListRowData(friend, 0) : player));
        }
        Reload(shouldResetScrollPos);
    }

    void Fetch()
    {
        string[] ids = RecentPlayers.Ids;
        mEmpty.Active = false;
        if (ids.Length == 0)
        {
            LoadData(true);
            return;
        }
        ShowState(isLoading: mPlayers.Count == 0);
        VLSDKManager.Instance.DescribePlayers(VLConstants.ClientGameId, VLSDKManager.PlayerId, 0, ids, answer =>
        {
            if (!this.IsAlive()) return;
            var known = answer.IsSuccess ? answer.Response : null;
            ShowState(isLoading: false, hasFailed: known == null && mPlayers.Count == 0);
            if (known != null) mPlayers = [
                .. ids.Where(known.ContainsKey).Select(id => new FriendListRowData(known[id].Player) { PlayerDescription = known[id].DescriptionList })];
            if (known != null || mPlayers.Count > 0) LoadData(true);
        });
    }

    void OnFriendAdded(VLFriend friend) => ReloadSoon();
}
