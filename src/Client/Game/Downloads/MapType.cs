namespace Client;

/// <summary>Codes of the maps on which a chat phrase is offered.</summary>
public static class MapType
{
    public const string ALL = "all";
    public const string MANSION = "mns";
    public const string PRISON = "prs";
}
