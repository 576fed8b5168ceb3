namespace Client;

/// <summary>Dresses the social links in the skin's looks.</summary>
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
