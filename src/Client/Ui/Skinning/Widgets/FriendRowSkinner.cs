namespace Client;

/// <summary>Applies the skin to a row in the list of friends.</summary>
public sealed class FriendRowSkinner : UISkinner
{
    [Look("FriendScreenSkinnerData.RowBg")] Graphic? m_RowBg;
    [Look("FriendScreenSkinnerData.PlayerAvatarBg")] Graphic? m_playerAvatarBg;
    [Look("FriendScreenSkinnerData.PlayerNameText")] Label? m_playerNameText;
    [Look("FriendScreenSkinnerData.PlayerIdText")] Label? m_playerIdText;
    [Look("FriendScreenSkinnerData.StatusText")] Label? m_statusText;
    [Look("FriendScreenSkinnerData.PlayerIqText")] Label? m_playerIqText;
}
