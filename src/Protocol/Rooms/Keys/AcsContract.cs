namespace Protocol.Rooms;

/// <summary>The commands of actor-component rooms. Those that players send begin with "I", those that the room sends with "A".</summary>
public static class AcsContract
{
    public const string DIFF = "A-DF";
    public const string FULLGAME = "A-FDF";
    public const string GAMEENTERED = "A-GRE";
    public const string COMPUPDATE = "I-CU";
    public const string ACTORCOMPUPDATE = "I-ACU";
    public const string INLINE_COMPUPDATE = "I";
    public const string INLINE_ACTORCOMPUPDATE = "I-A";
    public const string SILENT_DIFF = "A";
    public const string RELAY_ANIMATION = "A-RD";
    public const string RELAY_ANIMATION_SENDER = "I-RD";
    public const string BACK_FROM_BACKGROUND = "A-BFB";
    public const string BULLET_FIRE = "A-BF";
    public const string CHAT = "A-CHT";
    public const string CHAT_SENDER = "I-CHT";
    public const string ERROR_MSG = "A-MSF";
    public const string RELAY_GRENADE_THROW = "A-TG";
    public const string PING_MSG = "A-PM";
    public const string PING_MSG_SENDER = "I-PM";

    /// <summary>
    /// Commands that contain changes of the room's state, or all of it. Movement is sent as <see cref="SILENT_DIFF"/> instead. Clients treat "A-SDF" like
    /// <see cref="DIFF"/>, but the server doesn't send it.
    /// </summary>
    public static readonly IReadOnlySet<string> STATE_DIFF_CMDS = new HashSet<string> { DIFF, "A-SDF", FULLGAME };
}
