/*
 * Turns a kind of game into a new round object, so that PlaygroundMatch needs no knowledge of the
 * concrete classes.
 */
using Protocol.Rooms;

namespace Server.Rooms.Squid;

/// <summary>Creates a round of the given kind.</summary>
static class RoundReferees
{
    /// <summary>
    /// Holds constructors instead of rounds, since a round keeps the players and progress of a
    /// single game.
    /// </summary>
    static readonly Dictionary<SquidGameType, Func<IRoundHost, IEnumerable<Contestant>, Round>> sAll = new()
    {
        [SquidGameType.RED_LIGHT_GREEN_LIGHT] = (host, players) => new DollRound(host, players),
        [SquidGameType.HONEYCOMB] = (host, players) => new CandyRound(host, players),
        [SquidGameType.TUG_OF_WAR] = (host, players) => new RopeRound(host, players),
        [SquidGameType.MARBLES] = (host, players) => new MarblesRound(host, players),
        [SquidGameType.GLASS_BRIDGE] = (host, players) => new GlassRound(host, players),
    };

    /// <summary>
    /// Throws KeyNotFoundException for a kind without an entry, such as NONE.
    /// </summary>
    public static Round For(SquidGameType round, IRoundHost host, IEnumerable<Contestant> players) => sAll[round](host, players);
}
