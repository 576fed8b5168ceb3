namespace Protocol;

/// <summary>Commands and keys of the text chat. A client signs in to the zone <see cref="ZONE"/> with the token and status of its player.</summary>
public static class ChatCommands
{
    public const string ZONE = "chat";

    /// <summary>The player's own status: {sts, txt}. From the server, the status of a friend whom the player follows: {id, sts, txt, seen}.</summary>
    public const string STATUS = "C-ST";

    /// <summary>Friends whose status the client wants to receive: {ids}.</summary>
    public const string FOLLOW = "C-FW";

    /// <summary>Friends whose status the client no longer wants to receive: {ids}.</summary>
    public const string UNFOLLOW = "C-UF";

    /// <summary>Tells the client that the player's friends or blocked players have changed.</summary>
    public const string TIES = "C-TC";

    /// <summary>A message to one player, which is lost if that player is offline: {id, msg}. From the server, the id is the sender's.</summary>
    public const string PRIVATE = "C-PM";

    /// <summary>Channels to join: {chs: [{ch, no}]}. The server answers with the stored messages that come after number "no".</summary>
    public const string JOIN = "C-JN";

    /// <summary>Channels to leave, by name: {chs}.</summary>
    public const string LEAVE = "C-LV";

    /// <summary>The player has joined a channel: {ch, no: number of its last message, ids: who is in it, only for the channel of two friends}.</summary>
    public const string JOINED = "C-JD";

    /// <summary>A message for a channel: {ch, msg}.</summary>
    public const string PUBLISH = "C-PB";

    /// <summary>The player has written too much in a short time, so the message with this key was not published: {ch, key}.</summary>
    public const string TOO_FAST = "C-TF";

    /// <summary>The message with this key could not be stored, so nobody receives it: {ch, key}.</summary>
    public const string NOT_KEPT = "C-NK";

    /// <summary>Messages of a channel, the oldest first: {ch, nos, msgs}.</summary>
    public const string LINES = "C-MS";

    /// <summary>The other player has joined the channel of two friends: {ch, id}.</summary>
    public const string READER_CAME = "C-RC";

    /// <summary>The other player has left the channel of two friends: {ch, id}.</summary>
    public const string READER_LEFT = "C-RL";

    public const string CHANNEL = "ch";
    public const string CHANNELS = "chs";
    public const string NUMBER = "no";
    public const string NUMBERS = "nos";
    public const string MESSAGES = "msgs";

    /// <summary>Name of the channel for everybody.</summary>
    public const string GLOBAL = "global";

    /// <summary>End of the name of two friends' channel. Their ids come before it, in ordinal order.</summary>
    public const string FRIENDS_END = "_pr";

    /// <summary>In a message: the sender's key, by which the server recognises a message that is sent again.</summary>
    public const string MESSAGE_KEY = "key";

    public const string PLAYER_ID = "id";
    public const string PLAYER_IDS = "ids";
    public const string STATUS_CODE = "sts";
    public const string STATUS_TEXT = "txt";
    public const string MESSAGE = "msg";

    /// <summary>With the status of an offline friend: when they were last online, in seconds since 1970.</summary>
    public const string LAST_SEEN = "seen";

    /// <summary>In a message: player id of the sender. In an answer to a request: id of the player who sent the request.</summary>
    public const string SENDER = "sid";
    public const string SENDER_NAME = "snm";

    /// <summary>In a message: outfit of the sender.</summary>
    public const string SENDER_LOOKS = "sav";

    /// <summary>In a message: when it was sent, in seconds since 1970.</summary>
    public const string SAID_AT = "ts";

    /// <summary>In a request to another player, and in the answer to it: id of the player who was asked.</summary>
    public const string RECEIVER = "rid";

    /// <summary>In a request to another player, and in the answer to it: signature that identifies the request.</summary>
    public const string SIGNATURE = "sig";
    public const string REQUEST_TYPE = "type";
    public const string REQUEST_DATA = "json";
    public const string EXPIRES = "expiry";

    /// <summary>Seconds for which an invitation to a match is valid.</summary>
    public const int INVITATION_SECONDS = 120;

    /// <summary>In an answer to a request: whether the player accepts.</summary>
    public const string ANSWER = "resp";

    /// <summary>In a message to one player: its type, such as <see cref="ASKS_TO_PLAY"/>.</summary>
    public const string MESSAGE_TYPE = "mtype";

    /// <summary>Type of a message that invites the player into the sender's room.</summary>
    public const int ASKS_TO_PLAY = 2;

    /// <summary>Type of a message that asks for the receiver's status. The receiver's client answers by itself.</summary>
    public const int ASKS_STATUS = 8;

    /// <summary>Type of a message that shows an invitation with the sender's own text on the receiver's screen.</summary>
    public const int INVITES = 11;
}
