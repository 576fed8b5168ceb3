/*
 * Checks the server's limits on player movement against small maps written as JSON, each with a
 * single wall. One test sends a seat in a classic room through WalkCheck.WalkTowards, the other
 * calls WalkCheck.Follow with a WalkLimit directly. Both run on a ManualTime, so walking time is
 * gained by explicit jumps.
 */
using System.Numerics;
using Maps;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Task = System.Threading.Tasks.Task;

namespace Server.Tests.Rooms;

public class FootingTests
{
    [Theory]
    [InlineData("walks on", 0.5f, 0.1, false, true)]
    [InlineData("was held up by the connection", 3.5f, 1, false, true)]
    [InlineData("runs too fast", 5f, 0.1, false, false)]
    [InlineData("goes through the wall at 10", 6f, 3, false, false)]
    [InlineData("is a ghost", 6f, 3, true, true)]
    [InlineData("ends in the wall", 4.2f, 3, false, false)]
    [InlineData("leaves the map", 40f, 60, true, false)]
    public async Task A_step_counts_only_if_it_can_have_been_walked(string _, float distance, double seconds, bool isGhost, bool isAllowed)
    {
        // This clock stands still between jumps, which lets the loop below end: the refused step
        // can't be paid for by time passing meanwhile.
        var time = new ManualTime();
        var content = new GameContent(GameFolders.Content);
        var world = new RoomWorld(new TestAccounts(content), new ServerClock(speed: 1, time), content, seed: 1);
        // The wall leaves a gap from y 29 to 30. Going round from y 5 takes over 48 units, but 3
        // seconds at speed 6 give about 18.
        MapLayout map = MapLayout.Parse("""{"bounds": [0, 0, 30, 30], "solids": {"high": [[10, 0, 0.5, 29]]}}""");
        RoomPlan plan = world.Events.ByMode(GameMode.MURDER_MYSTERY, GameMap.MANSION)!;
        var room = new ClassicRoom(world, new RoomLoop(world), plan, "QUTEST", number: 1, isPublic: false);
        ClassicSeat seat = room.AddBot((await new TestAccounts(content).GetBotsAsync())[0]);
        var check = new WalkCheck(map);
        seat.MoveTo(At(6));
        // Repeats a short step until it is refused, so that the player has no walking time left in reserve.
        bool isAccepted = true;
        while (isAccepted) isAccepted = check.WalkTowards(seat, At(7), speed: 6);
        // At speed 6, 0.1 seconds are worth about 0.6 units: enough for a step of 0.5, not for 5.
        time.Jump(TimeSpan.FromSeconds(seconds));
        Assert.Equal(isAllowed, check.WalkTowards(seat, At(6 + distance), speed: 6, passesWalls: isGhost));

        static Position At(float x) => new(x, y: 5, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Idle);
    }

    [Fact]
    public void The_server_searches_a_path_around_a_wall_only_once_per_step()
    {
        var time = new ManualTime();
        var content = new GameContent(GameFolders.Content);
        var walker = new WalkLimit(new RoomWorld(new TestAccounts(content), new ServerClock(speed: 1, time), content, seed: 1));
        // The wall covers y 4 to 6, so it blocks the straight line at y 5, and the way round is at
        // least 3.3 units.
        var check = new WalkCheck(MapLayout.Parse("""{"bounds": [0, 0, 30, 30], "solids": {"high": [[10, 4, 0.5, 2]]}}"""));
        var there = new Vector2(11.5f, 5);
        // The first search finds a path, but the player is too slow to reach its end.
        Assert.False(TryToGetRound(speed: 0.5f));
        // Now the player would be fast enough, but there is no second search in the same step.
        Assert.False(TryToGetRound(speed: 20));
        time.Jump(RoomLoop.Step);
        Assert.True(TryToGetRound(speed: 20));

        // All calls share the walker and the check, so what one search leaves behind affects the
        // next call.
        bool TryToGetRound(float speed) => check.Follow(walker, new Vector2(9, 5), there, speed, passesWalls: false) == there;
    }
}
