using System.Numerics;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Prison;
using Xunit.Abstractions;

namespace Server.Tests.Rooms;

/// <summary>Tests how bots react in single situations.</summary>
public class BotMomentsTests(ITestOutputHelper output)
{
    /// <param name="met">Number of innocents beside the devil. All others are far away.</param>
    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    [InlineData(3, false)]
    public void A_devil_strikes_only_where_there_is_no_witness(int met, bool strikes)
    {
        var staged = new Staged<MysteryMatch>(seed: 2, players: 6, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
        MysteryMatch match = staged.Match;
        LetStandStill(staged, match.Pumbles, () => match.IsOpen);
        Suspect devil = match.Devils.Single();
        devil.Timers.Clear(); // so that the devil may kill at once
        DateTimeOffset since = match.Now;
        staged.Until(() =>
        {
            // Icons is the place in a room where map screens show its players.
            Vector2 faraway = match.Map.Rooms.MaxBy(room => Vector2.Distance(room.Icons, devil.Place))!.Icons;
            foreach (var (index, pumble) in match.Pumbles.Index()) Staged<MysteryMatch>.Put(pumble, index < met ? devil.Place : faraway);
            return devil.Kills > 0 || (match.Now - since).TotalSeconds > 20;
        });
        Assert.Equal(strikes, devil.Kills > 0);
    }

    [Fact]
    public void A_bot_that_finds_a_body_nearly_always_reports_it()
    {
        int calls = ParallelEnumerable.Range(1, 24).Count(FinderCalls);
        output.WriteLine($"{calls} calls");
        Assert.InRange(calls, 16, 24);

        static bool FinderCalls(int seed)
        {
            var staged = new Staged<MysteryMatch>(seed, players: 6, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
            MysteryMatch match = staged.Match;
            staged.Until(() => match.IsOpen);
            foreach (Suspect devil in match.Devils) devil.Timers.Start(TimerType.KILL_COOLDOWN, seconds: 300, match.Now);
            Suspect dead = match.Pumbles.First(), finder = match.Pumbles.Last();
            // Waits until the finder is alone.
            staged.Until(() => !match.Living.Any(other => other != finder && Vector2.Distance(other.Place, finder.Place) < 9));
            Staged<MysteryMatch>.Put(dead, finder.Place);
            dead.Die(DeadReason.KILLED, match.Now);
            DateTimeOffset since = match.Now;
            staged.Until(() => match.Meeting.IsOn || (match.Now - since).TotalSeconds > 4);
            return match.Meeting.IsOn;
        }
    }

    [Fact]
    public void After_a_meeting_everybody_sets_out_from_the_table()
    {
        var staged = new Staged<MysteryMatch>(seed: 3, players: 10, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
        MysteryMatch match = staged.Match;
        staged.Until(() => match.HasMet && match.IsOpen);
        DateTimeOffset end = match.Now + TimeSpan.FromSeconds(1);
        staged.Until(() => match.Now >= end);
        // Nobody has come further than they can walk in this second.
        Assert.All(match.Living, who => Assert.InRange(Vector2.Distance(match.StartOf(who), who.Place), 0, match.SpeedOf(who) * 1.1f));
    }

    /// <summary>The bot may overlook a hunter behind it, but not one who stands in its way.</summary>
    [Theory]
    [InlineData(GameMode.HIDE_N_SEEK, GameMap.MANSION)]
    [InlineData(GameMode.COPS_N_ROBBERS, GameMap.PRISON)]
    public void A_fleeing_bot_turns_round_when_a_hunter_blocks_the_way(GameMode mode, GameMap map)
    {
        const float kBehind = 5, kAhead = 6, kTouch = 1.5f;
        float[] distances = [.. ParallelEnumerable.Range(1, 24).Select(NearestDistance)];
        output.WriteLine(string.Join(' ', distances.Order().Select(distance => $"{distance:0.0}")));
        Assert.InRange(distances.Count(distance => distance < kTouch), 0, 8);

        // Lets a hunter block the way of a bot that flees. Returns how near the bot comes to the hunter then.
        float NearestDistance(int seed)
        {
            var staged = new Staged<DeductionMatch>(seed, players: 8, mode, map, room => (DeductionMatch)GameModes.All[mode].ClassicRules!(room));
            DeductionMatch match = staged.Match;
            LetStandStill(staged, match.Devils, () => match.IsRunning);
            Suspect hunter = match.Devils.First();
            // Bots that hide ignore a hunter who is still counting.
            hunter.Timers.Clear();
            // Lets the others leave their starting places.
            Run(seconds: 15, eachStep: () => { });
            Suspect prey = FindWalkingPumble();
            // The hunter chases the prey from behind.
            Run(seconds: 2.5, eachStep: () =>
            {
                if (StepAndGetHeading(prey) is { } heading) Staged<DeductionMatch>.Put(hunter, prey.Place - kBehind * heading);
            });
            // As soon as the way ahead of the prey is open, the hunter steps into it.
            Vector2 ahead = default;
            staged.Until(() =>
            {
                if (StepAndGetHeading(prey) is not { } heading) return false;
                ahead = prey.Place + kAhead * heading;
                return match.Map.Obstacles.CanWalk(prey.Place, ahead, clearance: 0.4f);
            });
            Staged<DeductionMatch>.Put(hunter, ahead);
            float nearest = kAhead;
            Run(seconds: 3, eachStep: () => nearest = Math.Min(nearest, Vector2.Distance(prey.Place, hunter.Place)));
            return nearest;

            // Returns the first pumble that is seen walking. Lets a step pass for each one that is looked at.
            Suspect FindWalkingPumble()
            {
                Suspect? walking = null;
                staged.Until(() =>
                {
                    foreach (Suspect pumble in match.Pumbles)
                    {
                        if (StepAndGetHeading(pumble) is null) continue;
                        walking = pumble;
                        return true;
                    }
                    return false;
                });
                return walking!;
            }

            // Lets a step pass. Returns the direction in which the player has walked; null if they stood still or were put somewhere else.
            Vector2? StepAndGetHeading(Suspect who)
            {
                Vector2 before = who.Place;
                staged.Step();
                bool isWalking = Vector2.Distance(before, who.Place) is >= 0.05f and <= 1;
                return isWalking ? Vector2.Normalize(who.Place - before) : null;
            }

            void Run(double seconds, Action eachStep)
            {
                DateTimeOffset end = match.Now + TimeSpan.FromSeconds(seconds);
                staged.Until(() =>
                {
                    eachStep();
                    return match.Now >= end;
                });
            }
        }
    }

    /// <summary>Only one crime is left. The fewer there are, the more often cops run to the noise.</summary>
    [Fact]
    public void A_cop_often_runs_to_the_noise_of_a_crime()
    {
        const float kNear = 3, kSeconds = 5;
        int runs = ParallelEnumerable.Range(1, 120).Count(CopRunsThere);
        output.WriteLine($"{runs} runs");
        Assert.InRange(runs, 55, 100);

        static bool CopRunsThere(int seed)
        {
            var staged = new Staged<CopsMatch>(seed, players: 5, GameMode.COPS_N_ROBBERS, GameMap.PRISON, room => new CopsMatch(room));
            CopsMatch match = staged.Match;
            LetStandStill(staged, match.Pumbles, () => match.IsRunning);
            Suspect thief = match.Pumbles.First(), cop = match.Devils.Single();
            Chore crime = thief.Chores.First(chore => chore.IsOpen);
            IEnumerable<Chore> otherCrimes = match.Pumbles.SelectMany(robber => robber.Chores).Where(chore => chore != crime);
            foreach (Chore other in otherCrimes) other.IsDone = true;
            Vector2 farAway = new(999);
            foreach (Suspect robber in match.Pumbles) Staged<CopsMatch>.Put(robber, farAway);
            // In front of the object at which the crime is committed.
            Vector2 there = match.Tasks.PlacesOf(crime.Id).First().Box.Middle - new Vector2(0, 0.9f);
            Staged<CopsMatch>.Put(thief, there);
            // The cop begins in a random room that is neither near nor far.
            Vector2 start = match.Map.Rooms.Select(room => room.Icons).Where(place => Vector2.Distance(place, there) is > 12 and < 22)
                .MinBy(_ => match.Chance.Next());
            match.Lead(cop, start);
            // The cop hasn't heard of a crime for so long that it hears this one from anywhere.
            match.Of(cop).HeardAt = default;
            Assert.True(match.Tasks.Begin(thief, crime));
            DateTimeOffset end = match.Now + TimeSpan.FromSeconds(kSeconds);
            staged.Until(() => match.Now >= end || Vector2.Distance(cop.Place, there) < kNear);
            return match.Now < end;
        }
    }

    /// <summary>If the bot and the player stood in the same place, one would hide the other for as long as the task takes.</summary>
    [Theory]
    [InlineData(0.4f)]
    [InlineData(-0.4f)]
    public void A_working_bot_steps_aside_for_a_player_who_comes_to_the_same_place(float above)
    {
        int hidden = ParallelEnumerable.Range(1, 24).Count(IsOneHidden);
        output.WriteLine($"{hidden} are hidden");
        Assert.InRange(hidden, 0, 4);

        bool IsOneHidden(int seed)
        {
            var staged = new Staged<MysteryMatch>(seed, players: 6, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
            MysteryMatch match = staged.Match;
            staged.Until(() => match.IsOpen);
            Suspect player = match.Pumbles.First(), worker = match.Pumbles.Last();
            staged.Person(player.Seat); // Bots step aside only for players. The character's own bot still moves it.
            staged.Until(() => worker.Chores.Any(chore => chore.Started is not null && !chore.IsDone));
            Staged<MysteryMatch>.Put(player, worker.Place + new Vector2(0, above));
            DateTimeOffset since = match.Now;
            staged.Until(() => (match.Now - since).TotalSeconds > 1);
            return Math.Abs(player.Place.X - worker.Place.X) < 0.9f;
        }
    }

    /// <summary>
    /// Lets the match begin, and makes these characters stand still for all of it. The server controls only characters that are bots when the match begins,
    /// so they are players until then.
    /// </summary>
    static void LetStandStill<T>(Staged<T> staged, IEnumerable<Suspect> who, Func<bool> hasBegun) where T : DeductionMatch
    {
        // While there are only bots, the match doesn't wait for a scene to load.
        staged.Step();
        List<ClassicSeat> seats = [.. who.Select(suspect => suspect.Seat)];
        foreach (ClassicSeat seat in seats) seat.BecomePerson();
        staged.Until(hasBegun);
        // Players would be evicted for standing still, and the bots would go easy on them as newcomers.
        foreach (ClassicSeat seat in seats)
        {
            seat.IsBot = true;
            seat.Visitor = null;
        }
    }
}
