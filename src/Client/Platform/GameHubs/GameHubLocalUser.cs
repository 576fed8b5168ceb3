/*
 * Adds a friend list and a sign-in flag to a user profile; a new user starts with no friends and
 * not authenticated.
 */
namespace Tarsel.GameHub;

/// <summary>The user who is signed in to a platform on this computer.</summary>
public sealed class GameHubLocalUser : GameHubUserProfile
{
    GameHubUserProfile[] m_Friends = [];
    bool m_Authenticated;

    public GameHubLocalUser(string playerId, string playerName)
    {
        SetUserID(playerId);
        SetUserName(playerName);
    }

    /// <summary>
    /// Both users then share one friends array, so replacing an element in it shows in both.
    /// </summary>
    public GameHubLocalUser(GameHubLocalUser user) : this(user.id, user.userName)
    {
        SetState(user.state);
        SetFriends(user.friends);
        SetAuthenticated(user.authenticated);
    }

    public GameHubUserProfile[] friends => m_Friends;
    public bool authenticated => m_Authenticated;

    public void SetFriends(GameHubUserProfile[] value) => m_Friends = value;
    public void SetAuthenticated(bool value) => m_Authenticated = value;
}
