using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>Picks the rules of a match by what its room plays.</summary>
static class Matches
{
    public static Match Create(ActorRoom room, Action isOver) => room.Plan.Mode switch
    {
        _ when false => null!,
        _ => new Shooter.TeamMatch(room, isOver),
    };
}
