namespace Client;

/// <summary>Applies the skin to the screen for referring the game to friends.</summary>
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
