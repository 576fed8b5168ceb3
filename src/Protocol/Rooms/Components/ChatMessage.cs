/*
 * Maps sender, time and text to their keys in a single Walk for both directions, so a new field
 * needs only one more line there.
 */
namespace Protocol.Rooms;

/// <summary>A chat message with its sender and time.</summary>
public sealed class ChatMessage : Payload
{
    public string playerId = "";
    public long at;
    public string message = "";

    public ChatMessage()
    {
    }

    public ChatMessage(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("pid", ref playerId);
        fields.Long("at", ref at);
        fields.Text("msg", ref message);
    }
}
