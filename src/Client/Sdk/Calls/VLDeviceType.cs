namespace Client;

/// <summary>Platform for which an update is meant.</summary>
public enum VLDeviceType
{
    ANDROID = 0,
    IOS = 1,
}
