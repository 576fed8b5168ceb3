using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Party;
using Xunit.Abstractions;

namespace Server.Tests.Rooms;

/// <summary>Whole parties of bots among themselves, with a clock that jumps from step to step.</summary>
public class PartyPlaysTests(ITestOutputHelper output)
{
    [LongFact]
    public void Of_two_hundred_parties_all_end_and_each_squad_wins_its_share()
    {
        Played[] all = [.. ParallelEnumerable.Range(1, 200).Select(Played.Party)];
        string report = Report(all);
        output.WriteLine(report);
        Assert.All(all, p => Assert.NotEqual("", p.Winner));
        foreach (string squad in new[] { "sG", "sO", "sP", "sB" })
            Assert.True(all.Count(p => p.Winner == squad) is >= 30 and <= 70, report);
    }

    [Fact]
    public void A_program_chooses_but_does_not_decide()
    {
        var (match, time) = Begin(1);
        Guest guest = match.Guests.First(g => g.Squad == 0);

        Until(Ids.GFG_STATUS, Statuses.GG_PLATFORM_SELECTION_STAGE);
        foreach (var (sent, tile) in new[] { (5, 5), (7, 5), (2, 5), (-1, 5), (int.MaxValue, 5), (3, 3) })
        {
            Send(Types.GO_FOR_GOLD_PLAYER_POSITION, new GoForGoldPlayerPosition { nPosition = sent, roundScoreList = ["999"] });
            var chosen = guest.Actor.FindOne<GoForGoldPlayerPosition>(Types.GO_FOR_GOLD_PLAYER_POSITION)!;
            Assert.Equal(tile, chosen.nPosition);
            Assert.DoesNotContain("999", chosen.roundScoreList);
        }
        Until(Ids.GFG_STATUS, Statuses.GG_JUMP_STAGE);
        Send(Types.GO_FOR_GOLD_PLAYER_POSITION, new GoForGoldPlayerPosition { nPosition = 1 });
        Assert.Equal(3, guest.Actor.FindOne<GoForGoldPlayerPosition>(Types.GO_FOR_GOLD_PLAYER_POSITION)!.nPosition);

        (match, time) = Begin(1);
        Until(Ids.FIL_STATUS, Statuses.FL_COUNTDOWN_STAGE);
        guest = match.Guests[0];
        Assert.True(Steps(0.1f));
        Assert.False(Steps(9));
        Until(Ids.FIL_STATUS, Statuses.FL_ELECTROCUTION_STAGE);
        guest = match.Guests.First(g => !g.IsOut);
        Assert.False(Steps(0.1f));

        (match, time) = Begin(1);
        Until(Ids.PTB_STATUS, Statuses.PB_CALM_STATE);
        int bombs = match.Guests.Count(Holds);
        guest = match.Guests.First(g => !Holds(g));
        Send(Types.PASSTHEBOMB, new PassTheBombComp { isHoldingBomb = true, canPassBomb = true, hasRequestedPass = true });
        Assert.False(Holds(guest));
        Assert.Equal(bombs, match.Guests.Count(Holds));
        match.Room.Remove(match.Guests.First(Holds).Occupant);
        Assert.Equal(bombs, match.Guests.Count(Holds));

        void Send(string type, Payload what) => match.ReceiveComponent(guest.Occupant, guest.Occupant, type, guest.Id, what.ToSFS());
        bool Steps(float way) => match.LetsMove(guest.Occupant, guest.Occupant, guest.Place, guest.Place * (1 - way / guest.Place.Length()));
        static bool Holds(Guest g) => g.Actor.FindOne<PassTheBombComp>(Types.PASSTHEBOMB)!.isHoldingBomb;
        void Until(string game, string stage)
        {
            for (int i = 0; i < 100_000 && match.Room.Game.FindOne<Status>(Types.STATUS, game)?.CurrentStatus != stage; i++)
            {
                time.Jump(RoomLoop.Step);
                match.Room.Step();
            }
            Assert.Equal(stage, match.Room.Game.FindOne<Status>(Types.STATUS, game)?.CurrentStatus);
        }
    }

    static (PartyMatch Match, Jumps Time) Begin(int seed)
    {
        var content = new GameContent(GameFolders.Content);
        var time = new Jumps();
        var accounts = new TestAccounts(content);
        var world = new RoomWorld(accounts, new ServerClock(1, time), content, seed);
        var room = new ActorRoom(world, new RoomLoop(world), world.Events.ByMode(GameMode.DEVIL_PLAYGROUND, GameMap.DEVIL_PLAYGROUND)!, "QUTEST", 1);
        foreach (RoomPlayer person in accounts.GetPeopleAsync().Result.Take(16)) room.AddBot(person, world.Heroes.Build(person));
        var match = new PartyMatch(room, () => { });
        room.Match = match;
        match.Prepare();
        match.Begin();
        return (match, time);
    }

    static string Report(Played[] all) =>
        string.Join(", ", all.CountBy(p => p.Winner).Select(w => $"{w.Key} {w.Value}")) + "; " +
        string.Join(", ", all.CountBy(p => p.Order).Select(o => $"{o.Key} {o.Value}")) +
        $"; {all.Average(p => p.Minutes):0.0} minutes; left over by game: " +
        string.Join(", ", all.SelectMany(p => p.Survivors).GroupBy(s => s.Game).Select(g => $"{g.Key} {g.Average(s => s.Left):0.0}")) +
        $"; points of the winner {all.Average(p => p.Points):0}, ahead by {all.Average(p => p.Lead):0}";

    sealed record Played(string Winner, string Order, double Minutes, int Points, int Lead, List<(string Game, int Left)> Survivors)
    {
        public static Played Party(int seed)
        {
            var (match, time) = Begin(seed);
            ActorRoom room = match.Room;
            RoomWorld world = room.World;
            DateTimeOffset began = world.Now;
            List<(string, int)> survivors = [];
            string last = "";
            while (match.Ranking.Count == 0 && (world.Now - began).TotalMinutes < 30)
            {
                time.Jump(RoomLoop.Step);
                room.Step();
                string status = room.Game.FindOne<Status>(Types.STATUS, Ids.DPG_STATUS)!.CurrentStatus;
                if (status == last) continue;
                last = status;
                if (status == Statuses.DPG_SCORE_UPDATE)
                    survivors.Add((room.Game.FindOne<DevilsPlayground>(Types.DEVILS_PLAYGROUND)!.CurrentMiniGame, match.Guests.Count(g => !g.IsOut)));
            }
            string winner = match.Ranking.FirstOrDefault("");
            string order = string.Join('+', room.Game.FindOne<DevilsPlayground>(Types.DEVILS_PLAYGROUND)!.miniGameList);
            return new Played(winner, order, (world.Now - began).TotalMinutes,
                match.ScoreOf(winner), match.ScoreOf(winner) - (match.Ranking.Count > 1 ? match.ScoreOf(match.Ranking[1]) : 0), survivors);
        }
    }
}
