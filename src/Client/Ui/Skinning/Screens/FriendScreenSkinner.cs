namespace Client;

/// <summary>Applies the skin to the friends screen.</summary>
public sealed class FriendScreenSkinner : UISkinner
{
    [Look("FriendScreenSkinnerData.MainBg")] Graphic? m_mainBg;
    [Look("FriendScreenSkinnerData.HdrText")] Label? m_ScreenHdrText;
}
