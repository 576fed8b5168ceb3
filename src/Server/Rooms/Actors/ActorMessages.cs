using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Acs;

namespace Server.Rooms;

/// <summary>Receives the messages of players in an actor room, and passes each to the part of the room that decides about it.</summary>
sealed class ActorMessages(ActorRoom room, Lobby lobby, ActorMoves moves)
{
    public void Take(Occupant sender, Visitor visitor, string command, KeyValues data)
    {
        // Clients report their latency by themselves, so that doesn't show that the player is active.
        bool isLatency = command == AcsContract.COMPUPDATE && data.GetText("t") == Types.UPDATABLE_LATENCY;
        if (!isLatency) sender.LastSign = room.World.Now;
        switch (command)
        {
            case AcsContract.INLINE_COMPUPDATE: moves.Take(sender, data); break;
            case AcsContract.INLINE_ACTORCOMPUPDATE: moves.TakeBots(sender, data); break;
            case AcsContract.COMPUPDATE: ReceiveComponent(sender, sender, data); break;
            case AcsContract.ACTORCOMPUPDATE: ReceiveComponent(sender, ActingFor(sender, data.GetText(RequestKeys.ACTOR_ID)), data); break;
            case RoomSendCommands.ACTION_COMMAND: ReceiveAction(sender, data); break;
            case RoomSendCommands.LEAVE_GAME_MIDWAY: if (room.IsPlaying) room.LeaveMidway(sender, visitor); break;
            case RoomSendCommands.START_MATCH: lobby.HostStarts(sender, eventId: null); break;
            case RoomSendCommands.GO_TO_EVENT: lobby.HostStarts(sender, data.GetText(RequestKeys.EVENT_ID)); break;
            case RoomSendCommands.VOTE_KICK: Kick(sender, data.GetText(RequestKeys.PLAYER_ID) ?? ""); break;
            // The list is empty, since clients know the spectators from the state of an actor room.
            case RoomSendCommands.LIST_SPECTATORS: visitor.Send(RoomHandleCommands.SPECTATOR_LIST, new KeyValues(capacity: 1).PutObjects("specs")); break;
            default: room.Talk.Receive(sender, command, data); break;
        }
    }

    void ReceiveComponent(Occupant sender, Occupant? actor, KeyValues data)
    {
        if (actor is null || data.GetText("t") is not { } type || data.GetObject("d") is not { } component) return;
        string id = data.GetText("i") ?? actor.Id;
        if (actor == sender && ReceiveOwnComponent(sender, type, component)) return;
        // Only components about movement have an index.
        if (actor.Actor.FindOneComp(type, id) is { Index: not null } moving) moves.Take(sender, actor, moving, data);
        else if (!actor.IsSpectator) room.Match?.ReceiveComponent(sender, actor, type, id, component);
    }

    /// <summary>Handles a component that players may send about themselves in all modes. Returns false for other components.</summary>
    bool ReceiveOwnComponent(Occupant sender, string type, KeyValues component)
    {
        switch (type)
        {
            case Types.UPDATABLE_LATENCY:
                lobby.SetLatency(sender, new LatencyComp(component).Latency);
                return true;
            case Types.IS_ACTIVE:
                Visitor? visitor = sender.Visitor;
                sender.AttentionThrottle.Take(() =>
                {
                    // By now the player may have reconnected.
                    if (visitor is not null && sender.Visitor == visitor) ChangeAttention(sender, visitor, new Active(component).IsActive);
                });
                return true;
            case Types.STARTED:
                // The host's client also sends a command, and only that starts the match.
                return true;
            case Types.UPDATE_SETTINGS or Types.REPLAY or Types.SPECTATOR_TO_PLAYER_CHANGE or Types.JOIN_FRIEND_REQUEST:
                lobby.ReceiveRequest(sender, type, component);
                return true;
            default: return false;
        }
    }

    void ChangeAttention(Occupant sender, Visitor visitor, bool isActive)
    {
        room.SetActive(sender, isActive);
        room.Match?.AttentionChanged(sender);
        if (!isActive) return;
        // A client whose window was minimised needs the whole state to bring its scene up to date.
        room.State.Flush();
        room.SendFull(visitor);
        visitor.Send(AcsContract.BACK_FROM_BACKGROUND, new KeyValues());
    }

    void ReceiveAction(Occupant sender, KeyValues data)
    {
        if (room.Match is null || sender.IsSpectator || data.GetText(RequestKeys.ACTION_TYPE) is not { } type) return;
        if (ActingFor(sender, data.GetText(RequestKeys.ACTOR_ID)) is not { } actor) return;
        room.Match.ReceiveAction(sender, actor, type, data.GetObject(RequestKeys.ACTION_DATA) ?? new KeyValues());
    }

    /// <summary>
    /// Returns the player or bot that a message of the sender is about: the sender if the id is empty or their own, otherwise the bot with this id. Null if the
    /// sender's client doesn't control that bot.
    /// </summary>
    Occupant? ActingFor(Occupant sender, string? actorId)
    {
        if (string.IsNullOrEmpty(actorId) || actorId == sender.Id.Text) return sender;
        if (room.Find(actorId) is not { } bot) return null;
        return room.Owns(sender, bot) ? bot : null;
    }

    /// <summary>
    /// Kicks somebody from a private lobby, where the host decides alone. Does nothing if the sender may not do so, or has done it too often.
    /// </summary>
    /// <param name="playerId">Id of the player's account or actor.</param>
    void Kick(Occupant sender, string playerId)
    {
        if (room.IsPublic || room.IsPlaying || sender != room.Host || room.OnlyStandsIn(sender.Account)) return;
        if (sender.Kicks >= room.World.Lobby.KickVotes.PrivateKicksByHost) return;
        Occupant? target = room.OfAccount(playerId) ?? room.Find(playerId);
        if (target is null || target == sender) return;
        sender.Kicks++;
        room.Evict(target, LeaveGameReason.EVICT_KICKED);
    }
}
