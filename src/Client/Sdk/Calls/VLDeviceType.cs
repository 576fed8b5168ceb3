namespace Client;

/// <summary>The platform that the server knows this game by.</summary>
public enum VLDeviceType
{
    ANDROID = 0,
    IOS = 1,
}
