namespace Client;

/// <summary>Request for a referral link. The callback receives true and the link, or false if it failed.</summary>
public readonly record struct ReferralLinkArgs(ReferralType referralType, SocialMediaShareSource shareSource, Action<bool, string> callback);
