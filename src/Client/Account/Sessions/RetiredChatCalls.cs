/*
 * Keeps chat methods callable on VLSDK and VLSDKManager, though a call compiles and then ends in a
 * NotImplementedException; the VLSDKManager methods go through its SDK property first.
 */
namespace Client;

/// <summary>Former chat calls of the account services. The chat connection has replaced them, so they all throw an exception.</summary>
public static class RetiredChatCalls
{
    /// <summary>
    /// Creates a new exception at each access, so that every throw has its own stack trace instead
    /// of sharing one object.
    /// </summary>
    static NotImplementedException Retired => new("The chat connection has replaced this call");

    extension(VLSDK sdk)
    {
        public void Login(string friendId) => throw Retired;
        public void Disconnect() => throw Retired;
        public void GoOnline(bool isVisible) => throw Retired;
        public void UpdateOnlineState(OnlineStatus state) => throw Retired;
        public void UpdateStatus(string state) => throw Retired;
        public void SendPrivateMessage(string senderId, string friendId, string message) => throw Retired;
        public void SendGroupMessage(string roomId, string message) => throw Retired;
        public void MuteFriend(string friendId) => throw Retired;
        public void BlockFriend(string friendId) => throw Retired;
    }

    extension(VLSDKManager facade)
    {
        public void MuteFriend(string friendId) => facade.SDK.MuteFriend(friendId);
        public void BlockFriend(string friendId) => facade.SDK.BlockFriend(friendId);
    }
}
