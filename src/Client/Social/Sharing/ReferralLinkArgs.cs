namespace Client;

/// <summary>Asks for a link that wins a friend. The callback hears the success and the link.</summary>
public readonly record struct ReferralLinkArgs(ReferralType referralType, SocialMediaShareSource shareSource, Action<bool, string> callback);
