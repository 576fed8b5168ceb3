namespace Client;

/// <summary>Platform that the client reports to the server.</summary>
public enum VLDeviceType
{
    ANDROID = 0,
    IOS = 1,
}
