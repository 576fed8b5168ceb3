namespace Client;

/// <summary>What of an invitation is shared: all of it, the words with their link alone, or above all the picture.</summary>
public enum SocialMediaShareType { General, ShareLink, ShareImage }
