namespace Protocol.Rooms;

/// <summary>The chat messages of a room. Not in use: messages are sent as commands instead.</summary>
public sealed class GameChat : CompData
{
    public List<ChatMessage> Msgs = [];

    public GameChat()
    {
    }

    public GameChat(KeyValues sfsObj)
    {
        foreach (KeyValues line in sfsObj.GetObjects("msg") ?? []) Msgs.Add(new ChatMessage(line));
    }

    public KeyValues ToSFS() => new KeyValues(capacity: 1).PutObjects("msg", Msgs.Select(m => m.ToSFS()));
}
