namespace VelMora.Core;

/// <summary>What one player asks another for.</summary>
public enum VLRequestType
{
    CUSTOM = 0,
    FRIEND = 1,
    /// <summary>To somebody from the phone book.</summary>
    CONTACT = 2,
    /// <summary>To join the sender's room.</summary>
    MATCH = 3,
    CONNECTION = 4,
}
