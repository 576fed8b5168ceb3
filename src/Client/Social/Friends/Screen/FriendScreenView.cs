using System.Globalization;
using Client;

namespace QZ.UI.Friends;

/// <summary>The screen with the player's friends and invitations to matches, drawn as a doll's house.</summary>
public sealed class FriendScreenView : RequestTabsScreen
{
    const int kInvitesTab = 1;

    [Field] FriendTabView mFriends = null!;
    [Field] List<Label> mCounts = [];

    /// <summary>Two figures of the local player: beside the house, and in the room that is shown if the player has no friends yet.</summary>
    [Field] Skeleton mMe = null!, mHost = null!;

    /// <summary>Opens the screen in place of the current one.</summary>
    /// <param name="atRequests">True to begin with the friend requests, false to begin with the friends.</param>
    public static void Open(bool atRequests = false)
    {
        var input = new FriendScreenInputData { SubTabIndex = atRequests ? FriendScreenInputData.kRequestsTab : 0 };
        UIManager.Instance.QueuePush(ScreenId.FriendsScreenId, new() { ["data"] = input }, shouldHideCurrentScreen: true);
    }

    public override void OnPush(Data data)
    {
        base.OnPush(data);
        GameManager.GetInstance().SetInitialPlayerAvatar(mMe, "wave_hand", loop: true);
        GameManager.GetInstance().SetInitialPlayerAvatar(mHost, "wave_hand", loop: true);
    }

    protected override void OnStartTabOpened()
    {
        if (m_tabGroup.GetSelectedTabIndex() != kInvitesTab) mFriends.SelectTab(mInputData?.SubTabIndex ?? 0);
    }

    protected override void CheckAndShowNotificationBadge()
    {
        int[] waiting = [Requests.ReceivedFriendRequests.Count, Requests.ReceivedMatchRequests.Count];
        for (int i = 0; i < m_tabGroup.GetTabCount(); i++)
        {
            mCounts[i].Text = waiting[i].ToString(CultureInfo.InvariantCulture);
            bool isOpen = i == m_tabGroup.GetSelectedTabIndex();
            m_tabGroup.SetTabNotificationBadge(i, isOpen ? 0 : waiting[i]);
        }
    }
}
