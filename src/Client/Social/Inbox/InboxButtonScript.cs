using Client;
using Quorrels.UI.Screens;

namespace VelMora.UI;

/// <summary>Button that opens the inbox.</summary>
public sealed class InboxButtonScript : Engine.Component
{
    [Engine.Field] CustomButtonView mButton = null!;

    /// <summary>Number of invitations to matches, or of unread messages if there is no invitation. Invitations come first, since they soon expire.</summary>
    public static int UnreadCount
    {
        get
        {
            int invitations = VLRequestManager.Instance.ReceivedMatchRequests.Count;
            if (invitations > 0) return invitations;
            var messages = (VLSDKManager.Instance.PlayerInboxManager as InboxManager)?.Messages;
            return messages?.Count(message => !message.Read) ?? 0;
        }
    }

    protected override void OnFirstFrame()
    {
        mButton.Init(text: "", QZ_MiniTasks.AudioClipHandler.ClickDefault, OnInboxBtnClicked);
        VLRequestManager.Instance.GetMatchRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, callback: null);
        FeatchMessages();
    }

    static void OnInboxBtnClicked()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) ScreenButton.Open(ScreenId.InboxScreenId, hideCurrent: true);
    }

    static void FeatchMessages() => Engine.App.Forget(VLSDKManager.Instance.PlayerInboxManager.FetchMessages());
}
