using Protocol;
using Server.Rooms;
using Server.Rooms.Classic;

namespace Server.Tests.Rooms;

/// <summary>Puts players in the place of bots.</summary>
static class Persons
{
    /// <summary>From now on he is a player with a program, who does only what a test lets him do. Who merely is no bot any more is cut off.</summary>
    public static void BecomePerson(this ClassicSeat seat)
    {
        seat.IsBot = false;
        seat.Visitor = new Visitor(new Link(Stream.Null, LinkLimits.FromClient));
    }
}
