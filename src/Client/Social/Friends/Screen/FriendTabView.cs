using System.Collections;
using System.Globalization;
using Client;
using Tarsel.Analytics;

namespace QZ.UI.Friends;

/// <summary>Tabs for friends, players of the last matches, and friend requests.</summary>
public sealed class FriendTabView : Component
{
    const int kFriends = 0, kRequests = FriendScreenInputData.kRequestsTab;

    [Field] TabGroup m_tabGroup = null!;
    [Field] Label mCount = null!;

    protected override void OnCreated() => m_tabGroup.Init((tab, _) => OnTabChanged(tab));

    protected override void OnEnabled()
    {
        VLRequestManager.Instance.OnNewRequestReceived += OnNewRequestRecieved;
        VLRequestManager.Instance.OnRequestResponseSent += OnRequestResponseSent;
        GameActionManager.FriendActions.OnFriendAdded += OnFriendAdded;
        FriendChatUtil.ResetAllPokeTimer();
        Run(ShowBadgeWhenReady());
    }

    protected override void OnDisabled()
    {
        VLRequestManager.Instance.OnNewRequestReceived -= OnNewRequestRecieved;
        VLRequestManager.Instance.OnRequestResponseSent -= OnRequestResponseSent;
        GameActionManager.FriendActions.OnFriendAdded -= OnFriendAdded;
    }

    public void SelectTab(int index) => Run(SelectWhenReady(index));

    /// <summary>Selects a tab once the tabs have registered with their group, which they do in their first frame.</summary>
    IEnumerator SelectWhenReady(int index)
    {
        while (m_tabGroup.GetTabCount() == 0) yield return null;
        // By now, at least one tab has registered. A frame later, all have.
        yield return null;
        // Opens the tab anew, even if it is selected already.
        m_tabGroup.ResetTab();
        m_tabGroup.SelectTab(index);
    }

    IEnumerator ShowBadgeWhenReady()
    {
        while (m_tabGroup.GetTabCount() == 0) yield return null;
        CheckForNotificationBadge();
    }

    void CheckForNotificationBadge()
    {
        int waiting = VLRequestManager.Instance.ReceivedFriendRequests.Count;
        mCount.Text = waiting.ToString(CultureInfo.InvariantCulture);
        bool isOpen = m_tabGroup.GetSelectedTabIndex() == kRequests;
        m_tabGroup.SetTabNotificationBadge(kRequests, isOpen ? 0 : waiting);
    }

    void OnTabChanged(int tab)
    {
        if (tab == kFriends) QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Friends_Tab_Join);
        CheckForNotificationBadge();
    }

    void OnNewRequestRecieved(VLRequest request) => CheckForNotificationBadge();
    // The request is marked as answered right after this event.
    void OnRequestResponseSent(VLRequest request, bool didAccept) => Schedule(CheckForNotificationBadge, after: 0);
    void OnFriendAdded(VLFriend friend) => CheckForNotificationBadge();
}
