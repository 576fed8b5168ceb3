namespace VelMora.Core.Models;

/// <summary>How two players became friends.</summary>
public enum VLFriendSource
{
    Contacts = 0,
    FB = 1,
    Ostra = 2,
    Referrer = 3,
    Referred = 4,
}
