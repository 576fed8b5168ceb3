/*
 * Holds plain data about one user, filled in through the setters, as GamesPlatform does for each
 * friend, and read through the properties.
 */
using Client;

namespace Tarsel.GameHub;

/// <summary>A user of a platform.</summary>
public class GameHubUserProfile
{
    /// <summary>
    /// Texts start empty, so a value that was not set reads as "" and not as null.
    /// </summary>
    string m_UserName = "", m_ID = "", m_avatarUrl = "", m_gameID = "";
    bool m_IsFriend;
    OnlineStatus m_State;
    /// <summary>
    /// Null until SetImage supplies a picture; setting the avatar's address loads nothing.
    /// </summary>
    Texture? m_Image;

    public string userName => m_UserName;
    public string id => m_ID;
    public string gameId => m_gameID;
    public bool isFriend => m_IsFriend;
    public OnlineStatus state => m_State;
    public Texture? image => m_Image;
    public string GetAvatarUrl() => m_avatarUrl;

    public void SetUserName(string value) => m_UserName = value;
    public void SetUserID(string value) => m_ID = value;
    public void SetUserGameID(string value) => m_gameID = value;
    public void SetImage(Texture? value) => m_Image = value;
    public void SetIsFriend(bool value) => m_IsFriend = value;
    public void SetState(OnlineStatus value) => m_State = value;
    public void SetAvatarUrl(string value) => m_avatarUrl = value;
}
