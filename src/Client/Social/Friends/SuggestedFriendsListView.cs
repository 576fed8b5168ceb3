/*
 * Shows a scrolling list of suggestions, or a placeholder node if there are none. Enabling the
 * list clears the suggestions and calls LoadData, which copies them into the rows' data and
 * reloads; MakeRow then turns an entry into a cell.
 */
using Client;

namespace QZ.UI.Friends;

/// <summary>List of suggested friends. Always empty, since nothing fills it.</summary>
public sealed class SuggestedFriendsListView : SocialListView
{
    const float kRowHeight = 180;

    [Template] string mRow = "FriendRoomRow";
    [Field] Node mEmpty = null!;

    readonly List<FriendListRowData> mSuggestedFriends = [];

    protected override void OnEnabled()
    {
        mSuggestedFriends.Clear();
        LoadData(shouldResetScrollPos: true);
    }

    protected override float GetRowHeight(Data row) => kRowHeight;

    protected override Cell? MakeRow(Data row)
    {
        // Data of another type gets no cell.
        if (row is not FriendListRowData suggested) return null;
        var cell = Take<FriendCellViewRow>(mRow, "Suggested" + suggested.DisplayName);
        cell.SetData(suggested, _ => ReloadSoon());
        return cell;
    }

    protected override void LoadData(bool shouldResetScrollPos)
    {
        // A copy, so later changes to mSuggestedFriends show only after another LoadData.
        data = [.. mSuggestedFriends];
        mEmpty.Active = data.Count == 0;
        Reload(shouldResetScrollPos);
    }
}
