using Client;
using Tarsel.Core;
using VelMora.Core;

namespace VelMora.Utilities;

/// <summary>Leads to the game's own page on a network, as far as the social page names one.</summary>
public static class SocialFollowUtility
{
    /// <summary>Empty where there is none.</summary>
    public static string GetFollowWebUrl(SocialMediaShareSource source) =>
        SocialPageManager.GetInstance().FollowPages.Find(page => page.ShareSource == source)?.PageUrl ?? "";

    public static void FollowSocialPage(SocialMediaShareSource source)
    {
        if (GetFollowWebUrl(source) is { Length: > 0 } page) DeeplinkManager.Open(page);
    }
}
