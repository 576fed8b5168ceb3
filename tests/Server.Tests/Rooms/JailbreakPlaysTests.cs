using System.Numerics;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Prison;

namespace Server.Tests.Rooms;

/// <summary>Tests Jailbreak in whole matches, with a clock that jumps from step to step.</summary>
public class JailbreakPlaysTests
{
    /// <summary>Seconds within which robbers should hardly ever lose.</summary>
    const int kEarlySeconds = 150;

    /// <summary>Seconds after which a bot that stands still without a reason counts as stuck.</summary>
    const int kStuckSeconds = 10;

    [LongFact]
    public void Jailbreak_matches_all_end_and_each_side_wins_its_share() => Check(matches: 200);

    [Fact]
    public void Jailbreak_matches_end_and_no_bot_gets_stuck() => Check(matches: 12);

    /// <summary>A cop must not be able to win by standing still beside the place of a crime.</summary>
    [Fact]
    public void Robbers_commit_crimes_even_in_sight_of_a_cop_who_stands_still()
    {
        var staged = new Staged<CopsMatch>(seed: 1, players: 10, GameMode.COPS_N_ROBBERS, GameMap.PRISON, room => new CopsMatch(room));
        CopsMatch match = staged.Match;
        Suspect cop = match.Devils.First();
        // A disconnected player stands still.
        cop.Seat.IsBot = false;
        staged.Until(() => match.HasEnded);
        Assert.Contains(match.Pumbles.SelectMany(robber => robber.Chores), crime => crime.IsDone && IsSeenByCop(crime));

        bool IsSeenByCop(Chore crime) => match.Tasks.PlacesOf(crime.Id).Any(place => Vector2.Distance(place.Box.Middle, cop.Place) < 6);
    }

    /// <summary>A cop must not be able to win by standing in the cell.</summary>
    [Fact]
    public void Robbers_free_prisoners_even_while_a_cop_stands_in_the_cell()
    {
        var staged = new Staged<CopsMatch>(seed: 1, players: 10, GameMode.COPS_N_ROBBERS, GameMap.PRISON, room => new CopsMatch(room));
        CopsMatch match = staged.Match;
        Suspect cop = match.Devils.First();
        // A disconnected player does nothing.
        cop.Seat.IsBot = false;
        staged.RepeatUntil(() => match.HasEnded, () =>
        {
            if (match.IsRunning) Staged<CopsMatch>.Put(cop, match.Map.MazeDoor!.Hold.Middle);
        });
        int freed = match.Suspects.Sum(robber => robber.Freed);
        Assert.InRange(freed, 4, 100);
    }

    [Fact]
    public void Robbers_who_see_far_do_not_run_from_cops_all_the_time()
    {
        ParallelQuery<Played> matches = ParallelEnumerable.Range(1, 12).Select(seed => Play(seed, players: 10, sight: 3));
        Assert.Contains(matches, match => match.Winner == PlayerRole.PUMBLE);
    }

    static void Check(int matches)
    {
        // For tuning, the environment variable QUORRELS_MATCHES sets the number of matches. The test then always fails, to show the figures.
        if (int.TryParse(Environment.GetEnvironmentVariable("QUORRELS_MATCHES"), out int wanted)) matches = wanted;
        Played[] all = [.. ParallelEnumerable.Range(1, matches).Select(seed => Play(seed, players: 10))];
        int wonByCops = all.Count(p => p.Winner == PlayerRole.DEVIL);
        string report = $"cops won {wonByCops * 100 / all.Length} %; caught {all.Average(p => p.Arrests):0.0}, " +
            $"freed {all.Average(p => p.Freed):0.0}, escaped {all.Average(p => p.Escaped):0.0}, " +
            $"lost within {kEarlySeconds} seconds {all.Count(IsEarly) * 100.0 / all.Length:0.0} %; " +
            $"sat for {all.Sum(p => p.SecondsInCells) / all.Sum(p => p.Arrests):0.0} seconds; tasks {all.Average(p => p.PercentOfCrimes):0} %; " +
            $"{all.Min(p => p.Seconds):0} to {all.Max(p => p.Seconds):0} seconds; " +
            $"stuck {all.Max(p => p.SecondsStuck):0.0} {string.Concat(all.Select(p => p.WhoWasStuck))}";
        Assert.True(all.All(p => p.Winner != PlayerRole.NONE && p.SecondsStuck < kStuckSeconds), report);
        if (matches >= 100) Assert.True(wonByCops / (double)all.Length is >= 0.35 and <= 0.65, report);
        // Robbers shouldn't lose before they have seen what the match is about.
        if (matches >= 100) Assert.True(all.Count(IsEarly) <= 0.03 * all.Length, report);
        if (wanted > 0) Assert.Fail(report);
    }

