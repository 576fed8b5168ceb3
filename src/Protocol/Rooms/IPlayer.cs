/*
 * Gives callers one read-only view of a player, whichever kind of room holds it; GamePlayer
 * implements it by looking up an actor's components.
 */
namespace Protocol.Rooms;

/// <summary>A player in either kind of room.</summary>
public interface IPlayer
{
    string Id { get; }
    string ShortId { get; }
    bool IsMe { get; }
    /// <summary>
    /// Null while the avatar is not known, as when GamePlayer finds no Hero component.
    /// </summary>
    IAvatar? PlayerAvatar { get; }
    string TeamVoiceTag { get; }
    string SquadVoiceTag { get; }
    bool IsAlive { get; }
    bool IsSpectator { get; }
    IPlayerGame? PlayerGameDetails { get; }
    bool IsDevil { get; }
    PlayerInGameStatus InGameStatus { get; }
}
