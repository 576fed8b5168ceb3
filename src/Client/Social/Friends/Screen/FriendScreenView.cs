using System.Collections;
using System.Globalization;
using Client;

namespace QZ.UI.Friends;

/// <summary>The dolls' house in which the player's friends live: friends on one side, invitations to games on the other.</summary>
public sealed class FriendScreenView : PopUp
{
    const int kInvites = 1;

    [Field] TabGroup m_tabGroup = null!;
    [Field] FriendTabView mFriends = null!;
    [Field] Button m_backBtn = null!;
    [Field] List<Label> mCounts = [];
    [Field] Skeleton mMe = null!, mHost = null!;

    FriendScreenInputData? mInputData;

    static VLRequestManager Requests => VLRequestManager.Instance;

    public override void OnSetup()
    {
        m_tabGroup.Init((_, _) => CheckAndShowNotificationBadge());
        m_backBtn.Tapped += OnBackBtnTap;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        if (data.TryGet("data", out object? input)) mInputData = input as FriendScreenInputData;
        InAppNotificationHandler.Instance.RemoveQueuedNotificationOfType(InAppNotificationUIType.eFriend);
        QZPopUpManager.Instance?.HideInAppNotification();
        QZ_GameEventHandler.Instance().OnFriendsScreenOpened?.Invoke();
        GameManager.GetInstance().SetInitialPlayerAvatar(mMe, "wave_hand", true);
        GameManager.GetInstance().SetInitialPlayerAvatar(mHost, "wave_hand", true);
        Run(Begin());
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        Requests.OnNewRequestReceived += OnRequestsChanged;
        Requests.OnRequestResponseSent += OnRequestAnswered;
        Requests.OnMatchRequestsExpired += CheckAndShowNotificationBadge;
    }

    protected override void OnDisabled()
    {
        Requests.OnNewRequestReceived -= OnRequestsChanged;
        Requests.OnRequestResponseSent -= OnRequestAnswered;
        Requests.OnMatchRequestsExpired -= CheckAndShowNotificationBadge;
    }

    /// <summary>The tabs join their strip in their first frame.</summary>
    IEnumerator Begin()
    {
        while (m_tabGroup.GetTabCount() == 0) yield return null;
        yield return null;
        m_tabGroup.ResetTab();
        m_tabGroup.SelectTab(mInputData?.TabIndex ?? 0);
        if (m_tabGroup.GetSelectedTabIndex() != kInvites) mFriends.SelectTab(mInputData?.SubTabIndex ?? 0);
    }

    void CheckAndShowNotificationBadge()
    {
        int[] waiting = [Requests.ReceivedFriendRequests.Count, Requests.ReceivedMatchRequests.Count];
        for (int i = 0; i < m_tabGroup.GetTabCount(); i++)
        {
            mCounts[i].Text = waiting[i].ToString(CultureInfo.InvariantCulture);
            m_tabGroup.SetTabNotificationBadge(i, i == m_tabGroup.GetSelectedTabIndex() ? 0 : waiting[i]);
        }
    }

    void OnRequestsChanged(VLRequest request) => CheckAndShowNotificationBadge();

    void OnRequestAnswered(VLRequest request, bool didAccept) => Schedule(CheckAndShowNotificationBadge, 0);

    void OnBackBtnTap() => Fader.Behind(() =>
    {
        UIManager.Instance.CloseScreenById(id.name);
        // an event's checklist leads here too, and back to the event
        if (UIManager.Instance.GetTopScreen() is not QZ_UIScreens.EventSeasonDetailScreen) WayBack.ToMenu();
    });
}
