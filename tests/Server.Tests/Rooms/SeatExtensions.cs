using Protocol;
using Server.Rooms;
using Server.Rooms.Classic;

namespace Server.Tests.Rooms;

/// <summary>Replaces bots with players.</summary>
static class SeatExtensions
{
    /// <summary>
    /// Gives the seat to a connected player, who does only what the test says. For a disconnected player,
    /// it is enough to clear <see cref="ClassicSeat.IsBot"/>.
    /// </summary>
    public static void BecomePerson(this ClassicSeat seat)
    {
        seat.IsBot = false;
        seat.Visitor = new Visitor(new Link(Stream.Null, LinkLimits.FromClient));
    }
}
