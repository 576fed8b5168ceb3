using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms;

/// <summary>Turns what a player or bot writes into a message for the room's chat.</summary>
sealed class ChatLines(RoomWorld world)
{
    long mLastTimestamp;

    /// <param name="authorId">Id by which the room's clients know the author.</param>
    /// <returns>Null if nothing is left after cleaning the text, or if the author writes too fast and gets the text back.</returns>
    public KeyValues? Write(IRoomGuest author, string authorId, string? text)
    {
        LobbyRules.ChatRules rules = world.Lobby.Chat;
        string message = world.Words.Mask(ChatText.Clean(text, rules.Longest));
        if (message.Length == 0) return null;
        if (!author.Chat.TryCount(world.Now, rules.PerMinute, seconds: 60))
        {
            author.Visitor?.Send(RoomHandleCommands.CHAT_TOO_FAST, new KeyValues(capacity: 1).PutUtf(PlayerChat.MESSAGE, message));
            return null;
        }
        // Each message gets a later time than the one before: when a client in a classic room receives the whole state again, it adds only messages that are
        // newer than the last one in its chat.
        mLastTimestamp = Math.Max(mLastTimestamp + 1, world.Now.ToUnixTimeMilliseconds());
        return new KeyValues(capacity: 3)
            .PutUtf(PlayerChat.PLAYER_ID, authorId).PutLong(PlayerChat.AT, mLastTimestamp).PutUtf(PlayerChat.MESSAGE, message);
    }
}
