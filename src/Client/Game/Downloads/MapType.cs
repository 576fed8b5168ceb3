namespace Client;

/// <summary>Codes of the maps on which a topic of the quick chat is offered. <see cref="MANSION"/> stands for all maps except the prison.</summary>
public static class MapType
{
    public const string ALL = "all";
    public const string MANSION = "mns";
    public const string PRISON = "prs";
}
