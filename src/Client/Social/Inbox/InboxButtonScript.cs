using Client;
using Quorrels.UI.Screens;

namespace VelMora.UI;

/// <summary>Button that opens the inbox.</summary>
public sealed class InboxButtonScript : Engine.Component
{
    [Engine.Field] CustomButtonView mButton = null!;

    /// <summary>Number of invitations to matches, which soon expire, or else of unread messages.</summary>
    public static int UnreadCount => VLRequestManager.Instance.ReceivedMatchRequests.Count is > 0 and var invited ? invited
        : (VLSDKManager.Instance.PlayerInboxManager as InboxManager)?.Messages?.Count(message => !message.Read) ?? 0;

    protected override void OnFirstFrame()
    {
        mButton.Init("", QZ_MiniTasks.AudioClipHandler.ClickDefault, OnInboxBtnClicked);
        VLRequestManager.Instance.GetMatchRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, null);
        FeatchMessages();
    }

    static void OnInboxBtnClicked()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) ScreenButton.Open(ScreenId.InboxScreenId, hideCurrent: true);
    }

    static void FeatchMessages() => Engine.App.Forget(VLSDKManager.Instance.PlayerInboxManager.FetchMessages());
}
