namespace Client;

/// <summary>Request for a referral link. The callback gets the success and the link.</summary>
public readonly record struct ReferralLinkArgs(ReferralType referralType, SocialMediaShareSource shareSource, Action<bool, string> callback);
