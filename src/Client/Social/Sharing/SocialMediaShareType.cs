namespace Client;

/// <summary>The parts of an invitation that are shared: all, only the text with its link, or mainly the image.</summary>
public enum SocialMediaShareType { General, ShareLink, ShareImage }
