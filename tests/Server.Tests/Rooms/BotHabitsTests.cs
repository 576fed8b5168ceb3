/*
 * Plays whole matches with bots, from fixed seeds, to notice when a change to the bots or the
 * rules shifts their behaviour. Each test hands `Check` the name of a recording and a function
 * that plays one match for a seed and returns its `Habits`. That function looks at the match after
 * every step, mostly in the condition given to `Until`, which also says when to stop, and
 * afterwards reads totals from the finished match. `Check` plays the matches in parallel and
 * passes the results on for comparison. So all counters and remembered states are locals of one
 * match, and nothing may be shared between seeds.
 */
using System.Numerics;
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

/// <summary>
/// Compares what bots do in a match, averaged over several matches, with the recorded files habits-*.txt. During a match, <see cref="Habits.Note"/> counts how
/// often something begins, <see cref="Habits.More"/> adds amounts up, and <see cref="Habits.Look"/> adds a value to an average.
/// </summary>
public class BotHabitsTests(ITestOutputHelper output)
{
    /// <summary>
    /// Seeds run from 1 to this number. Another number means other matches behind the averages, so
    /// the recordings would no longer describe the same set.
    /// </summary>
    const int kMatches = 24;

    /// <summary>Minutes within which every match must end.</summary>
    const int kMaxMinutes = 40;

