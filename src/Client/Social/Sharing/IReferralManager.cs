using Tarsel.Core;

namespace Client;

/// <summary>Creates referral links, and announces friends who have joined through them.</summary>
public interface IReferralManager
{
    void GetReferralShareLink(ReferralLinkArgs args);

    /// <summary>Called when the server reports a friend who has joined the game through the player's link. Announces each friend only once.</summary>
    void FriendJoined(VLDeeplinkData friend);
}
