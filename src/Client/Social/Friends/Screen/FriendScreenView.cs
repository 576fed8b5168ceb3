using System.Globalization;
using Client;

namespace QZ.UI.Friends;

/// <summary>The dolls' house in which the player's friends live: friends on one side, invitations to games on the other.</summary>
public sealed class FriendScreenView : RequestTabsScreen
{
    const int kInvites = 1;

    [Field] FriendTabView mFriends = null!;
    [Field] List<Label> mCounts = [];
    [Field] Skeleton mMe = null!, mHost = null!;

    /// <summary>In place of the screen in front.</summary>
    /// <param name="atRequests">At those who ask to be friends; else at the friends.</param>
    public static void Open(bool atRequests = false) => UIManager.Instance.QueuePush(ScreenId.FriendsScreenId,
        new() { ["data"] = new FriendScreenInputData { SubTabIndex = atRequests ? FriendScreenInputData.kRequestsTab : 0 } }, shouldHideCurrentScreen: true);

    public override void OnPush(Data data)
    {
        base.OnPush(data);
        GameManager.GetInstance().SetInitialPlayerAvatar(mMe, "wave_hand", true);
        GameManager.GetInstance().SetInitialPlayerAvatar(mHost, "wave_hand", true);
    }

    protected override void OnTabSelected()
    {
        if (m_tabGroup.GetSelectedTabIndex() != kInvites) mFriends.SelectTab(mInputData?.SubTabIndex ?? 0);
    }

    protected override void CheckAndShowNotificationBadge()
    {
        int[] waiting = [Requests.ReceivedFriendRequests.Count, Requests.ReceivedMatchRequests.Count];
        for (int i = 0; i < m_tabGroup.GetTabCount(); i++)
        {
            mCounts[i].Text = waiting[i].ToString(CultureInfo.InvariantCulture);
            m_tabGroup.SetTabNotificationBadge(i, i == m_tabGroup.GetSelectedTabIndex() ? 0 : waiting[i]);
        }
    }
}
