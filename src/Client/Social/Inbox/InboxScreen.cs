using Client;

namespace VelMora.UI;

/// <summary>The inbox, with tabs for messages, friend requests and invitations to matches.</summary>
public sealed class InboxScreen : RequestTabsScreen
{
    const int kFriendsTab = 1, kMatchesTab = 2;

    protected override void CheckAndShowNotificationBadge()
    {
        int selected = m_tabGroup.GetSelectedTabIndex();
        m_tabGroup.SetTabNotificationBadge(kFriendsTab, selected == kFriendsTab ? 0 : Requests.ReceivedFriendRequests.Count);
        m_tabGroup.SetTabNotificationBadge(kMatchesTab, selected == kMatchesTab ? 0 : Requests.ReceivedMatchRequests.Count);
    }
}
