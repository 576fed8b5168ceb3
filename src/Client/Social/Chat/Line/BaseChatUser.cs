using Client;
using Protocol;

namespace Tarsel.Chat;

/// <summary>A reader of a channel, as the chat line tells of him.</summary>
public sealed class BaseChatUser(string userId) : IChatUser, IChatUserDetails
{
    public string UserId { get; } = userId;

    /// <summary>As he signs what he says.</summary>
    public string Name { get; set; } = "";
    public OnlineStatus UserOnlineStatus { get; set; }
    public long LastSignInTime { get; set; }
    public string StatusMsg { get; set; } = "";
    public IReadOnlyDictionary<string, object?> StatusDetails { get; set; } = new Dictionary<string, object?>();

    public void SetOnlineStatus(OnlineStatus onlineStatus, string statusMsg)
    {
        (UserOnlineStatus, StatusMsg) = (onlineStatus, statusMsg);
        StatusDetails = Json.ReadObject(statusMsg) ?? [];
    }
}
