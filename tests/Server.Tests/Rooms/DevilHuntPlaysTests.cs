using Xunit.Abstractions;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;

namespace Server.Tests.Rooms;

/// <summary>Whole matches of bots among themselves, with a clock that jumps from step to step.</summary>
public class DevilHuntPlaysTests(ITestOutputHelper output)
{
    sealed record Played(PlayerRole Winner, double Minutes, int Meetings, int EjectedDevils, int Ejected, double Chance, string How, bool Stuck);

    static Played Play(int seed, int players, GameMap map, Action<string>? log = null)
    {
        var content = new GameContent(GameFolders.Content);
        var time = new Jumps();
        var world = new RoomWorld(new TestAccounts(content), new ServerClock(1, time), content, seed);
        RoomPlan plan = world.Events.ByMode(GameMode.MURDER_MYSTERY, map)!;
        var room = new ClassicRoom(world, new RoomLoop(world), plan, "QUTEST", 1, isPublic: false);
        foreach (RoomPlayer person in new TestAccounts(content).GetPeopleAsync().Result.Take(players)) room.AddBot(person);
        var match = new MysteryMatch(room);
        room.Match = match;
        match.Begin();
        DateTimeOffset began = world.Now;
        int meetings = 0, ejected = 0, devils = 0;
        double chance = 0;
        GameStatus last = room.Status;
        while (!match.HasEnded && (world.Now - began).TotalMinutes < 30)
        {
            time.Jump(RoomLoop.Step);
            room.Step();
            if (room.Status == last) continue;
            last = room.Status;
            if (last == GameStatus.MEETING_VOTING)
            {
                meetings++;
                chance += match.Devils.Count() / (double)match.Living.Count();
            }
            if (last == GameStatus.MEETING_EJECTION && match.Meeting.Ejected is { } out1)
            {
                ejected++;
                if (out1.IsDevil) devils++;
            }
            log?.Invoke($"{(world.Now - began).TotalSeconds:0} {last} devils {match.Devils.Count()} pumbles {match.Pumbles.Count()} tasks {match.Errands.Done}/{match.Errands.All} ejected {match.Meeting.Ejected?.IsDevil} kills {match.Suspects.Sum(s => s.Kills)}");
        }
        string how = match.Winner == PlayerRole.PUMBLE ? match.Devils.Any() ? "tasks" : "votes" : match.Devils.Count() >= match.Pumbles.Count() ? "kills" : "sabotage";
        return new Played(match.Winner, (world.Now - began).TotalMinutes, meetings, devils, ejected, chance / Math.Max(1, meetings), how, !match.HasEnded);
    }

    [LongFact]
    public void Look()
    {
        int players = int.Parse(Environment.GetEnvironmentVariable("PLAYERS") ?? "10"), count = int.Parse(Environment.GetEnvironmentVariable("MATCHES") ?? "100");
        GameMap map = Environment.GetEnvironmentVariable("MAP") == "PRISON" ? GameMap.PRISON : GameMap.MANSION;
        Play(1, players, map, output.WriteLine);
        var watch = System.Diagnostics.Stopwatch.StartNew();
        Played[] all = [.. ParallelEnumerable.Range(1, count).WithDegreeOfParallelism(4).Select(i => Play(i, players, map))];
        double[] lengths = [.. all.Select(p => p.Minutes).Order()];
        output.WriteLine($"{players} on {map}: devils {all.Count(p => p.Winner == PlayerRole.DEVIL) * 100 / count} %, median {lengths[count / 2]:0.0} min ({lengths[count / 10]:0.0} to {lengths[count * 9 / 10]:0.0}), meetings {all.Average(p => p.Meetings):0.0}, ejected {all.Sum(p => p.Ejected)} of which devils {all.Sum(p => p.EjectedDevils) * 100 / Math.Max(1, all.Sum(p => p.Ejected))} % (chance {all.Average(p => p.Chance) * 100:0} %), stuck {all.Count(p => p.Stuck)}");
        output.WriteLine(string.Join(", ", all.GroupBy(p => p.How).Select(g => g.Key + " " + g.Count())));
        output.WriteLine($"{watch.Elapsed.TotalSeconds:0} s");
    }
}
