using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Hide;
using Server.Rooms.Deduction.Prison;

namespace Server.Tests.Rooms;

public class HideAndSeekTests
{
    /// <summary>The player stands still where everybody starts.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(9, false)]
    public void Seekers_overlook_a_newcomer_for_half_a_minute(int matches, bool isSpared)
    {
        bool[] free = [.. Enumerable.Range(1, 4).Select(IsStillFree)];
        Assert.Equal(isSpared, free.All(isFree => isFree));

        bool IsStillFree(int seed)
        {
            var staged = new Staged<HideMatch>(seed, players: 8, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
            Suspect me = staged.Match.Pumbles.First();
            me.Seat.Account = me.Seat.Account with { Statistics = new Dictionary<string, int> { [Matches.PlayedOf(GameMode.HIDE_N_SEEK)] = matches } };
            me.Seat.IsBot = false;
            staged.Until(() => staged.Match.IsRunning && staged.Match.SecondsSought > 29);
            return me.IsPlaying;
        }
    }

    [Fact]
    public void A_hiding_place_holds_one_player_whom_only_a_search_finds()
    {
        var staged = new Staged<HideMatch>(seed: 1, players: 8, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
        HideMatch match = staged.Match;
        staged.Until(() => MaySeekersSearch() && HidersInTheOpen().Count() > 1 && match.Places.All.Any(IsFree));
        Suspect seeker = match.Devils.First(), other = match.Devils.Last();
        Suspect[] hiders = [.. HidersInTheOpen().Take(2)];
        HidingPlace place = match.Places.All.First(IsFree);

        // Nobody can hide from a distance, and the place has room for one only.
        SendDevilsAway();
        Staged<HideMatch>.Put(hiders[0], place.Exit + new Vector2(9, 0));
        Assert.False(match.Places.Enter(hiders[0], place));
        foreach (Suspect hider in hiders) Staged<HideMatch>.Put(hider, place.Exit);
        Assert.True(match.Places.Enter(hiders[0], place));
        Assert.False(match.Places.Enter(hiders[1], place));
        // Only the other hiders learn which place it is.
        Assert.NotEqual(place.Name, match.PlaceFor(seeker.Seat, hiders[0].Seat).HiddenAtId);
        Assert.Equal(place.Name, match.PlaceFor(hiders[1].Seat, hiders[0].Seat).HiddenAtId);

        // A seeker has to search the place before catching the hider, who then can't get out.
        foreach (Suspect devil in match.Devils) Staged<HideMatch>.Put(devil, place.Exit);
        Assert.False(match.Catch(seeker, hiders[0]));
        Assert.True(match.Places.Search(seeker, place));
        Assert.False(match.Places.Leave(hiders[0]));
        // A seeker can't search the next place right away.
        HidingPlace next = match.Places.All.First(p => p != place && !match.Places.IsSearched(p));
        Staged<HideMatch>.Put(seeker, next.Exit);
        Assert.False(match.Places.Search(seeker, next));
        Staged<HideMatch>.Put(seeker, place.Exit);
        // Only the seeker who searches the place can catch the hider.
        if (other != seeker) Assert.False(match.Catch(other, hiders[0]));
        Assert.True(match.Catch(seeker, hiders[0]));
        Assert.False(hiders[0].IsPlaying);
        Assert.Null(place.Occupant);
        Assert.Equal(place.Name, hiders[0].Body!.HiddenAtId);

        // After a catch the seeker has to rest.
        Assert.False(match.Catch(seeker, hiders[1]));

        // The seekers don't know about the next player who hides there.
        staged.Until(() => !match.Places.IsSearched(place) && place.Occupant is null && HidersInTheOpen().Any());
        Suspect late = HidersInTheOpen().First();
        SendDevilsAway();
        Staged<HideMatch>.Put(late, place.Exit);
        Assert.True(match.Places.Enter(late, place));
        Assert.NotEqual(place.Name, match.PlaceFor(seeker.Seat, late.Seat).HiddenAtId);

        // A player who has left a hiding place can't hide again at once.
        Assert.True(match.Places.Leave(late));
        Assert.False(match.Places.Enter(late, place));

        void SendDevilsAway()
        {
            Vector2 faraway = match.Map.Rooms.MaxBy(room => Vector2.Distance(room.Icons, place.Exit))!.Icons;
            foreach (Suspect devil in match.Devils) Staged<HideMatch>.Put(devil, faraway);
        }

        bool MaySeekersSearch() => match.IsRunning && !match.Devils.Any(match.Rests) && match.Devils.All(match.Places.MaySearch);
        bool IsFree(HidingPlace place) => place.Occupant is null && !match.Places.IsSearched(place);
        IEnumerable<Suspect> HidersInTheOpen() => match.Pumbles.Where(p => match.Places.Of(p) is null && match.Places.MayHide(p));
    }

    [Fact]
    public void A_player_who_learns_late_of_being_caught_returns_to_the_body_at_once()
    {
        var staged = new Staged<HideMatch>(seed: 5, players: 8, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
        HideMatch match = staged.Match;
        staged.Until(() => match.IsRunning && !match.Devils.Any(match.Rests));
        Suspect seeker = match.Devils.First(), hider = match.Pumbles.First();
        match.Places.Free(hider);
        Staged<HideMatch>.Put(hider, seeker.Place);
        hider.Timers.Clear();
        Assert.True(match.Catch(seeker, hider));

        // The player has run on for three seconds.
        Position body = hider.Body!;
        Vector2 faraway = hider.Place + new Vector2(0, 3 * match.SpeedOf(hider));
        Staged<HideMatch>.Put(hider, faraway);
        Assert.True(match.ReceiveMove(hider.Seat, body));
        // Later, the ghost has to walk.
        DateTimeOffset later = match.Now.AddSeconds(10);
        staged.Until(() => match.Now > later);
        Staged<HideMatch>.Put(hider, faraway);
        Assert.False(match.ReceiveMove(hider.Seat, body));
    }

    [Fact]
    public void The_last_hider_is_not_saved_if_the_time_runs_out_during_the_capture()
    {
        var staged = new Staged<HideMatch>(seed: 5, players: 8, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
        HideMatch match = staged.Match;
        staged.Until(() => match.IsRunning && !match.Devils.Any(match.Rests));
        Suspect seeker = match.Devils.First();
        foreach (Suspect hider in match.Pumbles.ToList())
        {
            match.Places.Free(hider);
            Staged<HideMatch>.Put(hider, seeker.Place);
            // Otherwise the hider's pet might protect them, and the seeker would have to rest after each catch.
            hider.Timers.Clear();
            seeker.Timers.Clear();
            Assert.True(match.Catch(seeker, hider));
        }
        Assert.False(match.HasEnded);
        // Each finished task shortens the match. All hiders are dead, so the seeker stands in for one: a ghost's task would count less.
        for (int tasks = 0; tasks < 500 && Left() > 0; tasks++) match.OnTaskDone(seeker, seeker.Chores[0]);
        Assert.Equal(0, Left());
        staged.Step();
        Assert.Equal(PlayerRole.DEVIL, match.Winner);
        // Since the time is up, the seekers' victory doesn't count as an easy one.
        var state = new KeyValues(capacity: 3);
        match.Describe(seeker.Seat, state);
        Assert.Equal(GameHighlight.DEVIL_CHALLENGING, (GameHighlight)state.GetByte(Game.HIGHLIGHT));

        double Left() => staged.Room.Timers.Left(TimerType.GAME_END_TIMER, match.Now);
    }

    [Fact]
    public void A_hider_who_leaves_frees_the_hiding_place_and_the_last_seeker_to_leave_ends_the_match()
    {
        var staged = new Staged<HideMatch>(seed: 2, players: 8, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
        HideMatch match = staged.Match;
        staged.Until(() => match.Places.All.Any(p => p.Occupant is not null));
        HidingPlace place = match.Places.All.First(p => p.Occupant is not null);
        staged.Room.Remove(place.Occupant!.Seat, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
        Assert.Null(place.Occupant);
        foreach (Suspect devil in match.Devils.ToList()) staged.Room.Remove(devil.Seat, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
        Assert.Equal(PlayerRole.PUMBLE, match.Winner);

        // Clients still show the side of a player who has left.
        var state = new KeyValues();
        match.DescribeLeft(match.Suspects.First(suspect => suspect.IsDevil).Seat, state);
        Assert.Equal((byte)PlayerRole.DEVIL, state.GetByte(Player.ROLE));
    }

    [Fact]
    public void Seekers_and_cops_chase_new_players_more_slowly()
    {
        Assert.InRange(PaceOfSeeker(matches: 0) / PaceOfSeeker(matches: 50), 0.5, 0.9);
        Assert.InRange(PaceOfCop(matches: 0) / PaceOfCop(matches: 50), 0.5, 0.9);

        static float PaceOfSeeker(int matches) => FastestAfter(GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room), matches);
        static float PaceOfCop(int matches) => FastestAfter(GameMode.COPS_N_ROBBERS, GameMap.PRISON, room => new CopsMatch(room), matches);

        static float FastestAfter<T>(GameMode mode, GameMap map, Func<ClassicRoom, T> rules, int matches) where T : DeductionMatch
        {
            var staged = new Staged<T>(seed: 2, players: 5, mode, map, rules);
            T match = staged.Match;
            Suspect player = match.Pumbles.First(), seeker = match.Devils.Single();
            player.Seat.IsBot = false;
            player.Seat.Account = player.Seat.Account with { Statistics = new Dictionary<string, int> { [Matches.PlayedOf(mode)] = matches } };
            // New players aren't chased at all in the first half minute. Until it is over, the player stays out of reach.
            staged.RepeatUntil(() => match.IsRunning && !IsSpared(), () => Staged<T>.Put(player, new Vector2(999)));
            // Cops also ignore new players for a while after the start.
            if (match is CopsMatch prison) prison.Of(player).FreeSince = default;
            foreach (Suspect other in match.Pumbles.Where(p => p != player).ToList()) other.Die(DeadReason.KILLED, match.Now);
            float fastest = 0;
            for (int steps = 0; steps < 60; steps++)
            {
                // The player is always in sight of the seeker, but out of reach: at the first visible of 16 places on a circle, one radian apart.
                const int radius = 5;
                Vector2 before = seeker.Place;
                IEnumerable<Vector2> placesAround =
                    Enumerable.Range(0, 16).Select(radians => before + radius * new Vector2(MathF.Cos(radians), MathF.Sin(radians)));
                Staged<T>.Put(player, placesAround.First(place => match.Map.Obstacles.CanSee(before, place)));
                staged.Step();
                bool hasChaseBegun = steps > 20;
                if (hasChaseBegun) fastest = Math.Max(fastest, Vector2.Distance(before, seeker.Place));
            }
            return fastest;

            bool IsSpared() => match is HideMatch { SecondsSought: < 31 };
        }
    }

    [Fact]
    public void Nobody_can_work_inside_a_hiding_place()
    {
        var staged = new Staged<HideMatch>(seed: 4, players: 8, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
        HideMatch match = staged.Match;
        staged.Until(() => match.IsRunning);
        Suspect worker = match.Pumbles.First();
        Chore chore = worker.Chores.First(c => c.IsOpen && !c.IsDone);
        Staged<HideMatch>.Put(worker, match.Tasks.PlacesOf(chore.Id).First().Box.Middle);
        match.Places.All.First().Occupant = worker;
        Assert.False(match.Tasks.Begin(worker, chore));
        match.Places.All.First().Occupant = null;
        Assert.True(match.Tasks.Begin(worker, chore));
    }

    [Fact]
    public void A_task_done_by_a_living_hider_shortens_the_match_more_than_one_done_by_a_ghost()
    {
        var staged = new Staged<HideMatch>(seed: 4, players: 8, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
        HideMatch match = staged.Match;
        staged.Until(() => match.IsRunning);
        Suspect worker = match.Pumbles.First();
        double secondsByHider = DoTask();
        worker.Die(DeadReason.KILLED, match.Now);
        double secondsByGhost = DoTask();
        Assert.InRange(secondsByGhost, 1, secondsByHider - 1);

        // Returns the seconds by which the task has shortened the match.
        double DoTask()
        {
            double before = staged.Room.Timers.Left(TimerType.GAME_END_TIMER, match.Now);
            match.OnTaskDone(worker, worker.Chores[0]);
            return before - staged.Room.Timers.Left(TimerType.GAME_END_TIMER, match.Now);
        }
    }

    [Fact]
    public void Everybody_learns_who_has_finished_all_tasks()
    {
        var staged = new Staged<HideMatch>(seed: 3, players: 8, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
        Suspect worker = staged.Match.Pumbles.First();
        Assert.False(IsTold());
        foreach (Chore chore in worker.Chores) chore.IsDone = true;
        Assert.True(IsTold());

        bool IsTold()
        {
            var player = new KeyValues();
            staged.Match.Describe(staged.Match.Devils.First().Seat, worker.Seat, player);
            return player.GetBool(Player.ALL_TASKS_DONE);
        }
    }
}
