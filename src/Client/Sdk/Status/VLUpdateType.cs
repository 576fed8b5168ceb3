namespace Client;

/// <summary>Whether an update can be put off.</summary>
public enum VLUpdateType
{
    FORCED = 0,
    SOFT = 1,
    NONE = 10,
}
