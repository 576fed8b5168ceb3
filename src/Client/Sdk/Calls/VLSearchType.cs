namespace Client;

/// <summary>What a search for players compares with the search term.</summary>
public enum VLSearchType
{
    DETAILED = 0,
    USERNAME = 1,
    DISPLAYNAME = 2,
    FACEBOOKNAME = 3,
    PHONENUMBER = 4,
}
