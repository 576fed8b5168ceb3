using Client;

namespace VelMora.UI;

/// <summary>The post room: a letter box each for the game's messages, friend requests and invitations.</summary>
public sealed class InboxScreen : RequestTabsScreen
{
    const int kFriends = 1, kGames = 2;

    protected override void CheckAndShowNotificationBadge()
    {
        int chosen = m_tabGroup.GetSelectedTabIndex();
        m_tabGroup.SetTabNotificationBadge(kFriends, chosen == kFriends ? 0 : Requests.ReceivedFriendRequests.Count);
        m_tabGroup.SetTabNotificationBadge(kGames, chosen == kGames ? 0 : Requests.ReceivedMatchRequests.Count);
    }
}
