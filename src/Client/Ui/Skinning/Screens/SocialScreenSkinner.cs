namespace Client;

/// <summary>Applies the skin to the screen with the social links.</summary>
public sealed class SocialScreenSkinner : UISkinner
{
    [Look("SocialScreenSkinnerData.MainBg")] Graphic? mainBg;
    [Look("SocialScreenSkinnerData.LikeIcon")] Graphic? likeIcon;
    [Look("SocialScreenSkinnerData.ShareIcon")] Graphic? shareIcon;
    [Look("SocialScreenSkinnerData.RateUsIcon")] Graphic? rateIcon;
    [Look("SocialScreenSkinnerData.HeaderFont")] Label? headerTxt;
    [Look("SocialScreenSkinnerData.IconFont")] Label? likeTxt;
    [Look("SocialScreenSkinnerData.IconFont")] Label? shareTxt;
    [Look("SocialScreenSkinnerData.IconFont")] Label? rateTxt;
    [Look("SocialScreenSkinnerData.tabGroup")] TabGroup? tabGroup;
}
