using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>Passes on chat lines, emotes and what players do in a classic room.</summary>
sealed class ClassicTalk(ClassicRoom room)
{
    const int kKept = 50;

    readonly List<(KeyValues Line, bool IsOfGhost)> mLines = [];
    long mLast;

    public IEnumerable<KeyValues> LinesFor(ClassicSeat reader) => mLines.Where(l => Hears(reader, l.IsOfGhost)).Select(l => l.Line);

    public void Clear() => mLines.Clear();

    public bool Receive(ClassicSeat sender, string command, KeyValues data)
    {
        switch (command)
        {
            case RoomSendCommands.CHAT:
                // Who watches a match sees what those who play must find out.
                if (!sender.IsSpectator || !room.IsPlaying) Say(sender, data.GetText(RequestKeys.MESSAGE));
                return true;
            case RoomSendCommands.RELAY_ANIMATION: Show(sender, data); return true;
            case RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA when data.GetObject(RequestKeys.CUSTOM_DATA) is { } custom:
                sender.Doings.Take(() => TellDoings(sender, custom));
                return true;
            default: return false;
        }
    }

    public void Say(ClassicSeat sender, string? message)
    {
        LobbyRules.ChatRules rules = room.World.Lobby.Chat;
        message = room.World.Words.Mask(ChatText.Clean(message, rules.Longest));
        if (message.Length == 0) return;
        if (!sender.Chat.Allows(room.World.Now, rules.PerMinute, 60))
        {
            sender.Visitor?.Send(RoomHandleCommands.CHAT_TOO_FAST, new KeyValues(1).PutUtf(PlayerChat.MESSAGE, message));
            return;
        }
        // Each line is newer than the last: programs show only those.
        mLast = Math.Max(mLast + 1, room.World.Now.ToUnixTimeMilliseconds());
        KeyValues line = new KeyValues(3)
            .PutUtf(PlayerChat.PLAYER_ID, sender.Id).PutLong(PlayerChat.AT, mLast)
            .PutUtf(PlayerChat.MESSAGE, message);
        bool isOfGhost = !sender.IsAlive;
        mLines.Add((line, isOfGhost));
        if (mLines.Count > kKept) mLines.RemoveAt(0);
        foreach (ClassicSeat reader in room.Seats)
            if (Hears(reader, isOfGhost)) room.Tell(reader, RoomHandleCommands.NEW_CHAT_MESSAGE, null, new KeyValues(1).PutObjects(Game.CHATS, line));
        if (sender.IsBot) return;
        if (room.Match is { } match) match.Said(sender, message);
        else room.LetGuestAnswer(sender.Id);
    }

    bool Hears(ClassicSeat reader, bool isOfGhost) => room.Match?.Hears(reader, isOfGhost) != false;

    void TellDoings(ClassicSeat sender, KeyValues custom)
    {
        if (!room.Seats.Contains(sender)) return;
        // Only what programs know: what is nested too deeply to be told on would end the room. His record is that of the accounts.
        PlayerCustomData told = new PlayerCustomData().WithSFS(custom);
        told.PlayerGame = null;
        sender.CustomData = told.ToSFS();
        room.Tell(RoomHandleCommands.PLAYER_CUSTOM_DATA_UPDATED, ClassicRoom.Named(sender),
            ClassicRoom.Changed(sender.Names().PutObject(Player.CUSTOM_DATA, sender.CustomData)));
    }

    void Show(ClassicSeat sender, KeyValues data)
    {
        AnimationData animation = new AnimationData().WithSFS(data);
        // Whoever hides or searches tells his match.
        if (animation.Type != AnimationType.EMOTE || !sender.Emotes.Allows(room.World.Now, 1, room.World.Lobby.Emotes.Every)) return;
        animation.PlayerId = new(sender.Id);
        room.SendToAll(RoomHandleCommands.RELAY_ANIMATION, animation.ToSFS());
    }
}
