using System.Collections;
using Client;

namespace VelMora.UI;

/// <summary>The post room: a letter box each for the game's messages, friend requests and invitations.</summary>
public sealed class InboxScreen : PopUp
{
    const int kFriends = 1, kGames = 2;

    [Engine.Field] TabGroup m_tabGroup = null!;
    [Engine.Field] Engine.Button m_backBtn = null!;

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
        mInputData = data.TryGet("data", out object? input) ? input as FriendScreenInputData : null;
        InAppNotificationHandler.Instance.RemoveQueuedNotificationOfType(InAppNotificationUIType.eFriend);
        QZPopUpManager.Instance?.HideInAppNotification();
        Run(Begin());
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        Requests.OnNewRequestReceived += OnRequest;
        Requests.OnRequestResponseSent += OnAnswer;
        Requests.OnMatchRequestsExpired += CheckAndShowNotificationBadge;
    }

    protected override void OnDisabled()
    {
        Requests.OnNewRequestReceived -= OnRequest;
        Requests.OnRequestResponseSent -= OnAnswer;
        Requests.OnMatchRequestsExpired -= CheckAndShowNotificationBadge;
    }

    /// <summary>The tabs join their strip in their first frame.</summary>
    IEnumerator Begin()
    {
        while (m_tabGroup.GetTabCount() == 0) yield return null;
        yield return null;
        m_tabGroup.ResetTab();
        m_tabGroup.SelectTab(mInputData?.TabIndex ?? 0);
    }

    void CheckAndShowNotificationBadge()
    {
        int chosen = m_tabGroup.GetSelectedTabIndex();
        m_tabGroup.SetTabNotificationBadge(kFriends, chosen == kFriends ? 0 : Requests.ReceivedFriendRequests.Count);
        m_tabGroup.SetTabNotificationBadge(kGames, chosen == kGames ? 0 : Requests.ReceivedMatchRequests.Count);
    }

    void OnRequest(VLRequest request) => CheckAndShowNotificationBadge();
    void OnAnswer(VLRequest request, bool didAccept) => Schedule(CheckAndShowNotificationBadge, 0);

    void OnBackBtnTap() => Fader.Behind(() =>
    {
        UIManager.Instance.CloseScreenById(id.name);
        WayBack.ToMenu();
    });
}
