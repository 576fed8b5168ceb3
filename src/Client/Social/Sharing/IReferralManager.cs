using Tarsel.Core;

namespace Client;

/// <summary>Creates referral links, and announces friends who have joined through them.</summary>
public interface IReferralManager
{
    void GetReferralShareLink(ReferralLinkArgs args);

    /// <summary>Called when the server reports a friend who has joined. Each friend is announced only once.</summary>
    void FriendJoined(VLDeeplinkData friend);
}
