using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>
/// Sends changes to an actor-component room, for the local player or for a bot that this client controls. The local data only changes with the room's reply.
/// </summary>
public static class StateSenders
{
    static SFSManager Sfs => GameManager.GetInstance().SFS;

    // These three always report the local player, whichever actor they are called on. The room knows who sends them, so they need no id.
    public static void SetActive(this Actor? actor, bool isActive) => SendOwn(Types.IS_ACTIVE, id: null, new Active { IsActive = isActive });
    public static void SetPosition(this Actor? actor, Acs.Position position) => SendOwn(Types.POSITION, id: null, position);
    public static void SetGFGPosition(this Actor? actor, GoForGoldPlayerPosition position) => SendOwn(Types.GO_FOR_GOLD_PLAYER_POSITION, id: null, position);

    public static void SetStarted(this Actor? actor) => actor.Request(Types.STARTED, new Started { IsStarted = true });
    public static void SetReplay(this Actor? actor) => actor.Request(Types.REPLAY, new Replay { IsReplay = true });
    public static void SpectatorJoinAsPlayer(this Actor? actor) =>
        actor.Request(Types.SPECTATOR_TO_PLAYER_CHANGE, new SpectatorToPlayerRequest { isReqSend = true });
    public static void JoinASpectatorAsPlayer(this Actor? actor, string sSpectId) =>
        actor.Request(Types.JOIN_FRIEND_REQUEST, new JoinFriendRequest { playerId = sSpectId });
    public static void SetGetWiFiDC(this Actor? actor, WiFiDC data) => SendOwn(Types.WIFI_DISCONNECT, actor?.Id, data);

    /// <summary>Asks the room to pass the player's bomb on to the next player.</summary>
    public static void RequestPass(this Actor? actor)
    {
        if (actor.FindOne<PassTheBombComp>(Types.PASSTHEBOMB) is not { } held) return;
        SendOwn(Types.PASSTHEBOMB, id: null, new PassTheBombComp(held.ToSFS()) { hasRequestedPass = true });
    }

    public static void SetPWPosition(this Actor? actor, PWPlayerPosition position, bool isBot)
    {
        if (actor.PWPosition() is { } stored && !stored.Equals(position)) actor.Send(Types.CAPTURE_THE_FLAG_PLAYER_POSITION, actor?.Id, position, isBot);
    }

    public static void SetVect2(this Actor? actor, string compId, SFSVect2 vect2, bool isBot)
    {
        if (actor.FindOne<SFSVect2>(Types.VECT2, compId) is { } stored && !stored.Equals(vect2)) actor.Send(Types.VECT2, compId, vect2, isBot);
    }

    public static void SetPlayerHiddenComp(this Actor? actor, PlayerHidden data, bool isBot) => actor.Send(Types.PLAYER_ISHIDDEN, actor?.Id, data, isBot);
    public static void SetPlayerHealingComp(this Actor? actor, PlayerHealing data, bool isBot) => actor.Send(Types.PLAYER_ISHEALING, actor?.Id, data, isBot);
    public static void SetPlayerVulnerableComp(this Actor? actor, PlayerVulnerable data, bool isBot) =>
        actor.Send(Types.PLAYER_ISVULNERABLE, actor?.Id, data, isBot);
    public static void SetPlayerHealth(this Actor? actor, PlayerHealth data, bool isBot) => actor.Send(Types.PLAYER_HEALTH, actor?.Id, data, isBot);
    public static void SetPlayerStats(this Actor? actor, PlayerStats data, bool isBot) => actor.Send(Types.PLAYER_STATS, actor?.Id, data, isBot);
    public static void SendPowerPickedUp(this Actor? actor, EquippedPowerUpV2 data, bool isBot) =>
        actor.Send(Types.EQUIPPED_POWER_UP_INFO, actor?.Id, data, isBot);

