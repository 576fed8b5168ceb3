namespace Client;

/// <summary>Kind of device or account with which a player signs in. The numbers are those of <see cref="Api.ProfileType"/>.</summary>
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
