using Tarsel.Core;

namespace Client;

/// <summary>Wins friends for the player.</summary>
public interface IReferralManager
{
    void GetReferralShareLink(ReferralLinkArgs args);

    /// <summary>The chat tells it, and the push line; each friend is announced once.</summary>
    void FriendJoined(VLDeeplinkData friend);
}
