using Tarsel.Core;

namespace Client;

/// <summary>Wins friends for the player.</summary>
public interface IReferralManager
{
    void GetReferralShareLink(ReferralLinkArgs args);

    /// <summary>The server has told it; each friend is announced once.</summary>
    void FriendJoined(VLDeeplinkData friend);
}
