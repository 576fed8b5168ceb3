namespace Client;

/// <summary>Through what a player signs in; numbered like the messages' type.</summary>
public enum VLProfileType
{
    DEVICE = 0,
    PHONE = 1,
    EMAIL = 2,
    FACEBOOK = 3,
    GOOGLEPLAYER = 4,
    GAMECENTER = 5,
    IOS_DEVICE = 6,
    ANDROID_DEVICE = 7,
    APPLE_ID = 8,
}
