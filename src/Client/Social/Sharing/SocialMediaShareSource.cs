namespace Client;

/// <summary>Ways of sharing an invitation.</summary>
public enum SocialMediaShareSource { Whatsapp = 1, FacebookMessenger, Instagram, SnapChat, Others, CopyLink, Youtube, Discord, Facebook, Twitter, None }
