using Protocol.Rooms.Acs;

namespace Protocol.Rooms;

/// <summary>Presents a player's actor as an <see cref="IPlayer"/>.</summary>
public sealed class GamePlayer(Actor? actor) : IPlayer
{
    public Actor? Actor => actor;
    public string Id => Ids?.SEId ?? "";
    public string ShortId => actor?.Id ?? "";
    public bool IsMe => GameData.Current.IsMe(actor?.Id);
    public string TeamVoiceTag => Ids?.teamVoiceTag ?? "";
    public string SquadVoiceTag => Ids?.squadVoiceTag ?? "";
    public Hero? Hero => actor.FindOne<Hero>(Types.HERO);
    public IAvatar? PlayerAvatar => Hero;
    public bool IsAlive => actor is not null && actor.FindOne<EliminatedComp>(Types.ELIMINATED) is not { Eliminated: true };

    // A player who has left the match may be back as a spectator.
    public bool IsSpectator => actor is null || actor.Type == Types.SPECTATOR
        || GameData.Current.State.FindOne(Types.SPECTATOR, actor.Id) is not null;

    public IPlayerGame? PlayerGameDetails => actor.FindOne<PlayerGame>(Types.PLAYERGAME);

    /// <summary>Always false: modes with hidden roles have classic rooms, whose players aren't actors.</summary>
    public bool IsDevil => false;
    public PlayerRole PlayerRole => PlayerRole.NONE;

    public PlayerInGameStatus InGameStatus => actor is null
        ? PlayerInGameStatus.LEFT
        : actor.FindOne<PlayerStatus>(Types.PLAYER_STATUS)?.PlayerInGameStatus ?? PlayerInGameStatus.NONE;

    PlayerIds? Ids => actor.FindOne<PlayerIds>(Types.PLAYER_IDS);
}
