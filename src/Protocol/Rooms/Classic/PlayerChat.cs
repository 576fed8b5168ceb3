namespace Protocol.Rooms.Classic;

/// <summary>One chat line of a room.</summary>
public sealed class PlayerChat
{
    public const string PLAYER_ID = "pid";
    public const string AT = "at";
    public const string MESSAGE = "msg";

    public string PlayerId { get; set; } = "";
    public long At { get; set; }
    public string Message { get; set; } = "";

    public PlayerChat WithSFS(KeyValues sfsObj)
    {
        PlayerId = sfsObj.GetText(PLAYER_ID) ?? "";
        At = sfsObj.GetLong(AT);
        Message = sfsObj.GetText(MESSAGE) ?? "";
        return this;
    }
}
