using Protocol.Rooms;

namespace Server.Rooms.Squid;

/// <summary>The plan of a match in the playground.</summary>
/// <param name="Status">How long each status lasts, by its name; "load" is the patience with slow programs, "last" the result of the last game.</param>
/// <param name="Order">The games with the number of those who may stay in.</param>
[Table("playground")]
public sealed record PlaygroundRules(PlaygroundRules.WalkRules Walk, Dictionary<string, double> Status, List<PlaygroundRules.Game> Order)
{
    public sealed record WalkRules(float Speed);
    public sealed record Game(SquidGameType Round, int Stay);
}
