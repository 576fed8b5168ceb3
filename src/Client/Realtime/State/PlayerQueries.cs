using Protocol.Rooms;

namespace Client;

/// <summary>Queries about the players of the current room, such as whether they are bots, allies or spectators.</summary>
public static class PlayerQueries
{
    internal static State? Room => GameManager.GetInstance().GameData.State;

    /// <summary>Display name of a player, in both kinds of room.</summary>
    public static string Name(this IPlayer player) => (player as GamePlayer)?.Actor.Avatar()?.DisplayName ?? player.PlayerAvatar?.DisplayName ?? "";

    public static bool IsMe(this Actor? actor) => VLSDKManager.IsMe(actor?.Id);
    public static bool IsLeftPlayer(this Actor? actor) => Room.FindOne(Types.LEFT_PLAYER, actor?.Id) is not null;
    public static bool IsBot(this Actor? actor) => actor.FindOne<BotComp>(Types.BOT)?.isBot ?? false;

    /// <summary>Whether the actor is a bot that this client controls.</summary>
    public static bool IsMyBot(this Actor? actor) => actor.IsBot() && actor.Owner().IsMe();

    public static bool IsInMySquad(this Actor? actor) => actor.IsMe() || actor.ArePlayerAllies(Room.MyPlayer());

    public static bool IsSpectator(this Actor? actor) =>
        actor is not null && (actor.Type == Types.SPECTATOR || Room.GetSpectatorActorPlayer(actor.Id) is not null);

    /// <summary>Whether two players are in the same squad. Spectators have no allies.</summary>
    public static bool ArePlayerAllies(this Actor? actor, Actor? other)
    {
        if (actor is null || other is null || actor.IsSpectator() || other.IsSpectator()) return false;
        string? squad = actor.PlayerIds()?.SquadId;
        return !string.IsNullOrEmpty(squad) && squad == other.PlayerIds()?.SquadId;
    }

    public static bool IsMyPlayerPlaying(this State? state) => state.MyPlayer()?.Type == Types.PLAYER;
    public static bool IsMyPlayerSpectating(this State? state) => state.MyPlayer()?.Type == Types.SPECTATOR;

    /// <summary>Whether a player has been disconnected during the match, even if they are back by now. It doesn't matter how they have rejoined.</summary>
    public static bool HasRejoinedViaCode(this Actor? actor)
    {
        if (actor is null || actor.IsSpectator()) return false;
        // Players get this data when they are disconnected, and keep it after they have rejoined a running match.
        DisconnectedData? disconnection = actor.IsActorDisconnected();
        return disconnection is not null;
    }

    public static bool IsActive(this Actor? actor) => actor.FindOne<Active>(Types.IS_ACTIVE)?.IsActive ?? true;
    public static bool IsEleminated(this Actor? actor) => actor.FindOne<EliminatedComp>(Types.ELIMINATED)?.Eliminated ?? false;

    /// <summary>Whether the player is down and can be revived by a teammate.</summary>
    public static bool IsDown(this Actor? actor) => actor.FindOne<DownComp>(Types.PLAYER_DOWN)?.isDown ?? false;
    public static bool IsReplay(this Actor? actor) => actor.FindOne<Replay>(Types.REPLAY)?.IsReplay ?? false;
    public static bool IsPowerUpEquipped(this Actor? actor) => actor.FindOne<PowerUpEquipped>(Types.POWER_UP_EQUIPPED)?.isPowerUpEquipped ?? false;

    /// <summary>The player whose client controls this bot; null if there is none, or if the actor isn't a bot.</summary>
    public static Actor? GetMyOwner(this Actor? actor)
    {
        // Nobody else controls the local player, even if a server marks them as a bot. Ours never does.
        if (actor.IsMe()) return null;
        return actor.IsBot() ? actor.Owner() : null;
    }

    static Actor? Owner(this Actor? bot) => Room.FindOne(Types.PLAYER, Room.GetSquadOwnerId(bot.PlayerIds()?.SquadId));
}
