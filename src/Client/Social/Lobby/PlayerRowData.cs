/*
 * Gives lobby rows one view of a player, whether the room supplies an actor or only a person. Each
 * property reads the actor if there is one and otherwise falls back to the person, with an empty
 * text or 0 for what is unknown.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Data of a row about a player in the lobby.</summary>
public sealed class PlayerRowData(IPlayer person, Actor? actor) : Data
{
    public PlayerRowData(Actor actor) : this(new GamePlayer(actor), actor) { }

    /// <summary>The player's actor; null in a classic room.</summary>
    public Actor? Player => actor;
    public IPlayer Person => person;
    /// <summary>
    /// Looked up once on construction, so a later change of friendship needs a new row object to
    /// show.
    /// </summary>
    public VLUser? Friend { get; } = VLFriendManager.Instance.GetFriendDetails(VLConstants.ClientGameId, person.Id);

    public string DisplayName => (actor != null ? actor.Avatar()?.DisplayName : person.PlayerAvatar?.DisplayName) ?? "";
    public string HeroId => (actor != null ? actor.GetHeroId() : (person as Player)?.Hero?.heroAvatarId) ?? "";
    public int SfsUserId => (actor != null ? actor.PlayerIds()?.SFSUserId : (person as Player)?.SfsUserId) ?? 0;
    public bool IsSpectator => actor?.IsSpectator() ?? person.IsSpectator;

    public int Trophies
    {
        get
        {
            if (actor != null) return actor.GetTrophyCount();
            var record = (person as Player)?.PlayerGame?.ToSGPlayerGame(person.Id);
            return new ProfileStats(record).GetTrophies();
        }
    }
}
