namespace VelMora.Core;

/// <summary>Kinds of requests between players.</summary>
public enum VLRequestType
{
    CUSTOM = 0,
    FRIEND = 1,
    /// <summary>A request to a contact from the phone book.</summary>
    CONTACT = 2,
    /// <summary>An invitation to the sender's room.</summary>
    MATCH = 3,
    CONNECTION = 4,
}
