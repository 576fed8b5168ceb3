using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>Passes on what players say and show: chat messages, marks on the map and emotes.</summary>
sealed class RoomTalk(ActorRoom room)
{
    /// <summary>Id of the ping "Follow me!". Its icon stays above the player for a while, though clients request no timer for it.</summary>
    const string kFollowMe = "PCHAT-009";

    readonly ChatLines mChat = new(room.World);

    public void Receive(Occupant sender, string command, KeyValues data)
    {
        switch (command)
        {
            case AcsContract.CHAT_SENDER: Say(sender, data.GetText(RequestKeys.MESSAGE)); break;
            case AcsContract.PING_MSG_SENDER: Ping(sender, data); break;
            case AcsContract.RELAY_ANIMATION_SENDER: Show(sender, data); break;
        }
    }

    public void Say(Occupant sender, string? message)
    {
        if (mChat.Write(sender, sender.Id, message) is not { } line) return;
        if (room.Match is { } match)
        {
            foreach (Occupant reader in room.People.Where(reader => match.Hears(reader, sender))) reader.Visitor?.Send(AcsContract.CHAT, line);
        }
        else
        {
            room.SendToAll(AcsContract.CHAT, line);
        }
        if (!sender.IsBot) room.LetInvitedBotAnswer(sender.Account.Id);
    }

    void Ping(Occupant sender, KeyValues data)
    {
        LobbyRules.PingRules rules = room.World.Lobby.Pings;
        if (!sender.Pings.TryCount(room.World.Now, rules.PerMinute, seconds: 60)) return;
        string element = data.GetText(PingMessage.ELEMENT_ID) ?? "";
        bool leavesMark = data.GetBool(PingMessage.IS_TIMER_NEEDED) || element == kFollowMe;
        // A spectator has no character beside which a mark could appear.
        if (leavesMark && !sender.IsSpectator)
        {
            // The mark disappears with this timer, so the timer must arrive before the mark.
            room.StartTimer(sender.Actor, Ids.IN_GAME_PING_MESSAGE_TIMER, rules.Marker);
            room.State.Flush();
            sender.PingEnds?.Cancel();
            sender.PingEnds = room.Later.After(rules.Marker, () => room.State.Drop(sender.Actor, Types.TIMER, Ids.IN_GAME_PING_MESSAGE_TIMER));
        }
        string message = room.World.Words.Mask(ChatText.Clean(data.GetText(PingMessage.MESSAGE), room.World.Lobby.Chat.Longest));
        KeyValues ping = new KeyValues(capacity: 6)
            .PutUtf(PingMessage.PLAYER_ID, sender.Id)
            .PutUtf(PingMessage.ELEMENT_ID, element)
            .PutUtf(PingMessage.MESSAGE, message)
            .PutInt(PingMessage.PosX, data.GetInt(PingMessage.PosX))
            .PutInt(PingMessage.PosY, data.GetInt(PingMessage.PosY))
            .PutBool(PingMessage.IS_TIMER_NEEDED, leavesMark);
        // Only the sender's squad receives the ping, since it can reveal positions and plans.
        foreach (Occupant mate in room.People.Where(mate => mate.SquadId == sender.SquadId)) mate.Visitor?.Send(AcsContract.PING_MSG, ping);
    }

    /// <summary>Lets a bot show an emote.</summary>
    /// <param name="emote">Number of the emote, from 1, as clients count them.</param>
    public void Emote(Occupant who, int emote) => room.SendToAll(AcsContract.RELAY_ANIMATION, new AnimationData
    {
        Type = AnimationType.EMOTE,
        ReactionEmojiId = emote,
        PumbleType = EmotePumbleType.PUMBLE,
        PlayerId = who.Id,
    }.ToSFS());

    void Show(Occupant sender, KeyValues data)
    {
        AnimationData animation = new AnimationData().WithSFS(data);
        // Clients also send the emotes of the bots that they control.
        Occupant who = sender;
        if (room.Find(animation.PlayerId) is { } bot && room.Owns(sender, bot)) who = bot;
        if (!who.Emotes.TryCount(room.World.Now, most: 1, room.World.Lobby.Emotes.Every)) return;
        animation.PlayerId = who.Id;
        room.SendToAll(AcsContract.RELAY_ANIMATION, animation.ToSFS());
    }
}
