namespace Protocol.Rooms.Classic;

/// <summary>A message in the chat of a room.</summary>
public sealed class PlayerChat
{
    public const string PLAYER_ID = "pid";
    public const string AT = "at";
    public const string MESSAGE = "msg";

    public RoomId PlayerId { get; set; } = new("");

    /// <summary>When the message was written, in Unix milliseconds. Each message of a room has a later time than the one before.</summary>
    public long At { get; set; }
    public string Message { get; set; } = "";

    public PlayerChat WithSFS(KeyValues sfsObj)
    {
        PlayerId = new(sfsObj.GetText(PLAYER_ID) ?? "");
        At = sfsObj.GetLong(AT);
        Message = sfsObj.GetText(MESSAGE) ?? "";
        return this;
    }
}
