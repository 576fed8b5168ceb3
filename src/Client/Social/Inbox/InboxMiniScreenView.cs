using Client;
using QZ.UI.Friends;

namespace QZ.UI.Inbox;

/// <summary>Panel with the invitations to matches. Slides in from the left, and out again when an invitation is accepted.</summary>
/// <remarks>Not in use.</remarks>
public sealed class InboxMiniScreenView : LobbySidePopUp
{
    [Field] GameRequestListView mInvites = null!;
    [Field] Button mBack = null!;

    public override void OnSetup() => mBack.Tapped += Hide;

    public override void OnPush(Data data)
    {
        PushFinished();
        QZ_GameEventHandler.Instance().OnInboxOpened?.Invoke();
        Show();
        mInvites.Init(Hide);
        // Notifications of invitations belong to the chat type, too.
        InAppNotificationHandler.Instance.RemoveQueuedNotificationOfType(InAppNotificationUIType.eChat);
    }
}
