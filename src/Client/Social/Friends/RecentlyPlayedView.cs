/*
 * Lists the players met in recent matches, with current data for those who are friends. Enabling
 * the view runs Fetch, which asks the server to describe the stored ids and keeps the answer in
 * mPlayers. LoadData builds the rows from mPlayers alone, so it can run again without a new
 * request.
 */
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

    /// <summary>
    /// The header is added only together with players, so an empty list shows nothing but mEmpty.
    /// </summary>
    protected override void LoadData(bool shouldResetScrollPos)
    {
        data = [];
        mEmpty.Active = mPlayers.Count == 0;
        if (mPlayers.Count > 0)
        {
            data.Add(new HeaderData { Header = ScriptLocalization.Get("RECENTLY_PLAYED") });
            data.AddRange(mPlayers.Select(RowOf));
        }
        Reload(shouldResetScrollPos);
    }

    /// <summary>The row of a player, with current data if they are a friend.</summary>
    static FriendListRowData RowOf(FriendListRowData player)
    {
        // Looked up at each load and not stored in mPlayers, so a player who is no longer a friend
        // falls back to the fetched data.
        VLFriend? friend = VLFriendManager.Instance.GetOstraFriendWithId(player.FriendId);
        return friend != null ? new FriendListRowData(friend, sectionIndex: 0) : player;
    }

    void Fetch()
    {
        string[] ids = RecentPlayers.Ids;
        mEmpty.Active = false;
        if (ids.Length == 0)
        {
            LoadData(shouldResetScrollPos: true);
            return;
        }
        ShowState(isLoading: mPlayers.Count == 0);
        // The server ignores the purpose.
        VLSDKManager.Instance.DescribePlayers(VLConstants.ClientGameId, VLSDKManager.PlayerId, purpose: 0, ids, answer =>
        {
            // The answer can arrive after the view is gone.
            if (!this.IsAlive()) return;
            var known = answer.IsSuccess ? answer.Response : null;
            // If the request fails, the players fetched before stay on the list.
            bool hasNothingToShow = known == null && mPlayers.Count == 0;
            ShowState(isLoading: false, hasFailed: hasNothingToShow);
            if (hasNothingToShow) return;
            if (known != null)
            {
                // Going through ids, not the dictionary, keeps the players of the last match first
                // and drops ids that the server did not describe. With ids A, B, C and answers for
                // C and A, the list is A, C.
                var described = ids.Where(known.ContainsKey).Select(id => known[id]);
                mPlayers = [.. described.Select(player => new FriendListRowData(player.Player) { PlayerDescription = player.DescriptionList })];
            }
            LoadData(shouldResetScrollPos: true);
        });
    }

    void OnFriendAdded(VLFriend friend) => ReloadSoon();
}
