using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Hide;

namespace Server.Tests.Rooms;

/// <summary>Tests Hide &amp; Seek in matches of bots, with a clock that jumps from step to step.</summary>
public class HideAndSeekPlaysTests
{
    [LongFact]
    public void Hide_and_Seek_matches_all_end_and_each_side_wins_its_share()
    {
        Check(matches: 200, GameMap.MANSION);
        Check(matches: 200, GameMap.PRISON);
    }

    [Theory]
    [InlineData(GameMap.MANSION)]
    [InlineData(GameMap.PRISON)]
    public void Hide_and_Seek_matches_end_and_no_bot_gets_stuck(GameMap map) => Check(matches: 12, map);

    /// <summary>If staying in one place were the best plan, nobody would do their tasks.</summary>
    [LongFact]
    public void A_hider_who_stays_until_forced_out_is_found_earlier_than_one_who_moves_on_or_works()
    {
        var lives = Enum.GetValues<Plan>().ToDictionary(plan => plan, plan => AverageSecondsUntilFound(plan, matches: 200));
        Assert.True(lives[Plan.Sits] < lives[Plan.Moves] && lives[Plan.Sits] < lives[Plan.Works], string.Join(", ", lives));
    }

    /// <summary>On a slow connection, the last steps of the leap arrive when the server has already started the seeker's rest.</summary>
    [Fact]
    public void A_seeker_finishes_a_leap_before_having_to_stand_still()
    {
        var staged = new Staged<HideMatch>(seed: 1, players: 10, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
        HideMatch match = staged.Match;
        staged.Until(() => match.IsRunning);
        Suspect seeker = match.Devils.First();
        seeker.Timers.Start(TimerType.KILL_COOLDOWN, seconds: 3, match.Now);
        foreach (var (seconds, mayMove) in new[] { (0.6, true), (1.0, false) })
        {
            staged.Until(() => seeker.Timers.Elapsed(TimerType.KILL_COOLDOWN, match.Now) >= seconds);
            Assert.Equal(mayMove, match.ReceiveMove(seeker.Seat, seeker.Seat.Position!));
        }
    }

    enum Plan
    {
        /// <summary>Returns to the previous hiding place as soon as possible.</summary>
        Sits,

        /// <summary>Goes from one hiding place to another.</summary>
        Moves,

        /// <summary>Does tasks. Hides only at the start and while fleeing from a seeker.</summary>
        Works,
    }

    static double AverageSecondsUntilFound(Plan plan, int matches) =>
        ParallelEnumerable.Range(1, matches).Select(seed => SecondsUntilFound(plan, seed)).Average();

    /// <summary>Plays a match with a bot that follows this plan. Returns how many seconds after the counting the bot is found, or the match ends.</summary>
    static double SecondsUntilFound(Plan plan, int seed)
    {
        const int kStepsBetweenDecisions = 20;
        var staged = new Staged<HideMatch>(seed, players: 10, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
        HideMatch match = staged.Match;
        staged.Until(() => match.IsRunning);
        Suspect me = match.Pumbles.ElementAt(seed % match.Pumbles.Count());
        Hider body = match.mBots.Bots.OfType<Hider>().First(bot => bot.Me == me);
        // By itself, the bot hides only at the start and while fleeing. Unless it is to do tasks, it then stays hidden until it is forced out.
        double[] secondsHidden = plan == Plan.Works ? [5, 10] : [999, 999];
        body.Rules = body.Rules with { Hides = 0, StaysHidden = secondsHidden };
        HidingPlace? lastPlace = null, destination = null;
        for (int step = 0; !match.HasEnded && me.IsPlaying; step++)
        {
            staged.Step();
            if (plan != Plan.Works) SendToNextPlace(step);
        }
        return match.SecondsSought;

        // Sends the bot to its next hiding place once it has left the last one. It finds the first one by itself.
        void SendToNextPlace(int step)
        {
            if (match.Places.Of(me) is { } place)
            {
                lastPlace = place;
                destination = null;
                return;
            }
            bool mayDecide = step % kStepsBetweenDecisions == 0 && !body.IsFleeing;
            if (!mayDecide || lastPlace is null) return;
            destination ??= plan == Plan.Sits ? lastPlace : ChooseOtherThan(lastPlace);
            // The order is repeated on the way, since the bot may have fled or begun a task in the meantime.
            body.Do(body.GoAndHide(destination));
        }

        // Chooses one of the three nearest free places.
        HidingPlace ChooseOtherThan(HidingPlace previous)
        {
            IEnumerable<HidingPlace> free = match.Places.All.Where(place => place != previous && place.Occupant is null);
            return free.OrderBy(place => System.Numerics.Vector2.Distance(place.Exit, me.Place)).ElementAt(match.Chance.Next(3));
        }
    }

    /// <summary>
    /// Plays matches, and checks that all of them end and nobody is stuck for 10 seconds. Of 100 or more matches, each side must win at least 35 %.
    /// </summary>
    static void Check(int matches, GameMap map)
    {
        // For tuning, the environment variable QUORRELS_MATCHES sets the number of matches. The test then always fails, to show the figures.
        if (int.TryParse(Environment.GetEnvironmentVariable("QUORRELS_MATCHES"), out int wanted)) matches = wanted;
        Played[] all = [.. ParallelEnumerable.Range(1, matches).Select(seed => Play(seed, players: 10, map))];
        string[] figures =
        [
            $"devils won {all.Count(p => p.Winner == PlayerRole.DEVIL) * 100 / all.Length} %",
            $"found {all.Average(p => p.Found):0.0}, in places {all.Average(p => p.FoundInPlaces):0.0}",
            $"tasks {all.Average(p => p.PercentOfTasks):0} %",
            $"{all.Min(p => p.Seconds):0} to {all.Max(p => p.Seconds):0} seconds, {all.Average(p => p.Seconds):0} on average",
            $"hid in {all.SelectMany(p => p.UsedPlaces).Distinct().Count()} places, {all.Average(p => p.UsedPlaces.Count):0.0} a match",
            $"stuck {all.Max(p => p.SecondsStuck):0.0}",
        ];
        string report = string.Join("; ", figures);
        Assert.True(all.All(p => p.Winner != PlayerRole.NONE && p.SecondsStuck < 10), report);
        double devilsShare = all.Count(p => p.Winner == PlayerRole.DEVIL) / (double)all.Length;
        if (matches >= 100) Assert.True(devilsShare is >= 0.35 and <= 0.65, report);
        if (wanted > 0) Assert.Fail(report);
    }

    /// <param name="SecondsStuck">Longest time for which somebody stood still without a reason.</param>
    sealed record Played(
        PlayerRole Winner, double Seconds, int Found, int FoundInPlaces, int PercentOfTasks, HashSet<int> UsedPlaces, double SecondsStuck);

    static Played Play(int seed, int players, GameMap map)
    {
        var staged = new Staged<HideMatch>(seed, players, GameMode.HIDE_N_SEEK, map, room => new HideMatch(room));
        HideMatch match = staged.Match;
        DateTimeOffset began = staged.World.Now;
        var stuckSince = match.Suspects.ToDictionary(s => s, s => (s.Place, Time: staged.World.Now));
        HashSet<int> usedPlaces = [];
        double secondsStuck = 0;
        while (!match.HasEnded && (staged.World.Now - began).TotalMinutes < 10)
        {
            staged.Step();
            usedPlaces.UnionWith(match.Places.All.Where(place => place.Occupant is not null).Select(place => place.Id));
            foreach (Suspect s in match.Suspects)
            {
                bool isWorking = s.Chores.Exists(c => c.Started is not null && !c.IsDone);
                bool isHiding = match.Places.Of(s) is not null;
                bool mayStand = s.IsGhost || isWorking || isHiding || (s.IsDevil && match.Rests(s));
                bool isStuck = match.IsRunning && !mayStand && stuckSince[s].Place == s.Place;
                if (!isStuck) stuckSince[s] = (s.Place, staged.World.Now);
                secondsStuck = Math.Max(secondsStuck, (staged.World.Now - stuckSince[s].Time).TotalSeconds);
            }
        }
        int foundInPlaces = match.Suspects.Count(s => s.Body is { HiddenAtId.Length: > 0 });
        return new Played(match.Winner, (staged.World.Now - began).TotalSeconds, match.Suspects.Sum(s => s.Kills), foundInPlaces,
            match.Tasks.Done * 100 / match.Tasks.All, usedPlaces, secondsStuck);
    }
}
