namespace Client;

/// <summary>Ways of sharing an invitation. Some also stand for the game's pages on social networks.</summary>
public enum SocialMediaShareSource { Whatsapp = 1, FacebookMessenger, Instagram, SnapChat, Others, CopyLink, Youtube, Discord, Facebook, Twitter, None }
