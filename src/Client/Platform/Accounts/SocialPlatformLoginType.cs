namespace Client;

/// <summary>Whether a player signed in to a platform automatically or on request.</summary>
public enum SocialPlatformLoginType { NONE, AUTO, USER_REQUEST }
