using System.Collections;

namespace Client;

/// <summary>Base class for screens with tabs that have badges for open requests.</summary>
public abstract class RequestTabsScreen : PopUp
{
    [Field] protected TabGroup m_tabGroup = null!;
    [Field] Engine.Button m_backBtn = null!;

    protected FriendScreenInputData? mInputData;

    protected static VLRequestManager Requests => VLRequestManager.Instance;

    public override void OnSetup()
    {
        m_tabGroup.Init((_, _) => CheckAndShowNotificationBadge());
        m_backBtn.Tapped += OnBackBtnTap;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Open(data);
    }

    /// <summary>Called when the screen is to be opened while it is open already, for example by a notification that leads to another tab.</summary>
    public override void OnRefresh(Data data)
    {
        if (data.ContainsKey("data")) Open(data);
    }

    public override void OnPop() => PopFinished();

    void Open(Data data)
    {
        data.TryGet("data", out object? input);
        mInputData = input as FriendScreenInputData;
        InAppNotificationHandler.Instance.RemoveQueuedNotificationOfType(InAppNotificationUIType.eFriend);
        QZPopUpManager.Instance?.HideInAppNotification();
        Run(Begin());
    }

    protected override void OnEnabled()
    {
        Requests.OnNewRequestReceived += OnRequest;
        Requests.OnRequestResponseSent += OnAnswer;
        Requests.OnRequestResponseReceived += OnAnswer;
        Requests.OnMatchRequestsExpired += CheckAndShowNotificationBadge;
        GameActionManager.FriendActions.OnFriendAdded += OnFriendAdded;
    }

    protected override void OnDisabled()
    {
        Requests.OnNewRequestReceived -= OnRequest;
        Requests.OnRequestResponseSent -= OnAnswer;
        Requests.OnRequestResponseReceived -= OnAnswer;
        Requests.OnMatchRequestsExpired -= CheckAndShowNotificationBadge;
        GameActionManager.FriendActions.OnFriendAdded -= OnFriendAdded;
    }

    protected abstract void CheckAndShowNotificationBadge();

    /// <summary>Called when the screen has opened the tab that it begins with, but not when the player selects another one.</summary>
    protected virtual void OnStartTabOpened()
    {
    }

    /// <summary>Opens the tab that the screen begins with. Waits for the tabs to register with their group, which they do in their first frame.</summary>
    IEnumerator Begin()
    {
        while (m_tabGroup.GetTabCount() == 0) yield return null;
        // Gives the other tabs a frame to register, too.
        yield return null;
        m_tabGroup.ResetTab();
        m_tabGroup.SelectTab(mInputData?.TabIndex ?? 0);
        OnStartTabOpened();
    }

    void OnRequest(VLRequest request) => CheckAndShowNotificationBadge();
    void OnFriendAdded(VLFriend friend) => CheckAndShowNotificationBadge();
    // The request is removed, or marked as answered, right after this event.
    void OnAnswer(VLRequest request, bool didAccept) => Schedule(CheckAndShowNotificationBadge, after: 0);

    void OnBackBtnTap() => Fader.ChangeBehind(() => WayBack.From(id));
}
