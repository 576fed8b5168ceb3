using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms;

/// <summary>Makes a line of a room's chat of what somebody has written.</summary>
sealed class ChatLines(RoomWorld world)
{
    long mLast;

    /// <param name="name">By which programs know him.</param>
    /// <returns>Null if nothing is left to be said, or if he writes too fast: then he gets it back.</returns>
    public KeyValues? Write(IRoomGuest author, string name, string? text)
    {
        LobbyRules.ChatRules rules = world.Lobby.Chat;
        string message = world.Words.Mask(ChatText.Clean(text, rules.Longest));
        if (message.Length == 0) return null;
        if (!author.Chat.Allows(world.Now, rules.PerMinute, 60))
        {
            author.Visitor?.Send(RoomHandleCommands.CHAT_TOO_FAST, new KeyValues(1).PutUtf(PlayerChat.MESSAGE, message));
            return null;
        }
        // Programs show only lines that are newer than the last one they showed.
        mLast = Math.Max(mLast + 1, world.Now.ToUnixTimeMilliseconds());
        return new KeyValues(3).PutUtf(PlayerChat.PLAYER_ID, name).PutLong(PlayerChat.AT, mLast).PutUtf(PlayerChat.MESSAGE, message);
    }
}
