using Protocol.Rooms.Classic;
using Tarsel.Chat;

namespace QZ.UI.Chat;

/// <summary>A row of the chat window: a message, or the empty space above the messages if there are few.</summary>
public sealed class ChatData(IChatMessage? chatMessage, float cellSize)
{
    Avatar? avatar;

    public IChatMessage? ChatMessage { get; } = chatMessage;
    public float CellSize { get; set; } = cellSize;
    public Avatar? SenderAvatar => avatar ??= ReadAvatar();

    Avatar? ReadAvatar()
    {
        var worn = ChatMessage?.SenderAvatarDict;
        return worn is { Count: > 0 } ? Avatar.FromDictionary(worn) : null;
    }
}
