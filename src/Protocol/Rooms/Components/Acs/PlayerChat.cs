namespace Protocol.Rooms.Acs;

/// <summary>A chat message of a player. Not in use: messages are sent as commands instead.</summary>
public sealed class PlayerChat : Payload
{
    public string message = "";

    public PlayerChat()
    {
    }

    public PlayerChat(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Text("msg", ref message);
}
