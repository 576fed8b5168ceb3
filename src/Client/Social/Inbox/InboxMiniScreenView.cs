using Client;
using QZ.UI.Friends;

namespace QZ.UI.Inbox;

/// <summary>The invitations to games on a panel that slides in from the left, and out again with the first that is followed.</summary>
/// <remarks>Nothing opens it: players find their invitations in <see cref="VelMora.UI.InboxScreen"/>.</remarks>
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
        InAppNotificationHandler.Instance.RemoveQueuedNotificationOfType(InAppNotificationUIType.eChat);
    }
}
