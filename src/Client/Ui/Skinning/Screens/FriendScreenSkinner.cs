namespace Client;

/// <summary>Dresses the friends in the skin's looks.</summary>
public sealed class FriendScreenSkinner : UISkinner
{
    [Look("FriendScreenSkinnerData.MainBg")] Graphic? m_mainBg;
    [Look("FriendScreenSkinnerData.HdrText")] Label? m_ScreenHdrText;
}