    /// <summary>Asks the room for the power-up at a spawn point. Does nothing if the actor has no component for power-ups.</summary>
    public static void SendPowerUpEquippedV2(this Actor? actor, string spawnerPowerUpId, bool isBot)
    {
        if (actor.GetPowerUp() is not { } held) return;
        // Only the spawn point says what is wanted. The other fields repeat what the actor holds now.
        var request = new EquippedPowerUpV2
        {
            powerUpSpawnId = spawnerPowerUpId,
            powerUpType = held.powerUpType,
            isActivationNeeded = held.isActivationNeeded,
            isActivated = held.isActivated,
        };
        actor.SendPowerPickedUp(request, isBot);
    }

    public static void SendPowerUpEquipped(this Actor? actor, PowerUpEquippedData data) => SendOwn(Types.PLAYER_POWER_UP_EQUIPPED, actor?.Id, data);
    public static void SetHeroData(this Actor? actor, Hero hero) => SendOwn(Types.HERO, actor?.Id, hero);

    /// <summary>Reports that a disconnected player's character has hit somebody. Only the client of their squad's owner sends this.</summary>
    public static void SendBotBulletFire(this Actor? actor, BotBulletFire data) => SendOwn(Types.BOT_BULLET_FIRE, actor?.Id, data);

    /// <summary>Not in use: shots are sent with <see cref="SendBulletFire"/>.</summary>
    public static void UpdateBulletFireComponent(this Actor? actor, WeaponAnimation data, bool isBot) =>
        Sfs.UpdateActorComp(new ActorComp { Type = Types.BULLET_ANIMATION, Id = actor?.Id, Ai = actor.BotId(isBot), Data = data });

    /// <summary>Asks the room to change its settings. Does nothing unless the player is the host and the room accepts changes.</summary>
    public static void SetGeneralSettings(this State? state, string eventId, string map, bool LockRoom, bool isPublic = false)
    {
        Actor? me = state.MyPlayer();
        if (me is null || me.Id.Text != state.HostId()) return;
        me.Request(Types.UPDATE_SETTINGS, new UpdateSettings { eventId = eventId, map = map, LockRoom = LockRoom, isPublic = isPublic });
    }

    public static void SetGeneralSettings(this State? state, GeneralSettings generalSettings) =>
        state.SetGeneralSettings(generalSettings.eventId, generalSettings.map, generalSettings.LockRoom, generalSettings.isPublic);

    public static void SendBulletFire(this Actor? actor, WeaponAnimation data, bool isBot, int slot) =>
        Sfs.SendBulletFireAction(slot, data, actor.BotId(isBot));

    /// <summary>Sends a hit. If the latency is low, the hit is also sent as a component, but the server ignores that.</summary>
    public static void SendBulletHit(this Actor? actor, BulletHit hit, bool isBot)
    {
        Sfs.SendBulletHitAction(hit, actor.BotId(isBot));
        if (actor.GetPlayerLatency() < GameManager.GetInstance().GameData.GetRegisterKillLatency())
            actor.Send(Types.BULLET_HIT, actor?.Id, hit, isBot);
    }

    /// <summary>Id of the bot that acts; null for the local player.</summary>
    static string? BotId(this Actor? actor, bool isBot) => isBot ? actor?.Id : null;

    /// <summary>Sends a component of the local player.</summary>
    /// <param name="id">Id of the component; null also stands for the player's own id.</param>
    static void SendOwn(string type, string? id, CompData data) => Sfs.UpdateComp(new Comp { Type = type, Id = id, Data = data });

    static void Send(this Actor? actor, string type, string? id, CompData data, bool isBot)
    {
        if (isBot) Sfs.UpdateActorComp(new ActorComp { Type = type, Id = id, Ai = actor?.Id, Data = data });
        else SendOwn(type, id, data);
    }

    /// <summary>Sends a request through the component that the room provides for it. Does nothing if there is none.</summary>
    static void Request(this Actor? actor, string type, CompData data)
    {
        if (actor.FindOneComp(type, actor?.Id) is not null) SendOwn(type, actor?.Id, data);
    }
}
