/*
 * Ties the images, the search text and the tabs to skin entries, which the inherited ApplySkin
 * uses.
 */
namespace Client;

/// <summary>Applies the skin to the screen for inviting friends.</summary>
public sealed class FriendInviteScreenSkinner : UISkinner
{
    [Look("FriendInviteScreenSkinnerData.MainBg")] Graphic? mainBg;
    [Look("FriendInviteScreenSkinnerData.SerachPlayerBG")] Graphic? searchBg;
    [Look("FriendInviteScreenSkinnerData.OverlayBg")] Graphic? overlayBg;
    [Look("FriendInviteScreenSkinnerData.SearchText")] Label? searchText;
    [Look("FriendInviteScreenSkinnerData.tabGroup")] TabGroup? tabGroup;
}
