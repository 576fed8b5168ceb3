namespace Client;

/// <summary>Dresses the invitation of friends in the skin's looks.</summary>
public sealed class FriendInviteScreenSkinner : UISkinner
{
    [Look("FriendInviteScreenSkinnerData.MainBg")] Graphic? mainBg;
    [Look("FriendInviteScreenSkinnerData.SerachPlayerBG")] Graphic? searchBg;
    [Look("FriendInviteScreenSkinnerData.OverlayBg")] Graphic? overlayBg;
    [Look("FriendInviteScreenSkinnerData.SearchText")] Label? searchText;
    [Look("FriendInviteScreenSkinnerData.tabGroup")] TabGroup? tabGroup;
}
