using Client;
using Tarsel.Core;
using VelMora.Core;

namespace VelMora.Utilities;

/// <summary>Opens the game's pages on social networks.</summary>
public static class SocialFollowUtility
{
    /// <summary>Address of the game's page; empty if there is none.</summary>
    public static string GetFollowWebUrl(SocialMediaShareSource source) =>
        SocialPageManager.GetInstance().FollowPages.Find(page => page.ShareSource == source)?.PageUrl ?? "";

    public static void FollowSocialPage(SocialMediaShareSource source)
    {
        if (GetFollowWebUrl(source) is { Length: > 0 } page) DeeplinkManager.Open(page);
    }
}