    static bool IsEarly(Played match) => match.Winner == PlayerRole.DEVIL && match.Seconds < kEarlySeconds;

    /// <summary>Measurements of a simulated match.</summary>
    /// <param name="Escaped">Number of races through the maze that somebody has won.</param>
    /// <param name="SecondsInCells">Sum for all prisoners.</param>
    /// <param name="SecondsStuck">Longest time for which somebody stood still without a reason.</param>
    /// <param name="WhoWasStuck">Who was last stuck, and where; empty if nobody was.</param>
    sealed record Played(PlayerRole Winner, double Seconds, int Arrests, int Freed, int Escaped, double SecondsInCells, int PercentOfCrimes,
        double SecondsStuck, string WhoWasStuck);

    static Played Play(int seed, int players, float sight = 1)
    {
        var staged = new Staged<CopsMatch>(seed, players, GameMode.COPS_N_ROBBERS, GameMap.PRISON, room => new CopsMatch(room));
        staged.Room.Settings.PumbleVision = sight;
        CopsMatch match = staged.Match;
        staged.Until(() => match.IsRunning);
        DateTimeOffset began = staged.World.Now;
        var lastMoves = match.Suspects.ToDictionary(s => s, s => (s.Place, Since: staged.World.Now));
        double secondsStuck = 0;
        double secondsInCells = 0;
        string whoWasStuck = "";
        int escaped = 0;
        string lastWinner = "";
        while (!match.HasEnded && (staged.World.Now - began).TotalMinutes < 10)
        {
            DateTimeOffset before = staged.World.Now;
            staged.Step();
            secondsInCells += match.Captured.Count() * (staged.World.Now - before).TotalSeconds;
            // The winner's id stays until the next race begins, but counts only once.
            string winner = match.Maze.DecidedFor;
            bool isNewWinner = winner.Length > 0 && winner != lastWinner;
            if (isNewWinner) escaped++;
            lastWinner = winner;
            foreach (Suspect s in match.Suspects)
            {
                bool isBusy = s.Chores.Exists(c => c.Started is not null && !c.IsDone);
                bool mayRest = isBusy || s.IsGhost || match.Of(s).IsCaptured || match.Maze.Has(s) || !match.IsRunning;
                if (mayRest || lastMoves[s].Place != s.Place) lastMoves[s] = (s.Place, staged.World.Now);
                double seconds = (staged.World.Now - lastMoves[s].Since).TotalSeconds;
                string role = s.IsDevil ? "cop" : "robber";
                if (seconds >= kStuckSeconds) whoWasStuck = $"{s.Name} {role} at {s.Place}, seed {seed}";
                secondsStuck = Math.Max(secondsStuck, seconds);
            }
        }
        return new Played(match.Winner, (staged.World.Now - began).TotalSeconds,
            Arrests: match.Suspects.Sum(s => s.Kills), Freed: match.Suspects.Sum(s => s.Freed), escaped, secondsInCells,
            PercentOfCrimes: match.Tasks.Done * 100 / match.Tasks.All, secondsStuck, whoWasStuck);
    }
}
