using Client;
using Protocol;

namespace Tarsel.Chat;

/// <summary>A member of a channel, with the status last received.</summary>
public sealed class BaseChatUser(string userId) : IChatUser, IChatUserDetails
{
    public string UserId { get; } = userId;

    /// <summary>Name in the user's last message; empty if it isn't known.</summary>
    public string Name { get; set; } = "";
    public OnlineStatus UserOnlineStatus { get; set; }
    public long LastSignInTime { get; set; }
    public string StatusMsg { get; set; } = "";
    public IReadOnlyDictionary<string, object?> StatusDetails { get; set; } = new Dictionary<string, object?>();

    public void SetOnlineStatus(OnlineStatus onlineStatus, string statusMsg)
    {
        UserOnlineStatus = onlineStatus;
        StatusMsg = statusMsg;
        StatusDetails = Json.ReadObject(statusMsg) ?? [];
    }
}
