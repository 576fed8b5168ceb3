using Client;
using QZ_MiniTasks;
using Quorrels.UI.Screens;
using Tarsel.Analytics;

namespace QZ.UI.Friends;

/// <summary>Button that opens the friends screen, or the friend requests if there are any.</summary>
public sealed class FriendsButton : Component
{
    [Field] CustomButtonView mButton = null!;

    protected override void OnFirstFrame()
    {
        mButton.Init(text: "", AudioClipHandler.ClickDefault, OnFriendBtnClicked);
        // Updates ReceivedFriendRequests, so that a tap opens the requests if there are any.
        VLRequestManager.Instance.GetFriendRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, callback: null);
    }

    static void OnFriendBtnClicked()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        bool hasRequests = VLRequestManager.Instance.ReceivedFriendRequests.Count > 0;
        Fader.ChangeBehind(() => FriendScreenView.Open(atRequests: hasRequests));
        QZGameAnalyticsDataHandler.LogUIInteractionEvent("Click", "Home_Screen", "Friends", "Home_Screen_UI");
    }
}
