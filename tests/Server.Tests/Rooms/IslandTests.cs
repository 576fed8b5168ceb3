using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using static Server.Tests.Rooms.ClassicScripts;
using Task = System.Threading.Tasks.Task;

namespace Server.Tests.Rooms;

public class IslandTests
{
    static readonly MapLayout Island = MapLayout.Load(Path.Combine(GameFolders.Content, "maps"), "SQUID_ISLAND");

    [Fact]
    public async Task A_squad_does_its_own_tasks_and_then_votes_for_the_next_game()
    {
        await using var rooms = new TestRooms(speed: 5, prepare: world => TestRooms.FillOnlyTo(world, "island", players: 4));
        ScriptedPlayer[] players = await Gather(rooms, GameMode.SQUID_ISLAND, "Ann", "Bob", "Cat", "Dan");
        PlayerRole side = Me(players[0]).PlayerRole;
        ScriptedPlayer[] ours = [.. players.Where(p => Me(p).PlayerRole == side)];
        ScriptedPlayer[] theirs = [.. players.Except(ours)];
        Assert.Equal(2, ours.Length);
        var ann = ours[0];
        var friend = ours[1];
        var rival = theirs[0];
        var otherRival = theirs[1];

        // The buzzer doesn't work yet. A mini-game counts only for the squad that has it, at its place, and not if it is solved at once.
        string[] games = [.. Tasks(ann).Where(t => t.ItemType == MapItemType.NONE).Select(t => t.Id)];
        ann.Send(RoomSendCommands.EMERGENCY_MEETING, new KeyValues());
        Send(friend, RoomSendCommands.START_TASK, games[0]);
        await Task.WhenAll(GoTo(rival, games[0]), GoTo(ann, games[0]));
        Send(rival, RoomSendCommands.START_TASK, games[0]);
        await rooms.Seconds(2);
        foreach (ScriptedPlayer cheat in new[] { rival, friend }) Send(cheat, RoomSendCommands.COMPLETE_TASK, games[0]);
        await Settle(rival, friend);
        Assert.DoesNotContain(Tasks(ann), t => t.IsDone);
        await AssertCannotSolveAtOnce(rooms, ann, games[0]);
        foreach (string game in games)
        {
            await GoTo(ann, game);
            Send(ann, RoomSendCommands.START_TASK, game);
            await rooms.Seconds(3);
            Send(ann, RoomSendCommands.COMPLETE_TASK, game);
            await rival.Until(() => Tasks(rival, side).Find(t => t.Id == game)!.IsDone, "seeing it done");
        }

        // Each item can be collected only once, and only from nearby.
        MapItemType kind = Tasks(ann).Single(t => t.ItemType != MapItemType.NONE).ItemType;
        MapItem first = NearestItem(friend, kind);
        await WalkNear(friend, At(first), distance: 1.5f);
        Take(friend, first);
        await ann.Until(() => Collecting().ItemsCollected == 1, "told of her friend's item");
        while (!Collecting().IsDone)
        {
            MapItem item = NearestItem(ann, kind);
            Take(friend, item);
            await WalkNear(ann, At(item), distance: 1.5f);
            int had = Collecting().ItemsCollected;
            Take(rival, item);
            Take(ann, item);
            Take(ann, item);
            await ann.Until(() => Collecting().ItemsCollected > had, "with one more");
            await Settle(ann);
            Assert.Equal(had + 1, Collecting().ItemsCollected);
        }

        // Only the squad that has done its tasks can press the buzzer and then vote. If a player votes twice, the first vote counts.
        await Task.WhenAll(GoTo(rival, TaskRoomData.kBell), GoTo(ann, TaskRoomData.kBell));
        rival.Send(RoomSendCommands.EMERGENCY_MEETING, new KeyValues());
        await Settle(rival);
        Assert.Equal(GameStatus.IN_ISLAND, ann.Classic!.GameStatus);
        ann.Send(RoomSendCommands.EMERGENCY_MEETING, new KeyValues());
        await Task.WhenAll(players.Select(p => p.Until(() => p.Classic!.GameStatus == GameStatus.MEETING_VOTING, "voting")));
        Assert.Equal(side, rival.Classic!.SquidIslandData!.VoteBy);
        foreach (ScriptedPlayer p in theirs) Vote(p, SquidGameType.MARBLES);
        Vote(ann, SquidGameType.HONEYCOMB);
        Vote(ann, SquidGameType.MARBLES);

        // A player who reconnects finds the squad and its tasks as they were, and can still vote. Time stands still meanwhile, because a vote that waits only
        // for disconnected players soon ends.
        rooms.Time.Hold();
        friend.Cut();
        ScriptedPlayer rejoined = await rooms.SignInAsync(friend.Name);
        rejoined.Join(ann.Classic.Code, again: true);
        await rejoined.Until(() => rejoined.Classic is not null, "back");
        Assert.Equal(side, Me(rejoined).PlayerRole);
        Assert.Equal(4, Tasks(rejoined).Count(t => t.IsDone));
        Vote(rejoined, SquidGameType.HONEYCOMB);
        // Since votes are secret, a player who has voted is shown as having voted for themselves.
        await rejoined.Until(() => Me(rejoined).VotedFor == TestAccounts.IdOf(friend.Name), "heard");
        rooms.Server.Pass(TimeSpan.FromSeconds(2), timeout: TimeSpan.FromSeconds(20));
        rooms.Time.LetGo();
        await rival.Until(() => rival.Classic!.GameStatus == GameStatus.MEETING_VOTING_RESULTS, "told the result");
        SquidIslandGameData wanted = rival.Classic!.SquidIslandData!.GamesForVote!.Single(g => g.Votes.Count > 0);
        Assert.Equal((SquidGameType.HONEYCOMB, 2), (wanted.Game, wanted.Votes.Count));

        // The match ends when all players of one squad have left.
        rival.LeaveRoom();
        await ann.Until(() => ann.Classic!.GameStatus == GameStatus.MATCH_INIT, "in the round");
        Assert.Equal(SquidGameType.HONEYCOMB, ann.Classic!.CurrentSquidGame);
        otherRival.LeaveRoom();
        await ann.Until(() => ann.Classic!.GameStatus == GameStatus.GAME_END, "at the end");
        Assert.Equal(side, ann.Classic.Winner);
        MatchOutcome[] wins = [.. rooms.Accounts.Ended.Where(outcome => outcome.Result == MatchResult.Win)];
        Assert.Equal(2, wins.Length);
        // Ann has solved three mini-games, and both she and her friend have collected items.
        AssertWon(ann, tasks: 4);
        AssertWon(friend, tasks: 1);
        Assert.Equal(2, rooms.Accounts.Ended.Count(o => o.Quit));

        Protocol.Rooms.Classic.Task Collecting() => Tasks(ann).Find(t => t.ItemType == kind)!;

        void AssertWon(ScriptedPlayer player, int tasks)
        {
            MatchOutcome outcome = wins.Single(win => win.PlayerId == TestAccounts.IdOf(player.Name));
            Assert.False(outcome.Quit);
            Assert.Equal(tasks, outcome.Statistics["tasks"]);
        }
    }

