using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Hide;
using Server.Rooms.Deduction.Prison;
using Server.Rooms.Party;
using Server.Rooms.Squid;
using Server.Rooms.Squid.Island;
using Xunit.Abstractions;

namespace Server.Tests.Rooms;

/// <summary>What bots do in a match, on average of some: a habit that is lost or overdone is out of its range.</summary>
public class BotHabitsTests(ITestOutputHelper output)
{
    const int kMatches = 12;

    /// <summary>Minutes that no match lasts.</summary>
    const int kLongest = 40;

    [Fact]
    public void In_the_mansion_devils_break_things_kill_and_get_away_and_the_others_work_mend_report_and_vote() => Check(seed =>
    {
        var staged = new Staged<MysteryMatch>(seed, 10, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
        MysteryMatch match = staged.Match;
        var habits = new Habits();
        staged.Until(() =>
        {
            habits.Note("sabotages", match.Sabotages.Active);
            habits.Note("mazes", match.Maze.HasStarted);
            habits.Note("bodies reported", match.Meeting.Found);
            habits.Note("bells rung", match.Meeting is { IsOn: true, Found: null });
            foreach (Suspect devil in match.Suspects.Where(suspect => suspect.IsDevil)) habits.Note("trips through the pipes", devil.IsInVent, devil);
            return match.HasEnded;
        }, kLongest);
        habits["kills"] = match.Suspects.Sum(suspect => suspect.Kills);
        habits["ejected"] = match.Suspects.Count(suspect => suspect.DeadReason == DeadReason.EJECTED);
        habits["mended"] = match.Suspects.Sum(suspect => suspect.Mended);
        habits["tasks in a hundred"] = 100 * match.Errands.Done / match.Errands.All;
        return habits;
    }, [
        ("sabotages", 3, 7), ("mazes", 0.1, 2), ("trips through the pipes", 0.3, 3), ("kills", 3, 6),
        ("bodies reported", 1.5, 4.5), ("ejected", 0.5, 2.5), ("mended", 3, 12), ("tasks in a hundred", 75, 100),
    ]);

    [Fact]
    public void Hiders_work_and_hide_and_seekers_look_into_places() => Check(seed =>
    {
        var staged = new Staged<HideMatch>(seed, 10, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
        HideMatch match = staged.Match;
        var habits = new Habits();
        staged.Until(() =>
        {
            foreach (HidingPlace place in match.Places.All)
            {
                habits.Note("times hidden", place.Occupant, place);
                habits.Note("places searched", match.Places.IsSearched(place), place);
            }
            return match.HasEnded;
        }, kLongest);
        habits["found in places"] = match.Suspects.Count(suspect => suspect.Body is { HiddenAtId.Length: > 0 });
        habits["found in the open"] = match.Suspects.Count(suspect => suspect.Body is { HiddenAtId.Length: 0 });
        habits["tasks in a hundred"] = 100 * match.Errands.Done / match.Errands.All;
        return habits;
    }, [
        ("times hidden", 10, 27), ("places searched", 12, 28), ("found in places", 1, 4.5), ("found in the open", 2.5, 6), ("tasks in a hundred", 70, 100),
    ]);

    [Fact]
    public void Cops_catch_and_robbers_steal_free_each_other_and_race() => Check(seed =>
    {
        var staged = new Staged<CopsMatch>(seed, 10, GameMode.COPS_N_ROBBERS, GameMap.PRISON, room => new CopsMatch(room));
        CopsMatch match = staged.Match;
        var habits = new Habits();
        staged.Until(() =>
        {
            habits.Note("races", match.Maze.HasStarted);
            habits.Note("won races", match.Maze.Named.Length > 0);
            return match.HasEnded;
        }, kLongest);
        habits["caught"] = match.Suspects.Sum(suspect => suspect.Kills);
        habits["freed"] = match.Suspects.Sum(suspect => suspect.Mended);
        habits["tasks in a hundred"] = 100 * match.Errands.Done / match.Errands.All;
        return habits;
    }, [("caught", 11, 24), ("freed", 8, 19), ("races", 1.5, 5), ("won races", 1, 4), ("tasks in a hundred", 80, 100)]);

    /// <summary>Among them is somebody who only stands there.</summary>
    [Fact]
    public void In_the_playground_each_game_puts_some_out_and_not_all() => Check(seed =>
    {
        var staged = new Staged<PlaygroundMatch>(seed, 12, GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE,
            room => new PlaygroundMatch(room) { Bots = room.World.Content.Rules.Read<ContestantRules>().Bots with { Hurry = 1 } });
        PlaygroundMatch match = staged.Match;
        staged.Person(match.Players[0].Seat);
        var habits = new Habits();
        staged.Until(() =>
        {
            bool isRunning = staged.Room.Status == GameStatus.IN_PROGRESS;
            if (isRunning) habits.TryAdd($"players at the {match.Kind}", match.Remaining.Count());
            habits.Note("games", isRunning);
            return match.HasEnded;
        }, kLongest);
        foreach (Contestant bot in match.Players.Where(player => player.IsBot && !player.IsIn)) habits.Add($"out at the {bot.OutIn}");
        habits["winners"] = match.Remaining.Count();
        habits["place of who does nothing"] = staged.Accounts.Ended.Single().Place;
        return habits;
    }, [
        ("games", 4, 5), ("out at the RED_LIGHT_GREEN_LIGHT", 1.1, 4), ("out at the GLASS_BRIDGE", 3, 6),
        ("place of who does nothing", 7, 11), ("winners", 0.9, 1),
    ]);

    /// <summary>Among them is somebody who only votes.</summary>
    [Fact]
    public void On_the_island_squads_work_press_the_buzzer_and_play_what_the_people_among_them_wish() => Check(seed =>
    {
        var staged = new Staged<IslandMatch>(seed, 12, GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND, room => new IslandMatch(room));
        IslandMatch match = staged.Match;
        Contestant me = match.Present.First();
        staged.Person(me.Seat);
        var habits = new Habits();
        double roamed = 0;
        SquidGameType wish = SquidGameType.NONE;
        HashSet<string> work = [];
        staged.Until(() =>
        {
            if (match.IsRoaming)
            {
                roamed += RoomLoop.Step.TotalSeconds;
                work.Add(string.Join(' ', match.Squads[0].Tasks.Select(task => task.Id)));
            }
            if (staged.Room.Status == GameStatus.MEETING_VOTING && wish == SquidGameType.NONE)
            {
                wish = match.Rounds.Kinds.Keys.Select(Enum.Parse<SquidGameType>).Last(game => match.Played.All(played => played.Round != game));
                match.Receive(me.Seat, RoomSendCommands.VOTE, new KeyValues(1).PutByte(Player.VOTED_FOR_GAME, (byte)wish));
                KeyValues told = new();
                match.Describe(me.Seat, me.Seat, told);
                if (!told.Has(Player.VOTED_FOR)) wish = SquidGameType.NONE;
            }
            if (staged.Room.Status == GameStatus.MATCH_INIT && wish != SquidGameType.NONE)
            {
                habits.Add(match.Kind == wish ? "wishes granted" : "wishes overruled");
                wish = SquidGameType.NONE;
            }
            return match.HasEnded;
        }, kLongest);
        habits["rounds"] = match.Played.Count;
        habits["rounds with new work"] = work.Count;
        habits["seconds before a buzzer"] = roamed / match.Played.Count;
        habits["tasks done"] = match.Present.Sum(match.TasksDoneBy);
        habits["winners with most crowns"] = match.Winner == match.Squads.MaxBy(squad => match.Played.Count(round => round.WonBy == squad.Role)) ? 1 : 0;
        return habits;
    }, [
        ("rounds", 2, 3), ("rounds with new work", 1.7, 3), ("seconds before a buzzer", 45, 95),
        ("tasks done", 15, 35), ("wishes granted", 0.6, 2), ("wishes overruled", 0, 0.3),
        ("winners with most crowns", 1, 1),
    ]);

    [Fact]
    public void At_a_party_all_play_each_game_and_the_best_squad_and_its_best_are_celebrated() => Check(seed =>
    {
        var (match, time) = PartyPlaysTests.Begin(seed);
        // it counts for each of them as for a player
        foreach (Guest guest in match.Guests) guest.Occupant.HasBegun = true;
        var habits = new Habits();
        int points = 0;
        for (string last = ""; match.Ranking.Count == 0;)
        {
            time.Jump(RoomLoop.Step);
            match.Room.Step();
            string game = match.Room.Game.FindOne<DevilsPlayground>(Types.DEVILS_PLAYGROUND)!.CurrentMiniGame;
            foreach (Guest guest in match.Guests) habits.Note($"hits in {game}", guest.IsOut, guest);
            string status = match.Room.Game.FindOne<Status>(Types.STATUS, Ids.DPG_STATUS)!.CurrentStatus;
            if (status == last) continue;
            last = status;
            if (status == Statuses.DPG_MINIGAME_READY_TO_GO)
                foreach (Guest guest in match.Guests)
                    if (guest.IsOut || guest.Actor.FindOne<EliminatedComp>(Types.ELIMINATED)!.Eliminated) habits.Add("out before a game");
            if (status != Statuses.DPG_SCORE_UPDATE) continue;
            habits[$"points in {game}"] = (match.Guests.Sum(guest => guest.Score) - points) / match.Guests.Count;
            points = match.Guests.Sum(guest => guest.Score);
        }
        var ended = ((TestAccounts)match.Room.World.Accounts).Ended;
        habits["winners"] = ended.Count(outcome => outcome.Result == MatchResult.Win);
        habits["last ones"] = ended.Count(outcome => outcome.Place == match.Ranking.Count);
        habits["points of the best behind others"] = match.Guests.Max(guest => guest.Score) - ended.Single(outcome => outcome.IsMvp).Statistics["score"];
        return habits;
    }, [
        ("out before a game", 0, 0), ("points in gfg", 28, 46), ("hits in fil", 8, 15), ("points in fil", 30, 55), ("hits in ptb", 17, 26),
        ("points in ptb", 44, 76), ("winners", 4, 4.7), ("last ones", 3.3, 4), ("points of the best behind others", 0, 0),
    ]);

    void Check(Func<int, Habits> play, (string Habit, double Least, double Most)[] usual)
    {
        Habits[] all = [.. ParallelEnumerable.Range(1, kMatches).Select(play)];
        Dictionary<string, double> average = all.SelectMany(habits => habits.Keys).Distinct()
            .ToDictionary(habit => habit, habit => all.Average(habits => habits.GetValueOrDefault(habit)));
        string report = string.Join(", ", average.Select(habit => FormattableString.Invariant($"{habit.Key} {habit.Value:0.0}")));
        output.WriteLine(report);
        foreach (var (habit, least, most) in usual)
            Assert.True(average.GetValueOrDefault(habit) is var often && often >= least && often <= most, $"{habit} not between {least} and {most}: {report}");
    }

    /// <summary>How often each thing was done in one match.</summary>
    sealed class Habits : Dictionary<string, double>
    {
        readonly Dictionary<(string, object?), object> mGoingOn = [];

        public void Add(string habit) => this[habit] = this.GetValueOrDefault(habit) + 1;

        /// <summary>Counts once however long it goes on.</summary>
        /// <param name="what">Null or false while it does not.</param>
        /// <param name="by">Several may do it at the same time.</param>
        public void Note(string habit, object? what, object? by = null)
        {
            TryAdd(habit, 0);
            if (what is null or false) mGoingOn.Remove((habit, by));
            else if (mGoingOn.TryAdd((habit, by), what)) this[habit]++;
        }
    }
}