    /// <summary>
    /// All ten players are bots here. Most habits are sampled while the match runs, and the rest
    /// are sums over the suspects at its end.
    /// </summary>
    [Fact]
    public void Bots_in_Devil_Hunt_behave_as_recorded() => Check("mansion", seed =>
    {
        var staged = new Staged<MysteryMatch>(seed, players: 10, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
        MysteryMatch match = staged.Match;
        var habits = new Habits();
        Gait devils = new(habits, "devils"), others = new(habits, "others");
        // The default value means that nothing is being timed. `Time` sets and clears both
        // variables.
        DateTimeOffset sabotagedSince = default, bodySince = default;
        bool wereVotesShown = false;
        staged.Until(() =>
        {
            // `Note` gets the current state in every step, also while nothing goes on, because a
            // beginning shows only against the state before it.
            habits.Note("sabotages", match.Sabotages.Active);
            habits.Note("mazes", match.Maze.HasStarted);
            habits.Note("bodies reported", match.Meeting.Found);
            // A meeting without a found body can only have been called with the bell, so this and
            // the line above divide the meetings between them.
            habits.Note("bells rung", match.Meeting is { IsOn: true, Found: null });
            // The devil is passed as well, so that the trips of several devils are told apart.
            foreach (Suspect devil in match.Suspects.Where(suspect => suspect.IsDevil)) habits.Note("trips through the pipes", devil.IsInVent, devil);
            if (match.IsOpen)
            {
                // Devils in the pipes are left out, so that their way through the pipes isn't
                // measured as walking.
                devils.Step(match.Devils.Where(devil => !devil.IsInVent).Select(Placed));
                others.Step(match.Pumbles.Select(Placed));
            }
            Time("seconds until it is mended", match.Sabotages.Active is not null, ref sabotagedSince);
            // Any meeting ends the wait, even one called with the bell. A second body during the
            // wait doesn't start a new one, so the time runs from the first body.
            bool isBodyUnfound = match.Suspects.Any(suspect => suspect.Body is not null) && !match.Meeting.IsOn;
            Time("seconds until a body is found", isBodyUnfound, ref bodySince);
            bool showsVotes = staged.Room.Status == GameStatus.MEETING_VOTING_RESULTS;
            // The results are shown for many steps, but the votes must be counted once per
            // meeting. Hence only the step in which this status appears counts.
            if (showsVotes && !wereVotesShown) CountVotes();
            wereVotesShown = showsVotes;
            return match.HasEnded;
        }, kMaxMinutes);
        AddEnd(match, staged.Minutes, habits);
        habits["kills"] = match.Suspects.Sum(suspect => suspect.Kills);
        // The victim of each murder knows the devil, too.
        int witnesses = match.Suspects.Where(suspect => suspect.IsDevil).Sum(devil => devil.KnownAsDevilTo.Count);
        // Needs the kills from above. With 4 kills and 7 entries in the lists of those who know a
        // devil, 4 entries are the victims' own and 3 murders were seen by others.
        habits["murders seen by others"] = witnesses - habits["kills"];
        habits["ejected"] = match.Suspects.Count(suspect => suspect.DeadReason == DeadReason.EJECTED);
        habits["mended"] = match.Suspects.Sum(suspect => suspect.Mended);
        return habits;

        // Records how long something has lasted once it is over. While nothing goes on, `since` has its default value.
        void Time(string habit, bool isOn, ref DateTimeOffset since)
        {
            // Call this in every step, with one variable per habit. If something begins at second
            // 100 and is over at second 130, 30 is added to the average. What still lasts when the
            // match ends is not recorded.
            bool wasOn = since != default;
            if (isOn && !wasOn) since = match.Now;
            if (!isOn && wasOn)
            {
                habits.Look(habit, (match.Now - since).TotalSeconds);
                since = default;
            }
        }

        void CountVotes()
        {
            foreach (Suspect voter in match.Pumbles)
            {
                // A vote is a suspect's id or `kSkip`. A voter without a vote counts here as one
                // who hasn't skipped.
                habits.LookWhether("others who skip, in a hundred", voter.Vote == Meeting.kSkip);
                // `Find` returns null for a skipped vote, so the share refers only to votes for
                // somebody. If 2 of 8 skip and 3 of the other 6 hit a devil, this gives 50 in a
                // hundred.
                if (match.Find(voter.Vote) is { } accused) habits.LookWhether("votes that hit a devil, in a hundred", accused.IsDevil);
            }
            foreach (Suspect devil in match.Devils)
                if (match.Find(devil.Vote) is { } accused) habits.LookWhether("devils who vote for a devil, in a hundred", accused.IsDevil);
            // Discussion and vote take less than 70 seconds together.
            DateTimeOffset beforeMeeting = match.Now - TimeSpan.FromSeconds(70);
            habits.Look("lines at a table", match.Suspects.Sum(speaker => staged.Said(speaker, beforeMeeting).Count()));
        }
    });

    [Fact]
    public void Bots_in_Hide_and_Seek_behave_as_recorded() => Check("hiding", seed =>
    {
        var staged = new Staged<HideMatch>(seed, players: 10, GameMode.HIDE_N_SEEK, GameMap.MANSION, room => new HideMatch(room));
        HideMatch match = staged.Match;
        var habits = new Habits();
        Gait seekers = new(habits, "seekers"), others = new(habits, "others");
        // A seeker may follow the noise of a finished task. This records whether one comes.
        var taskNoise = new NoiseResponse(habits, "nearer to work in five seconds");
        bool hasCounted = false;
        staged.Until(() =>
        {
            // The places come before the early return below, because hiders already get into them
            // while the seekers count.
            foreach (HidingPlace place in match.Places.All)
            {
                bool hasJustHidden = habits.Note("times hidden", place.Occupant, place);
                // Judged only in the step in which somebody gets in. What a seeker finds out about
                // the place later doesn't matter here.
                if (hasJustHidden) habits.LookWhether("hidden before a seeker's eyes, in a hundred", place.KnownTo.Count > 0);
                bool isSearched = match.Places.IsSearched(place);
                habits.Note("places searched", isSearched, place);
                habits.Note("places searched in which somebody sits", isSearched && place.Occupant is not null, place);
            }
            // Seekers have to stand still while they count, and for a moment after each catch.
            if (!match.IsRunning || match.Devils.Any(match.Rests)) return match.HasEnded;
            // Reached for the first time when no seeker has to rest any more. `hasCounted` keeps
            // later rests, after a catch, from overwriting the number.
            if (!hasCounted) habits["hidden when the seekers have counted"] = match.Pumbles.Count(IsHidden);
            hasCounted = true;
            seekers.Step(match.Devils.Select(Placed));
            others.Step(match.Pumbles.Where(hider => !IsHidden(hider)).Select(Placed));
            // If no hider is left, `DefaultIfEmpty` supplies a 0, since `Average` throws on an
            // empty sequence. With 3 of 8 hidden, the share is 0.375, recorded as 37.5.
            double hiddenShare = match.Pumbles.Select(hider => IsHidden(hider) ? 1.0 : 0).DefaultIfEmpty().Average();
            habits.Look("hidden, in a hundred", 100 * hiddenShare);
            // A chore stays in this sequence once it is done, paired with the place where its
            // hider is now. The chore itself is the key by which a newly finished one can be
            // recognized.
            IEnumerable<(object, Vector2)> doneTasks =
                from hider in match.Pumbles
                from chore in hider.Chores
                where chore.IsDone
                select ((object)chore, hider.Place);
            taskNoise.Step(doneTasks, match.Devils.Select(devil => devil.Place));
            return match.HasEnded;
        }, kMaxMinutes);
        AddEnd(match, staged.Minutes, habits);
        // Whoever has no body matches neither this pattern nor the next. An empty id means that
        // the body wasn't in a hiding place.
        habits["found in places"] = match.Suspects.Count(suspect => suspect.Body is { HiddenAtId.Length: > 0 });
        habits["found in the open"] = match.Suspects.Count(suspect => suspect.Body is { HiddenAtId.Length: 0 });
        return habits;

        bool IsHidden(Suspect hider) => match.Places.Of(hider) is not null;
    });

    [Fact]
    public void Bots_in_Jailbreak_behave_as_recorded() => Check("prison", seed =>
    {
        var staged = new Staged<CopsMatch>(seed, players: 10, GameMode.COPS_N_ROBBERS, GameMap.PRISON, room => new CopsMatch(room));
        CopsMatch match = staged.Match;
        var habits = new Habits();
        Gait cops = new(habits, "cops"), robbers = new(habits, "free robbers");
        staged.Until(() =>
        {
            // Races are noted before the return below, so that they are also seen in steps in
            // which the match isn't running.
            habits.Note("races", match.Maze.HasStarted);
            habits.Note("won races", match.Maze.DecidedFor.Length > 0);
            if (!match.IsRunning) return match.HasEnded;
            Suspect[] free = [.. match.Pumbles.Where(robber => !match.Of(robber).IsCaptured)];
            cops.Step(match.Devils.Select(Placed));
            robbers.Step(free.Select(Placed));
            // With 6 of 8 robbers free, this gives 100 - 75 = 25. The factor 100.0 avoids integer
            // division.
            habits.Look("robbers in cells, in a hundred", 100 - 100.0 * free.Length / match.Pumbles.Count());
            return match.HasEnded;
        }, kMaxMinutes);
        AddEnd(match, staged.Minutes, habits);
        // In Jailbreak, Kills counts captures.
        habits["caught"] = match.Suspects.Sum(suspect => suspect.Kills);
        habits["freed"] = match.Suspects.Sum(suspect => suspect.Freed);
        return habits;
    });

    /// <summary>
    /// Pairs the suspect, as key, with the present place, so that a `Gait` can compare places of
    /// the same suspect from step to step.
    /// </summary>
    static (object, Vector2) Placed(Suspect who) => (who, who.Place);

    static void AddEnd(DeductionMatch match, double minutes, Habits habits)
    {
        habits["minutes"] = minutes;
        // Multiplying first keeps the percentage even with integers: 7 of 20 tasks give 35.
        habits["tasks in a hundred"] = 100 * match.Tasks.Done / match.Tasks.All;
    }

    /// <summary>There is one player among the bots, who does nothing.</summary>
    [Fact]
    public void Bots_in_The_Playground_behave_as_recorded() => Check("playground", seed =>
    {
        // With this value for Hurry, bots take their usual time even after the player is out.
        var staged = new Staged<PlaygroundMatch>(seed, players: 12, GameMode.SQUID_ROYALE, GameMap.SQUID_ROYALE,
            room => new PlaygroundMatch(room) { Bots = room.World.Content.Rules.Read<ContestantRules>().Bots with { Hurry = 1 } });
        PlaygroundMatch match = staged.Match;
        staged.Person(match.Players[0].Seat);
        var habits = new Habits();
        staged.Until(() =>
        {
            bool isRunning = staged.Room.Status == GameStatus.IN_PROGRESS;
            if (isRunning)
            {
                // `TryAdd` keeps the first value, so this is the number of players when the game
                // begins, however many drop out later.
                habits.TryAdd($"players at the {match.Kind}", match.Remaining.Count());
                // Adds the length of one step per call, so the sum is right only if the condition
                // is evaluated once per step.
                habits.More($"seconds of the {match.Kind}", RoomLoop.Step.TotalSeconds);
            }
            habits.Note("games", isRunning);
            return match.HasEnded;
        }, kMaxMinutes);
        foreach (Contestant bot in match.Players.Where(player => player.IsBot && !player.IsIn)) habits.More($"out at the {bot.OutIn}");
        habits["minutes"] = staged.Minutes;
        habits["winners"] = match.Remaining.Count();
        // The accounts get a result only for the one player who isn't a bot. `Single` throws if
        // there is any other number of results.
        habits["place of who does nothing"] = staged.Accounts.Ended.Single().Place;
        return habits;
    });

    /// <summary>There is one player among the bots, who does nothing but vote for the next game.</summary>
    [Fact]
    public void Bots_in_Playground_Island_behave_as_recorded() => Check("island", seed =>
    {
        var staged = new Staged<IslandMatch>(seed, players: 12, GameMode.SQUID_ISLAND, GameMap.SQUID_ISLAND, room => new IslandMatch(room));
        IslandMatch match = staged.Match;
        Contestant me = match.Present.First();
        staged.Person(me.Seat);
        var habits = new Habits();
        double roamed = 0;
        SquidGameType wishedGame = SquidGameType.NONE;
        // Each task list that the first squad has had, as text.
        HashSet<string> differentTaskLists = [];
        // The result status lasts for several steps. Comparing this with the number of rounds
        // played makes `RecordCrown` run once per round.
        int recordedRounds = 0;
        staged.Until(() =>
        {
            if (match.IsRoaming)
            {
                roamed += RoomLoop.Step.TotalSeconds;
                // The set drops repeated lists, so its size is the number of different ones: lists
                // A, B, A over three rounds count as 2.
                differentTaskLists.Add(string.Join(' ', match.Squads[0].Tasks.Select(task => task.Id)));
            }
            switch (staged.Room.Status)
            {
                case GameStatus.IN_PROGRESS:
                    habits.More("seconds of all games", RoomLoop.Step.TotalSeconds);
                    break;
                case GameStatus.IN_PROGRESS_RESULT when recordedRounds < match.Played.Count:
                    RecordCrown();
                    recordedRounds = match.Played.Count;
                    break;
                // `VoteForNewGame` returns NONE if the vote didn't count, and then the next step
                // tries again.
                case GameStatus.MEETING_VOTING when wishedGame == SquidGameType.NONE:
                    wishedGame = VoteForNewGame();
                    break;
                // The next round begins, so the vote is over.
                case GameStatus.MATCH_INIT when wishedGame != SquidGameType.NONE:
                    // At this point `Kind` is already the game that won the vote. Resetting the
                    // wish below allows a vote in the next round and keeps this one from being
                    // counted twice.
                    habits.More(match.Kind == wishedGame ? "wishes granted" : "wishes overruled");
                    wishedGame = SquidGameType.NONE;
                    break;
            }
            return match.HasEnded;
        }, kMaxMinutes);
        habits["minutes"] = staged.Minutes;
        habits["rounds"] = match.Played.Count;
        habits["rounds with new work"] = differentTaskLists.Count;
        // The average per round: 180 seconds of roaming in 3 rounds give 60.
        habits["seconds before a buzzer"] = roamed / match.Played.Count;
        habits["tasks done"] = match.Present.Sum(match.TasksDoneBy);
        // If both squads have equally many crowns, `MaxBy` returns the first of them.
        habits["winners with most crowns"] = match.Winner == match.Squads.MaxBy(CountCrowns) ? 1 : 0;
        return habits;

        // Records whether the crown went to the squad from which more players have passed.
        void RecordCrown()
        {
            // Must run while `HasPassed` still belongs to the round just played, which is the last
            // in `Played`. If equally many have passed, neither squad is the better one, and the
            // round is left out.
            int passedInFirst = CountPassed(match.Squads[0]), passedInSecond = CountPassed(match.Squads[1]);
            if (passedInFirst == passedInSecond) return;
            IslandSquad better = passedInFirst > passedInSecond ? match.Squads[0] : match.Squads[1];
            bool hasCrown = match.Played[^1].WonBy == better.Role;
            habits.LookWhether("crowns for whom more got through, in a hundred", hasCrown);
        }

        int CountPassed(IslandSquad squad) => squad.Members.Count(who => who.HasPassed);
        int CountCrowns(IslandSquad squad) => match.Played.Count(round => round.WonBy == squad.Role);

        // Lets the player vote for a game that hasn't been played yet, and returns it. Returns NONE if the vote didn't count.
        SquidGameType VoteForNewGame()
        {
            // `Last` throws if every kind of game has been played already.
            SquidGameType newGame = match.Rounds.Kinds.Keys.Select(Enum.Parse<SquidGameType>).Last(game => match.Played.All(played => played.Round != game));
            match.Receive(me.Seat, RoomSendCommands.VOTE, new KeyValues(capacity: 1).PutByte(Player.VOTED_FOR_GAME, (byte)newGame));
            KeyValues state = new();
            // `Receive` returns nothing that is used here, so the player's own description of the
            // match tells whether the vote was accepted.
            match.Describe(me.Seat, me.Seat, state);
            return state.Has(Player.VOTED_FOR) ? newGame : SquidGameType.NONE;
        }
    });

    [Fact]
    public void Bots_in_Pool_Party_behave_as_recorded() => Check("party", seed =>
    {
        var (match, time) = PartyPlaysTests.Begin(seed);
        // Otherwise the match wouldn't report results for bots.
        foreach (Guest guest in match.Guests) guest.Occupant.HasBegun = true;
        var habits = new Habits();
        int pointsBefore = 0;
        string lastStage = "", lastStatus = "";
        // This test moves the clock and the room itself instead of using `Until`, so `kMaxMinutes`
        // doesn't apply. The ranking stays empty until the match is decided.
        while (match.Ranking.Count == 0)
        {
            time.Jump(RoomLoop.Step);
            match.Room.Step();
            string game = match.Room.Game.FindOne<DevilsPlayground>(Types.DEVILS_PLAYGROUND)!.CurrentMiniGame;
            habits.More($"seconds of {game}", RoomLoop.Step.TotalSeconds);
            foreach (Guest guest in match.Guests) habits.Note($"hits in {game}", guest.IsOut, guest);
            // A game without a status of its own gives an empty stage, for which `LookAtStage`
            // records nothing.
            string stage = match.Room.Game.FindOne<Status>(Types.STATUS, game)?.CurrentStatus ?? "";
            if (stage != lastStage) LookAtStage(stage);
            lastStage = stage;
            foreach (Guest guest in match.Guests)
                habits.Note("bombs held", guest.Actor.FindOne<PassTheBombComp>(Types.PASSTHEBOMB) is { isHoldingBomb: true }, guest);
            string status = match.Room.Game.FindOne<Status>(Types.STATUS, Ids.DPG_STATUS)!.CurrentStatus;
            if (status != lastStatus) LookAtStatus(status, game);
            lastStatus = status;
        }
        var ended = ((TestAccounts)match.Room.World.Accounts).Ended;
        habits["winners"] = ended.Count(outcome => outcome.Result == MatchResult.Win);
        // Places count from the top, so the last place equals the length of the ranking.
        habits["last ones"] = ended.Count(outcome => outcome.Place == match.Ranking.Count);
        int highestScore = match.Guests.Max(guest => guest.Score);
        int scoreOfMvp = ended.Single(outcome => outcome.IsMvp).Statistics["score"];
        // This is 0 if the guest chosen as the best also has the highest score, and otherwise the
        // number of points missing.
        habits["points of the best behind others"] = highestScore - scoreOfMvp;
        return habits;

        void LookAtStatus(string status, string game)
        {
            // Counts guests who are still marked as out, by either of two marks, when the next
            // game is ready to begin.
            if (status == Statuses.DPG_MINIGAME_READY_TO_GO)
            {
                foreach (Guest guest in match.Guests)
                    if (guest.IsOut || guest.Actor.FindOne<EliminatedComp>(Types.ELIMINATED)!.Eliminated) habits.More("out before a game");
            }
            if (status == Statuses.DPG_SCORE_UPDATE)
            {
                // Scores add up over the whole match, so the points of one game are the difference
                // from the last update. If the sum rises from 130 to 250 among 8 guests, the game
                // gave 15 each.
                int points = match.Guests.Sum(guest => guest.Score);
                habits[$"points in {game}"] = (points - pointsBefore) / match.Guests.Count;
                pointsBefore = points;
            }
        }

        void LookAtStage(string stage)
        {
            // Groups the guests by floor and takes the largest group. With guests on floors 3, 3,
            // 2 and 1, this records 2.
            if (stage == Statuses.FL_ELECTROCUTION_STAGE)
                habits.Look("on the fullest floor", match.Guests.CountBy(guest => PartyPlaysTests.FloorOf(guest.Place)).Max(floor => floor.Value));
            if (stage != Statuses.GG_JUMP_STAGE) return;
            // `LookAtStage` is called only when the stage changes, so each guest is looked at
            // once, as the jump begins.
            foreach (Guest guest in match.Guests)
                habits.LookWhether("bumps, in a hundred",
                    guest.Actor.FindOne<GoForGoldPlayerPosition>(Types.GO_FOR_GOLD_PLAYER_POSITION)!.isCollide);
        }
    });

    /// <summary>
    /// `AsOrdered` keeps the results in the order of the seeds, whichever match finishes first, so
    /// the comparison doesn't depend on the timing of threads.
    /// </summary>
    void Check(string snapshot, Func<int, Habits> play) =>
        output.WriteLine(Habits.Check(snapshot, [.. ParallelEnumerable.Range(1, kMatches).AsOrdered().Select(play)]));
}
