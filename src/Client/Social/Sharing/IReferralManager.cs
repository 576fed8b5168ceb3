using Tarsel.Core;

namespace Client;

/// <summary>Creates referral links, and announces friends who have joined through them.</summary>
public interface IReferralManager
{
    void GetReferralShareLink(ReferralLinkArgs args);

    /// <summary>Called when the server reports a new friend who has followed the local player's invitation link. Announces each friend only once.</summary>
    void FriendJoined(VLDeeplinkData friend);
}
