using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Squid;

namespace Server.Tests.Rooms;

/// <summary>Tests how matches of The Playground run.</summary>
public class PlaygroundPlaysTests
{
    [LongFact]
    public void Most_matches_have_five_games_and_one_winner_and_two_thirds_of_the_time_is_play()
    {
        Played[] all = [.. ParallelEnumerable.Range(1, 200).Select(seed => Played.Match(seed))];
        string report = Played.Report(all);
        Assert.True(all.All(p => p.HasEnded), report);
        Assert.True(all.Count(p => p.Entered.Count == 5) >= 180, report);
        Assert.True(all.Count(p => p.Winners != 1) < 10, report);
        Assert.True(Played.ShareOfPlay(all) >= 2.0 / 3, report);
    }

    /// <summary>A minimised client reports nothing, so the others would have to wait before each game.</summary>
    [Fact]
    public async Task The_next_game_does_not_wait_for_an_eliminated_player_with_a_minimised_game()
    {
        // After a tug of war, one team is still in, so there is a next game.
        await using var rooms = new TestRooms(speed: 40, prepare: world => world.FirstGame = SquidGameType.TUG_OF_WAR);
        ScriptedPlayer ann = (await ClassicScripts.Gather(rooms, GameMode.SQUID_ROYALE, "Ann"))[0];
        int first = ann.Classic!.CurrentSquidGameRound;
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (PlaygroundMatch)((ClassicRoom)room).Match!;
            match.Fail(match.Players.Single(p => !p.IsBot), KillReason.BYSELF);
        });
        ann.Send(RoomSendCommands.ACTIVE_STATUS, new KeyValues().PutBool(RequestKeys.ACTIVE_STATUS, false));
        await ann.Until(() => ann.Classic!.CurrentSquidGameRound > first, "shown the next game");
        await rooms.Within(seconds: 200, ann, () => ann.Classic!.GameStatus == GameStatus.IN_PROGRESS, "watching it");
    }

    /// <summary>Bots hurry only for players who wait. They must not do so while a player is still in the game.</summary>
    [Theory]
    [InlineData(SquidGameType.RED_LIGHT_GREEN_LIGHT)]
    [InlineData(SquidGameType.HONEYCOMB)]
    [InlineData(SquidGameType.TUG_OF_WAR)]
    [InlineData(SquidGameType.MARBLES)]
    [InlineData(SquidGameType.GLASS_BRIDGE)]
    public void Bots_do_not_hurry_while_a_player_is_still_in_the_game(SquidGameType game)
    {
        // With 1, bots never hurry. With null, they hurry as the rules say.
        Assert.Equal(Deeds(hurry: 1), Deeds(hurry: null));

        // Plays until the game is over for the only player, and returns what the player and the bots have done, and when.
        List<string> Deeds(double? hurry)
        {
            var staged = new Staged<PlaygroundMatch>(seed: 1, players: 12, GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE, room =>
            {
                room.World.FirstGame = game;
                ContestantRules.BotRules bots = room.World.Content.Rules.Read<ContestantRules>().Bots;
                return new PlaygroundMatch(room) { Bots = bots with { Hurry = hurry ?? bots.Hurry } };
            });
            Contestant me = staged.Match.Players[0];
            staged.Person(me.Seat); // All others are bots.
            List<string> deeds = [];
            string lastState = "";
            while (me.IsIn && !me.HasPassed && staged.Room.Status != GameStatus.IN_PROGRESS_CUTSCENE)
            {
                string state = string.Join(' ', staged.Match.Players.Select(who => $"{who.IsIn}{who.HasPassed}{who.Place}"));
                if (state != lastState) deeds.Add($"{staged.Minutes:0.000} {state}");
                lastState = state;
                Assert.True(staged.Minutes < 10, "the game never ends");
                staged.Step();
            }
            return deeds;
        }
    }

    /// <summary>Measurements of a simulated match.</summary>
    /// <param name="Winners">Number of players who were left at the end.</param>
    /// <param name="Entered">All games, each with the number of players who began it.</param>
    /// <param name="PlayMinutes">Minutes in which a game was played.</param>
    sealed record Played(bool HasEnded, int Winners, double Minutes, double PlayMinutes, List<(SquidGameType Game, int Players)> Entered)
    {
        public static Played Match(int seed)
        {
            var content = new GameContent(GameFolders.Content);
            var time = new ManualTime();
            var accounts = new TestAccounts(content);
            var world = new RoomWorld(accounts, new ServerClock(speed: 1, time), content, seed);
            RoomPlan plan = world.Events.ByMode(GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE)!;
            var room = new ClassicRoom(world, new RoomLoop(world), plan, "QUTEST", number: 1, isPublic: false);
            foreach (RoomPlayer person in accounts.GetBotsAsync().Result.Take(12)) room.AddBot(person);
            // Bots hurry if no player is there. If Hurry is 1, they take their usual time.
            var match = new PlaygroundMatch(room) { Bots = content.Rules.Read<ContestantRules>().Bots with { Hurry = 1 } };
            room.Match = match;
            match.Begin();
            DateTimeOffset began = world.Now;
            List<(SquidGameType, int)> entered = [];
            int stepsOfPlay = 0;
            while (!match.HasEnded && (world.Now - began).TotalMinutes < 20)
            {
                bool wasPlaying = room.Status == GameStatus.IN_PROGRESS;
                time.Jump(RoomLoop.Step);
                room.Step();
                if (room.Status != GameStatus.IN_PROGRESS) continue;
                stepsOfPlay++;
                if (!wasPlaying) entered.Add((match.Kind, match.Remaining.Count()));
            }
            return new Played(match.HasEnded, match.Remaining.Count(), (world.Now - began).TotalMinutes, stepsOfPlay * RoomLoop.Step.TotalMinutes, entered);
        }

        public static double ShareOfPlay(Played[] all) => all.Sum(p => p.PlayMinutes) / all.Sum(p => p.Minutes);

        public static string Report(Played[] all)
        {
            IEnumerable<string> games = all.SelectMany(p => p.Entered).GroupBy(game => game.Game, game => game.Players).Select(DescribeGame);
            return $"{all.Count(p => !p.HasEnded)} stuck, {all.Count(p => p.Entered.Count == 5)} with all games, " +
                $"{all.Count(p => p.Winners == 0)} without winner, {all.Count(p => p.Winners > 1)} with several, " +
                $"{all.Average(p => p.Minutes):0.0} minutes, {ShareOfPlay(all):P0} of it play; {string.Join("; ", games)}";
        }

        /// <summary>Describes how often a game was begun with each number of players.</summary>
        static string DescribeGame(IGrouping<SquidGameType, int> playerCounts)
        {
            IEnumerable<string> times = playerCounts.CountBy(players => players).OrderBy(count => count.Key).Select(count => $"{count.Key}:{count.Value}");
            return $"{playerCounts.Key} {string.Join(" ", times)}";
        }
    }
}
