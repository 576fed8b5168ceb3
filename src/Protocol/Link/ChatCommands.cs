namespace Protocol;

/// <summary>
/// What the text chat says over the realtime link: a player signs in to the zone <see cref="ZONE"/>
/// with his session token, status and status text, and hears of the players whom he follows.
/// </summary>
public static class ChatCommands
{
    public const string ZONE = "chat";

    /// <summary>My status, or that of somebody I follow: {id from the server, sts, txt}.</summary>
    public const string STATUS = "C-ST";

    /// <summary>Whom I follow from now on, or no longer: {ids}.</summary>
    public const string FOLLOW = "C-FW";
    public const string UNFOLLOW = "C-UF";

    /// <summary>A message to one player, who gets it only while he is there: {id, msg}.</summary>
    public const string PRIVATE = "C-PM";

    public const string PLAYER_ID = "id";
    public const string PLAYER_IDS = "ids";
    public const string STATUS_CODE = "sts";
    public const string STATUS_TEXT = "txt";
    public const string MESSAGE = "msg";
}
