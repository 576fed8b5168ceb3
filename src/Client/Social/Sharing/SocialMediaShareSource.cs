namespace Client;

/// <summary>Where an invitation is shared.</summary>
public enum SocialMediaShareSource { Whatsapp = 1, FacebookMessenger, Instagram, SnapChat, Others, CopyLink, Youtube, Discord, Facebook, Twitter, None }
