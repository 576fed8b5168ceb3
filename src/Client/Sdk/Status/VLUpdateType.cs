namespace Client;

/// <summary>Whether an update is required or optional.</summary>
public enum VLUpdateType
{
    FORCED = 0,
    SOFT = 1,
    NONE = 10,
}
