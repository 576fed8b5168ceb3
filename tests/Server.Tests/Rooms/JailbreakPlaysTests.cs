using System.Numerics;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Prison;

namespace Server.Tests.Rooms;

/// <summary>Tests Jailbreak in whole matches of bots, with a clock that jumps from step to step.</summary>
public class JailbreakPlaysTests
{
    /// <summary>Seconds within which robbers should hardly ever lose.</summary>
    const int kEarlySeconds = 150;

    [LongFact]
    public void Jailbreak_matches_all_end_and_each_side_wins_its_share() => Check(200);

    [Fact]
    public void Jailbreak_matches_end_and_no_bot_gets_stuck() => Check(12);

    /// <summary>A cop must not be able to win by standing still beside the place of a crime.</summary>
    [Fact]
    public void Robbers_commit_crimes_even_in_sight_of_a_cop_who_stands_still()
    {
        var staged = new Staged<CopsMatch>(1, 10, GameMode.COPS_N_ROBBERS, GameMap.PRISON, room => new CopsMatch(room));
        CopsMatch match = staged.Match;
        Suspect cop = match.Devils.First();
        cop.Seat.IsBot = false;
        staged.Until(() => match.HasEnded);
        Assert.Contains(match.Pumbles.SelectMany(robber => robber.Chores), crime => crime.IsDone && IsSeenByCop(crime));

        bool IsSeenByCop(Chore crime) => match.Tasks.PlacesOf(crime.Id).Any(place => Vector2.Distance(place.Box.Middle, cop.Place) < 6);
    }

    /// <summary>A cop must not be able to win by standing in the cell.</summary>
    [Fact]
    public void Robbers_free_prisoners_even_while_a_cop_stands_in_the_cell()
    {
        var staged = new Staged<CopsMatch>(1, 10, GameMode.COPS_N_ROBBERS, GameMap.PRISON, room => new CopsMatch(room));
        CopsMatch match = staged.Match;
        Suspect cop = match.Devils.First();
        cop.Seat.IsBot = false;
        staged.Until(() =>
        {
            if (match.IsRunning) Staged<CopsMatch>.Put(cop, match.Map.MazeDoor!.Hold.Middle);
            return match.HasEnded;
        });
        int freed = match.Suspects.Sum(robber => robber.Mended);
        Assert.InRange(freed, 4, 100);
    }

    [Fact]
    public void Robbers_who_see_far_do_not_run_from_cops_all_the_time()
    {
        ParallelQuery<Played> matches = ParallelEnumerable.Range(1, 12).Select(seed => Play(seed, 10, sight: 3));
        Assert.Contains(matches, match => match.Winner == PlayerRole.PUMBLE);
    }

    static void Check(int matches)
    {
        if (int.TryParse(Environment.GetEnvironmentVariable("QUORRELS_MATCHES"), out int wanted)) matches = wanted;
        Played[] all = [.. ParallelEnumerable.Range(1, matches).Select(seed => Play(seed, 10))];
        int wonByCops = all.Count(p => p.Winner == PlayerRole.DEVIL);
        string report = $"cops won {wonByCops * 100 / all.Length} %; caught {all.Average(p => p.Found):0.0}, " +
            $"freed {all.Average(p => p.Freed):0.0}, escaped {all.Average(p => p.Escaped):0.0}, " +
            $"lost within {kEarlySeconds} seconds {all.Count(IsEarly) * 100.0 / all.Length:0.0} %; " +
            $"sat for {all.Sum(p => p.Sat) / all.Sum(p => p.Found):0.0} seconds; tasks {all.Average(p => p.Tasks):0} %; " +
            $"{all.Min(p => p.Seconds):0} to {all.Max(p => p.Seconds):0} seconds; stuck {all.Max(p => p.Stuck):0.0} {string.Concat(all.Select(p => p.Where))}";
        Assert.True(all.All(p => p.Winner != PlayerRole.NONE && p.Stuck < 10), report);
        if (matches >= 100) Assert.True(wonByCops / (double)all.Length is >= 0.35 and <= 0.65, report);
        // Robbers shouldn't lose before they have seen what the match is about.
        if (matches >= 100) Assert.True(all.Count(IsEarly) <= 0.03 * all.Length, report);
        // For tuning, the environment variable QUORRELS_MATCHES sets the number of matches. The test then always fails, to show the figures.
        if (wanted > 0) Assert.Fail(report);
    }

    static bool IsEarly(Played match) => match.Winner == PlayerRole.DEVIL && match.Seconds < kEarlySeconds;

    /// <summary>Measurements of a simulated match.</summary>
    /// <param name="Found">Number of arrests.</param>
    /// <param name="Escaped">Number of races through the maze that somebody has won.</param>
    /// <param name="Sat">Seconds that all prisoners together spent in cells.</param>
    /// <param name="Tasks">Percentage of the crimes that were committed.</param>
    /// <param name="Stuck">Longest time for which somebody stood still without a reason, in seconds.</param>
    /// <param name="Where">Who last stood still for 10 seconds, and where; empty if nobody did.</param>
    sealed record Played(PlayerRole Winner, double Seconds, int Found, int Freed, int Escaped, double Sat, int Tasks, double Stuck, string Where);

    static Played Play(int seed, int players, float sight = 1)
    {
        var staged = new Staged<CopsMatch>(seed, players, GameMode.COPS_N_ROBBERS, GameMap.PRISON, room => new CopsMatch(room));
        staged.Room.Settings.PumbleVision = sight;
        CopsMatch match = staged.Match;
        DateTimeOffset began = staged.Until(() => match.IsRunning).World.Now;
        var last = match.Suspects.ToDictionary(s => s, s => (s.Place, Since: staged.World.Now));
        double stuck = 0;
        double sat = 0;
        string where = "";
        int escaped = 0;
        string winner = "";
        while (!match.HasEnded && (staged.World.Now - began).TotalMinutes < 10)
        {
            DateTimeOffset before = staged.World.Now;
            staged.Step();
            sat += match.Captured.Count() * (staged.World.Now - before).TotalSeconds;
            if (match.Maze.DecidedFor != winner && match.Maze.DecidedFor.Length > 0) escaped++;
            winner = match.Maze.DecidedFor;
            foreach (Suspect s in match.Suspects)
            {
                bool isBusy = s.Chores.Exists(c => c.Started is not null && !c.IsDone);
                bool mayRest = isBusy || s.IsGhost || match.Of(s).IsCaptured || match.Maze.Has(s) || !match.IsRunning;
                if (mayRest || last[s].Place != s.Place) last[s] = (s.Place, staged.World.Now);
                double seconds = (staged.World.Now - last[s].Since).TotalSeconds;
                string role = s.IsDevil ? "cop" : "robber";
                if (seconds > 9.9) where = $"{s.Name} {role} at {s.Place}, seed {seed}";
                stuck = Math.Max(stuck, seconds);
            }
        }
        return new Played(match.Winner, (staged.World.Now - began).TotalSeconds, match.Suspects.Sum(s => s.Kills), match.Suspects.Sum(s => s.Mended),
            escaped, sat, match.Tasks.Done * 100 / match.Tasks.All, stuck, where);
    }
}
