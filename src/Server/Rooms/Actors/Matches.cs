using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>Picks the rules of a match by what its room plays.</summary>
static class Matches
{
    public static Match Create(ActorRoom room, Action isOver) => room.Plan.Mode switch
    {
        GameMode.BATTLE_ROYALE => new Shooter.RoyaleMatch(room, isOver),
        _ => new Shooter.TeamMatch(room, isOver),
    };
}
