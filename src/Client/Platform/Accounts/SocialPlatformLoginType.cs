namespace Client;

/// <summary>How it came that the player signed in to a platform.</summary>
public enum SocialPlatformLoginType { NONE, AUTO, USER_REQUEST }
