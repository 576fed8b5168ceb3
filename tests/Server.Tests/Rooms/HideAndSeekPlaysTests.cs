using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Hide;

namespace Server.Tests.Rooms;

/// <summary>Tests Hide &amp; Seek in whole matches of bots, with a clock that jumps from step to step.</summary>
public class HideAndSeekPlaysTests
{
    [LongFact]
    public void Hide_and_Seek_matches_all_end_and_each_side_wins_its_share()
    {
        Check(200, GameMap.MANSION);
        Check(200, GameMap.PRISON);
    }

    [Theory]
    [InlineData(GameMap.MANSION)]
    [InlineData(GameMap.PRISON)]
    public void Hide_and_Seek_matches_end_and_no_bot_gets_stuck(GameMap map) => Check(12, map);

    /// <summary>If staying in one place were the best plan, nobody would do their tasks.</summary>
    [LongFact]
    public void A_hider_who_stays_until_forced_out_is_found_earlier_than_one_who_moves_on_or_works()
    {
        var lives = Enum.GetValues<Plan>().ToDictionary(plan => plan, plan => SecondsUntilFound(plan, 200));
        Assert.True(lives[Plan.Sits] < lives[Plan.Moves] && lives[Plan.Sits] < lives[Plan.Works], string.Join(", ", lives));
    }

    /// <summary>With a delay of 0.15 s each way, the last step of the leap arrives up to 0.6 s after the server has started the seeker's rest.</summary>
    [Fact]
    public void A_seeker_finishes_a_leap_before_having_to_stand_still()
    {
        var staged = new Staged<HideMatch>(1, 10, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
        HideMatch match = staged.Match;
        staged.Until(() => match.IsRunning);
        Suspect seeker = match.Devils.First();
        seeker.Timers.Start(TimerType.KILL_COOLDOWN, 3, match.Now);
        foreach (var (seconds, lets) in new[] { (0.6, true), (1.0, false) })
        {
            staged.Until(() => seeker.Timers.Runs(TimerType.KILL_COOLDOWN, match.Now) >= seconds);
            Assert.Equal(lets, match.LetsMove(seeker.Seat, seeker.Seat.Position!));
        }
    }

    enum Plan
    {
        /// <summary>Returns to the same hiding place as soon as possible.</summary>
        Sits,

        /// <summary>Hides in another place each time.</summary>
        Moves,

        /// <summary>Does tasks, and hides only from seekers in sight.</summary>
        Works,
    }

    /// <summary>Returns the average time in seconds until a bot that follows this plan is found, or the match ends.</summary>
    static double SecondsUntilFound(Plan plan, int matches)
    {
        return ParallelEnumerable.Range(1, matches).Select(SecondsInMatch).Average();

        double SecondsInMatch(int seed)
        {
            var staged = new Staged<HideMatch>(seed, 10, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
            HideMatch match = staged.Match;
            staged.Until(() => match.IsRunning);
            Suspect me = match.Pumbles.ElementAt(seed % match.Pumbles.Count());
            Hider body = match.mBots.Bots.OfType<Hider>().First(bot => bot.Me == me);
            body.Rules = body.Rules with { Hides = 0, StaysHidden = plan == Plan.Works ? [5, 10] : [999, 999] };
            HidingPlace? last = null, next = null;
            double seconds = 0;
            for (int step = 0; !match.HasEnded && me.IsPlaying; step++)
            {
                staged.Step();
                seconds = match.SecondsSought;
                if (plan == Plan.Works) continue;
                if (match.Places.Of(me) is { } place)
                {
                    last = place;
                    next = null;
                }
                else if (step % 20 == 0 && !body.IsFleeing && last is not null)
                {
                    next ??= plan == Plan.Sits ? last : ChooseOther(last);
                    body.Do(body.GoAndHide(next));
                }
            }
            return seconds;

            HidingPlace ChooseOther(HidingPlace than)
            {
                IEnumerable<HidingPlace> free = match.Places.All.Where(place => place != than && place.Occupant is null);
                return free.OrderBy(place => System.Numerics.Vector2.Distance(place.Exit, me.Place)).ElementAt(match.Chance.Next(3));
            }
        }
    }

    /// <summary>
    /// Plays matches, and checks that all of them end and nobody is stuck for 10 seconds. Of 100 or more matches, each side must win at least 35 %.
    /// </summary>
    static void Check(int matches, GameMap map)
    {
        // For tuning, the environment variable QUORRELS_MATCHES sets the number of matches. The test then always fails, to show the figures.
        if (int.TryParse(Environment.GetEnvironmentVariable("QUORRELS_MATCHES"), out int wanted)) matches = wanted;
        Played[] all = [.. ParallelEnumerable.Range(1, matches).Select(seed => Play(seed, 10, map))];
        string[] figures =
        [
            $"devils won {all.Count(p => p.Winner == PlayerRole.DEVIL) * 100 / all.Length} %",
            $"found {all.Average(p => p.Found):0.0}, in places {all.Average(p => p.InPlaces):0.0}",
            $"tasks {all.Average(p => p.Tasks):0} %",
            $"{all.Min(p => p.Seconds):0} to {all.Max(p => p.Seconds):0} seconds, {all.Average(p => p.Seconds):0} on average",
            $"hid in {all.SelectMany(p => p.Hid).Distinct().Count()} places, {all.Average(p => p.Hid.Count):0.0} a match",
            $"stuck {all.Max(p => p.Stuck):0.0}",
        ];
        string report = string.Join("; ", figures);
        Assert.True(all.All(p => p.Winner != PlayerRole.NONE && p.Stuck < 10), report);
        double devilsShare = all.Count(p => p.Winner == PlayerRole.DEVIL) / (double)all.Length;
        if (matches >= 100) Assert.True(devilsShare is >= 0.35 and <= 0.65, report);
        if (wanted > 0) Assert.Fail(report);
    }

    sealed record Played(PlayerRole Winner, double Seconds, int Found, int InPlaces, int Tasks, HashSet<int> Hid, double Stuck);

    static Played Play(int seed, int players, GameMap map)
    {
        var staged = new Staged<HideMatch>(seed, players, GameMode.HIDE_N_SEEK, map, room => new HideMatch(room));
        HideMatch match = staged.Match;
        DateTimeOffset began = staged.World.Now;
        var last = match.Suspects.ToDictionary(s => s, s => (s.Place, Since: staged.World.Now));
        HashSet<int> hid = [];
        double stuck = 0;
        while (!match.HasEnded && (staged.World.Now - began).TotalMinutes < 10)
        {
            staged.Step();
            hid.UnionWith(match.Places.All.Where(place => place.Occupant is not null).Select(place => place.Id));
            foreach (Suspect s in match.Suspects)
            {
                bool isWorking = s.Chores.Exists(c => c.Started is not null && !c.IsDone);
                bool isHiding = match.Places.Of(s) is not null;
                bool mayStand = s.IsGhost || isWorking || isHiding || (s.IsDevil && match.Rests(s));
                if (mayStand || last[s].Place != s.Place || !match.IsRunning) last[s] = (s.Place, staged.World.Now);
                stuck = Math.Max(stuck, (staged.World.Now - last[s].Since).TotalSeconds);
            }
        }
        int inPlaces = match.Suspects.Count(s => s.Body is { HiddenAtId.Length: > 0 });
        return new Played(match.Winner, (staged.World.Now - began).TotalSeconds, match.Suspects.Sum(s => s.Kills), inPlaces,
            match.Tasks.Done * 100 / match.Tasks.All, hid, stuck);
    }
}
