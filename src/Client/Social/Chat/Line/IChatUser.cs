using Client;

namespace Tarsel.Chat;

/// <summary>A member of a channel.</summary>
public interface IChatUser
{
    string Name { get; set; }
    string UserId { get; }
    OnlineStatus UserOnlineStatus { get; set; }
}
