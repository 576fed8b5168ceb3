namespace Client;

/// <summary>Dresses the referral of friends in the skin's looks.</summary>
public sealed class ReferFriendSkinner : UISkinner
{
    [Look("ReferFriendSkinnerData.CopyIcon")] Graphic? copyIcon;
    [Look("ReferFriendSkinnerData.ShareIcon")] Graphic? shareIcon;
    [Look("ReferFriendSkinnerData.TwitterIcon")] Graphic? twitterIcon;
    [Look("ReferFriendSkinnerData.DiscordIcon")] Graphic? discordIcon;
    [Look("ReferFriendSkinnerData.InstaIcon")] Graphic? instagramIcon;
    [Look("ReferFriendSkinnerData.WhatssupIcon")] Graphic? whatssupIcon;
    [Look("ReferFriendSkinnerData.HeaderFont")] Label? headerTxt;
}
