using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>Passes on chat messages, emotes and players' custom data in a classic room.</summary>
sealed class ClassicTalk(ClassicRoom room)
{
    const int kMaxLines = 50;

    readonly List<(KeyValues Line, bool IsOfGhost)> mLines = [];
    readonly ChatLines mChat = new(room.World);

    public IEnumerable<KeyValues> LinesFor(ClassicSeat reader) => mLines.Where(l => Hears(reader, l.IsOfGhost)).Select(l => l.Line);

    public void Clear() => mLines.Clear();

    public bool Receive(ClassicSeat sender, string command, KeyValues data)
    {
        switch (command)
        {
            case RoomSendCommands.CHAT:
                // Spectators see what the players still have to find out, so they can't write during a match.
                if (!sender.IsSpectator || !room.IsPlaying) Say(sender, data.GetText(RequestKeys.MESSAGE));
                return true;
            case RoomSendCommands.RELAY_ANIMATION: RelayEmote(sender, data); return true;
            case RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA when data.GetObject(RequestKeys.CUSTOM_DATA) is { } custom:
                sender.CustomDataThrottle.Take(() => RelayCustomData(sender, custom));
                return true;
            default: return false;
        }
    }

    public void Say(ClassicSeat sender, string? message)
    {
        if (mChat.Write(sender, sender.Id, message) is not { } line) return;
        bool isOfGhost = !sender.IsAlive;
        mLines.Add((line, isOfGhost));
        if (mLines.Count > kMaxLines) mLines.RemoveAt(0);
        foreach (ClassicSeat reader in room.Seats)
        {
            if (!Hears(reader, isOfGhost)) continue;
            room.Tell(reader, RoomHandleCommands.NEW_CHAT_MESSAGE, about: null, new KeyValues(capacity: 1).PutObjects(Game.CHATS, line));
        }
        if (sender.IsBot) return;
        if (room.Match is { } match) match.Said(sender, line.GetText(PlayerChat.MESSAGE)!);
        else room.LetInvitedBotAnswer(sender.Id);
    }

    /// <summary>Whether the reader gets a message. Without a match, everybody gets all messages.</summary>
    bool Hears(ClassicSeat reader, bool isOfGhost) => room.Match?.Hears(reader, isOfGhost) ?? true;

    void RelayCustomData(ClassicSeat sender, KeyValues custom)
    {
        if (!room.Seats.Contains(sender)) return;
        // Only fields that clients know are passed on, since data that is nested too deeply to be sent would end the room.
        PlayerCustomData data = new PlayerCustomData().WithSFS(custom);
        // Clients get the player's record from the room, which has it from the account.
        data.PlayerGame = null;
        room.TellCustomData(sender, data);
    }

    void RelayEmote(ClassicSeat sender, KeyValues data)
    {
        AnimationData animation = new AnimationData().WithSFS(data);
        // Hiding and searching are handled by the match.
        if (animation.Type != AnimationType.EMOTE) return;
        if (!sender.Emotes.TryCount(room.World.Now, most: 1, room.World.Lobby.Emotes.Every)) return;
        animation.PlayerId = new(sender.Id);
        room.SendToAll(RoomHandleCommands.RELAY_ANIMATION, animation.ToSFS());
    }
}
