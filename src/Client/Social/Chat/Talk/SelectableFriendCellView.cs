/*
 * Shows one friend in a list row and reports a tap on it. SetData stores the friend and the
 * callback, and the tap handler, which OnCreated attaches once, reads both only when the tap
 * comes. A row that is filled again therefore reports its latest friend, with no handler to
 * detach.
 */
using System.Globalization;
using Client;
using Protocol.Rooms.Classic;

namespace QZ.UI.Friends;

/// <summary>A friend in a list from which one is chosen, with the number of his unread lines.</summary>
public sealed class SelectableFriendCellView : BaseCellView
{
    [Field] Button mRow = null!;
    [Field] Node mSelected = null!;
    [Field] Node mDeselected = null!;
    [Field] Image mHero = null!;
    [Field] Label mName = null!;
    [Field] FriendOnlineStatus mDoing = null!;
    [Field] Node mUnread = null!;
    [Field] Label mCount = null!;

    VLFriend? mFriend;
    Action<VLFriend>? mChosen;

    protected override void OnCreated() => mRow.Tapped += () =>
    {
        // Until the first SetData there is no friend, and a tap does nothing.
        if (mFriend != null) mChosen?.Invoke(mFriend);
    };

    public void SetData(VLFriend friend, bool isChosen, int unread, Action<VLFriend> chosen)
    {
        (mFriend, mChosen) = (friend, chosen);
        (mSelected.Active, mDeselected.Active) = (isChosen, !isChosen);
        mName.Text = Label.Escape(friend.displayName);
        mDoing.SetOnlineStatusInUI(true, friend.CurrOnlineStatus);
        // The badge is hidden at 0, though the label's text is still written.
        mUnread.Active = unread > 0;
        mCount.Text = unread.ToString(CultureInfo.InvariantCulture);
        string hero = friend.gameDetails?.EquippedDict is { } worn ? Avatar.FromDictionary(worn).HeroId : "";
        if (GameManager.GetInstance().HeroManager?.BuildHeroConfigWithHeroId(hero) is { } config)
            IconManager.Instance.SetHeroIcon(mHero, config.HeroName, true);
    }
}