    [Fact]
    public async Task A_player_who_opens_one_mini_game_after_another_does_not_block_squad_mates()
    {
        await using var rooms = new TestRooms(speed: 10, prepare: world => TestRooms.FillOnlyTo(world, "island", players: 4));
        ScriptedPlayer ann = (await Gather(rooms, GameMode.SQUID_ISLAND, "Ann"))[0];
        string[] games = [.. Tasks(ann).Where(t => t.ItemType == MapItemType.NONE).Select(t => t.Id)];
        foreach (string game in games)
        {
            await GoTo(ann, game);
            Send(ann, RoomSendCommands.START_TASK, game);
        }
        await ann.Until(() => Tasks(ann).Exists(task => task.IsDone), "helped by a mate with what she has left");
    }

    [Fact]
    public async Task The_island_does_not_wait_for_a_friend_with_a_minimised_game()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        ann.HostGame(GameMode.SQUID_ISLAND);
        await ann.Until(() => ann.Classic is not null, "hosting");
        bob.Join(ann.Classic!.Code);
        await bob.Until(() => bob.Classic is not null, "with her");
        bob.Send(RoomSendCommands.ACTIVE_STATUS, new KeyValues(capacity: 1).PutBool(RequestKeys.ACTIVE_STATUS, false));
        await ann.Until(() => ann.Classic.Players.Exists(player => player.AboutToBeDisconnected), "told that he looks elsewhere");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await ann.Until(() => ann.Classic.GameStatus == GameStatus.IN_ISLAND_INT, "landing");
        ann.Send(RoomSendCommands.GAME_INIT, new KeyValues());
        await rooms.Within(seconds: 60, ann, () => ann.Classic.GameStatus == GameStatus.IN_ISLAND, "on land");
    }

    /// <summary>Returns the tasks of a squad as a player's client knows them.</summary>
    /// <param name="of">The squad; null for the player's own.</param>
    static List<Protocol.Rooms.Classic.Task> Tasks(ScriptedPlayer reader, PlayerRole? of = null)
    {
        PlayerRole side = of ?? Me(reader).PlayerRole;
        SquidIslandData island = reader.Classic!.SquidIslandData!;
        return side == PlayerRole.PUMBLE ? island.PumbleTasks! : island.GuardTasks!;
    }

    /// <summary>Lets a player solve a mini-game in the moment in which they begin it, which mustn't count.</summary>
    static async Task AssertCannotSolveAtOnce(TestRooms rooms, ScriptedPlayer player, string game)
    {
        // A busy machine may delay the player's messages. For a second after a gap between them, the room accepts a solution, since the player may have begun
        // the mini-game during the gap. So the time before the mini-game is measured, too.
        TimeSpan silenceBefore = await LongestSilence(rooms, player, seconds: 1.5);
        Send(player, RoomSendCommands.START_TASK, game);
        Send(player, RoomSendCommands.COMPLETE_TASK, game);
        TimeSpan silenceSince = await LongestSilence(rooms, player, seconds: 0);
        // A gap may have begun in the first measurement and ended in the second.
        TimeSpan longestPossibleGap = silenceBefore + silenceSince;
        // Every mini-game of the island takes longer than a second. After a longer gap, the solution may count.
        bool isGapTooShortForGame = longestPossibleGap < TimeSpan.FromSeconds(1);
        if (isGapTooShortForGame) Assert.DoesNotContain(Tasks(player), t => t.IsDone);
    }

    /// <summary>
    /// Lets a player take tiny steps for the given number of seconds, but at least one step. Returns the longest time until the server answered a step.
    /// </summary>
    static async Task<TimeSpan> LongestSilence(TestRooms rooms, ScriptedPlayer player, double seconds)
    {
        TimeSpan longest = default;
        DateTimeOffset last = rooms.Clock.Steady;
        DateTimeOffset end = last + TimeSpan.FromSeconds(seconds);
        do
        {
            await Settle(player);
            TimeSpan silence = rooms.Clock.Steady - last;
            if (silence > longest) longest = silence;
            last = rooms.Clock.Steady;
        } while (last < end);
        return longest;
    }

    /// <summary>Waits until the server has read everything that these players have sent. They take a tiny step, and wait for the answer to it.</summary>
    static Task Settle(params ScriptedPlayer[] players) => Task.WhenAll(players.Select(p => Walk(p, Island, PlaceOf(p) + new Vector2(0.01f, 0))));

    static Vector2 PlaceOf(ScriptedPlayer player) => new(Me(player).Position!.GetPosX(), Me(player).Position!.GetPosY());

    static Vector2 At(MapItem item) => Island.Items.First(i => i.LocationId == item.LocationId).At;

    /// <summary>Returns the item of this kind that is nearest to a player and hasn't been collected.</summary>
    static MapItem NearestItem(ScriptedPlayer player, MapItemType kind)
    {
        Vector2 here = PlaceOf(player);
        IEnumerable<MapItem> items = player.Classic!.SquidIslandData!.Items!.Where(item => !item.Collected && item.ItemType == kind);
        return items.MinBy(item => Vector2.Distance(At(item), here))!;
    }

    static Task GoTo(ScriptedPlayer player, string task)
    {
        MapBox box = Island.Usables.First(u => u.TaskId == task).Box;
        var inFrontOfBox = new Vector2(box.Middle.X, box.Y - 0.6f);
        return WalkNear(player, inFrontOfBox, distance: 3);
    }

    /// <summary>Lets a player walk to the reachable point nearest to the target. Fails if there is none within this distance.</summary>
    static Task WalkNear(ScriptedPlayer player, Vector2 target, float distance) =>
        Walk(player, Island, Island.Walk.Nearest(target, distance, PlaceOf(player))!.Value);

    static void Send(ScriptedPlayer player, string command, string task) => player.Send(command, new KeyValues(capacity: 1).PutUtf("tid", task));

    static void Take(ScriptedPlayer player, MapItem item) =>
        player.Send(RoomSendCommands.COLLECT_ITEM, new KeyValues(capacity: 1).PutInt(MapItem.LOCATION_ID, item.LocationId));

    static void Vote(ScriptedPlayer player, SquidGameType round) =>
        player.Send(RoomSendCommands.VOTE, new KeyValues(capacity: 1).PutByte(Player.VOTED_FOR_GAME, (byte)round));
}
