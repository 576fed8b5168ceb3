using Client;

namespace Tarsel.Chat;

/// <summary>Somebody who reads a channel.</summary>
public interface IChatUser
{
    string Name { get; set; }
    string UserId { get; }
    OnlineStatus UserOnlineStatus { get; set; }
}
