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

    /// <summary>My friends, or who asks to be one, are no longer the same.</summary>
    public const string TIES = "C-TC";

    /// <summary>A message to one player, who gets it only while he is there: {id, msg}.</summary>
    public const string PRIVATE = "C-PM";

    /// <summary>Channels to read: {chs: [{ch, no}]}; of what is kept, the lines after number "no" come at once.</summary>
    public const string JOIN = "C-JN";
    public const string LEAVE = "C-LV";

    /// <summary>The channel can be read now: {ch, no of its last line, ids of its readers when it belongs to two friends}.</summary>
    public const string JOINED = "C-JD";

    /// <summary>A line for a channel: {ch, msg}.</summary>
    public const string PUBLISH = "C-PB";

    /// <summary>He has said too much in a short time; the line with this key is not in the channel: {ch, key}.</summary>
    public const string TOO_FAST = "C-TF";

    /// <summary>The line with this key could not be kept, so nobody hears it: {ch, key}.</summary>
    public const string NOT_KEPT = "C-NK";

    /// <summary>Lines of a channel, the oldest first: {ch, nos, msgs}.</summary>
    public const string LINES = "C-MS";

    /// <summary>The friend opened or closed the channel: {ch, id}.</summary>
    public const string READER_CAME = "C-RC";
    public const string READER_LEFT = "C-RL";

    public const string CHANNEL = "ch";
    public const string CHANNELS = "chs";
    public const string NUMBER = "no";
    public const string NUMBERS = "nos";
    public const string MESSAGES = "msgs";

    /// <summary>The channel of everybody.</summary>
    public const string GLOBAL = "global";

    /// <summary>How the channel of two friends ends; their ids stand before it, in their order.</summary>
    public const string FRIENDS_END = "_pr";

    /// <summary>In a message: by it a line that is sent again is known.</summary>
    public const string MESSAGE_KEY = "key";

    public const string PLAYER_ID = "id";
    public const string PLAYER_IDS = "ids";
    public const string STATUS_CODE = "sts";
    public const string STATUS_TEXT = "txt";
    public const string MESSAGE = "msg";

    /// <summary>With the status of somebody who is away: when he was last here, in seconds since 1970.</summary>
    public const string LAST_SEEN = "seen";

    /// <summary>In a message: who says it, and what he is called and wears.</summary>
    public const string SENDER = "sid";
    public const string SENDER_NAME = "snm";
    public const string SENDER_LOOKS = "sav";

    /// <summary>In a message: when it was said, in seconds since 1970.</summary>
    public const string SAID_AT = "ts";

    /// <summary>In a question to one player, and in the answer to it: who was asked, and by what both know it.</summary>
    public const string RECEIVER = "rid";
    public const string SIGNATURE = "sig";
    public const string REQUEST_TYPE = "type";
    public const string REQUEST_DATA = "json";
    public const string EXPIRES = "expiry";

    /// <summary>So long an invitation to a match holds.</summary>
    public const int INVITATION_SECONDS = 120;

    /// <summary>Whether he agrees; only an answer has it.</summary>
    public const string ANSWER = "resp";

    /// <summary>In a message to one player: its kind.</summary>
    public const string MESSAGE_TYPE = "mtype";

    /// <summary>The kind that asks him into the sender's room.</summary>
    public const int ASKS_TO_PLAY = 2;

    /// <summary>The kind that his program answers by itself with his status and how to join him.</summary>
    public const int ASKS_STATUS = 8;

    /// <summary>The kind that puts words of the sender's own on his screen.</summary>
    public const int INVITES = 11;
}
