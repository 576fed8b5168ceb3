using System.Numerics;
using System.Text.Json;
using Maps;
using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Bots;

namespace Server.Tests.Rooms;

/// <summary>
/// Tests Devil Hunt in simulated matches, mostly of bots. A seat whose <see cref="ClassicSeat.IsBot"/> is cleared belongs to a player without a
/// connection: the test can still act for them, but bots don't wait for them. <see cref="SeatExtensions.BecomePerson"/> also gives the player a connection.
/// </summary>
public class DevilHuntPlaysTests
{
    /// <summary>IDs of two sabotages, and of the task that repairs the second one.</summary>
    const string kHellsGate = "S1", kFireplace = "S3", kRepairOfFireplace = "SF3";

    [LongFact]
    public void Devil_Hunt_is_balanced_votes_beat_chance_and_players_have_time_for_three_tasks()
    {
        var (all, report) = Play(Talker.Nobody);
        Assert.True(Median(all.Select(p => p.Minutes)) is >= 5 and <= 8, report);
        Assert.True(all.Sum(p => p.EjectedDevils) > 1.5 * all.Sum(p => p.EjectedByChance), report);
        // Usually, there is at least a minute of play before a meeting, in which an innocent finishes three tasks.
        Assert.True(Median(all.SelectMany(p => p.Walks)) >= 60, report);
        Assert.True(Median(all.SelectMany(p => p.Tasks)) >= 3, report);
    }

    [LongFact]
    public void Random_accusations_eject_an_innocent_at_a_third_of_the_meetings_at_most()
    {
        foreach (Talker talker in new[] { Talker.Gambler, Talker.Liar })
        {
            var (all, report) = Play(talker);
            Assert.True(all.Sum(p => p.InnocentsEjected) * 3 <= all.Sum(p => p.Accusations), report);
            // Meetings still take less time than the play between them.
            Assert.True(Median(all.SelectMany(p => p.Walks)) > Median(all.SelectMany(p => p.Meetings)), report);
        }
    }

    [LongFact]
    public void Telling_where_somebody_was_ejects_an_innocent_at_a_sixth_of_the_meetings_at_most()
    {
        var (all, report) = Play(Talker.Gossiper, isFair: false);
        Assert.True(all.Sum(p => p.InnocentsEjected) * 6 <= all.Sum(p => p.Accusations), report);
    }

    /// <summary>The balance isn't checked, since somebody who witnesses every murder helps one side.</summary>
    [LongFact]
    public void A_witness_who_names_the_devil_is_believed_at_two_thirds_of_the_meetings_at_least()
    {
        var (all, report) = Play(Talker.Witness, isFair: false);
        Assert.True(all.Sum(p => p.AccusedEjected) * 3 >= all.Sum(p => p.Accusations) * 2, report);
    }

    [LongFact]
    public void A_player_who_reports_a_body_is_ejected_at_one_meeting_in_thirty_at_most()
    {
        var (all, report) = Play(Talker.Finder, isFair: false);
        Assert.True(all.Sum(p => p.AccusedEjected) * 30 <= all.Sum(p => p.Accusations), report);
    }

    /// <summary>The devil kills, reports the body and accuses somebody. This may work now and then, but not every time.</summary>
    [LongFact]
    public void A_devil_who_reports_own_victims_gets_an_innocent_ejected_at_half_of_these_meetings_at_most()
    {
        var (all, report) = Play(Talker.Framer, isFair: false);
        Assert.True(all.Sum(p => p.InnocentsEjected) * 2 <= all.Sum(p => p.Accusations), report);
    }

    /// <summary>
    /// The player asks one of the others something, or greets everybody. Each sentence changes the random decisions of the bots, so small differences don't
    /// count.
    /// </summary>
    [LongFact]
    public void A_friendly_question_brings_no_more_votes_than_a_greeting()
    {
        // The same question in other words has the same effect, meeting by meeting.
        Assert.Equal(VotesForInnocent("{0} did you see anybody?", meetings: 60), VotesForInnocent("who did you see {0}?", meetings: 60));
        // There are about 140 votes each time. Chance alone makes a difference of some 15 votes between two sentences.
        const int kMeetings = 720, kTolerance = 36;
        int greeted = VotesForInnocent("hello everybody", kMeetings).Sum();
        foreach (string question in new[] { "who did you see {0}?", "{0} what do you think?" })
        {
            int asked = VotesForInnocent(question, kMeetings).Sum();
            Assert.True(asked <= greeted + kTolerance, $"{question} {asked} votes, greeting {greeted}");
        }
    }

    [Fact]
    public void Bots_rarely_vote_for_somebody_whom_a_player_has_blamed_and_then_cleared()
    {
        const int kMeetings = 40;
        int blamed = VotesForInnocent("its {0}", kMeetings).Sum();
        int cleared = VotesForInnocent("its {0} // jk", kMeetings).Sum();
        Assert.True(cleared * 3 < blamed, $"{blamed} votes, {cleared} after he has taken it back");
    }

    /// <summary>Plays the first meeting of several matches. Returns how many votes an innocent gets in each.</summary>
    /// <param name="words">The player's messages, separated by " // ". {0} is the name of the innocent.</param>
    static int[] VotesForInnocent(string words, int meetings) =>
        [.. ParallelEnumerable.Range(1, meetings).AsOrdered().Select(seed => VotesInFirstMeeting(words, seed))];

    static int VotesInFirstMeeting(string words, int seed)
    {
        var staged = StageMatch(seed, players: 10);
        MysteryMatch match = staged.Match;
        Suspect player = match.Pumbles.First();
        player.Seat.IsBot = false;
        // Once the discussion has begun, the vote is next.
        staged.Until(() => staged.Room.NextStatus == GameStatus.MEETING_VOTING || match.HasEnded);
        if (match.Pumbles.LastOrDefault(other => other != player) is not { } innocent) return 0;
        foreach (string line in words.Split(" // "))
            match.Said(player.Seat, string.Format(System.Globalization.CultureInfo.InvariantCulture, line, innocent.Name));
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_VOTING_RESULTS || match.HasEnded);
        return match.Suspects.Count(voter => voter.Vote == innocent.Id);
    }

    /// <summary>
    /// Plays two hundred matches, and checks that all of them end. For tuning, the environment variable QUORRELS_MATCHES can hold another number: the test then
    /// plays that many matches on each map, and fails with a report of them.
    /// </summary>
    /// <param name="isFair">Whether to check that each side wins at least 40 percent.</param>
    static (PlayedHunt[] All, string Report) Play(Talker talker, bool isFair = true)
    {
        if (int.TryParse(Environment.GetEnvironmentVariable("QUORRELS_MATCHES"), out int wanted))
        {
            string mansion = PlayedHunt.Report(PlayMatches(wanted, talker, GameMap.MANSION));
            string prison = PlayedHunt.Report(PlayMatches(wanted, talker, GameMap.PRISON));
            Assert.Fail($"{GameMap.MANSION}, {talker}: {mansion}\n{GameMap.PRISON}, {talker}: {prison}");
        }
        PlayedHunt[] all = PlayMatches(200, talker);
        string report = $"{talker}: {PlayedHunt.Report(all)}";
        Assert.True(all.All(p => p.Winner != PlayerRole.NONE), report);
        int wonByDevils = all.Count(p => p.Winner == PlayerRole.DEVIL);
        if (isFair) Assert.True(wonByDevils is >= 80 and <= 120, report);
        return (all, report);
    }

    /// <param name="map">Map to play on. If null, the maps take turns.</param>
    static PlayedHunt[] PlayMatches(int matches, Talker talker, GameMap? map = null) =>
        [.. ParallelEnumerable.Range(1, matches).Select(seed => PlayedHunt.Match(seed, talker, map))];

    static double Median(IEnumerable<double> values) => values.Order().ElementAt(values.Count() / 2);

    [Fact]
    public void Devil_Hunt_matches_in_the_prison_end_with_a_winner()
    {
        PlayedHunt[] all = PlayMatches(6, Talker.Nobody, GameMap.PRISON);
        Assert.True(all.All(p => p.Winner != PlayerRole.NONE), PlayedHunt.Report(all));
    }

    [Theory]
    [InlineData(10)]
    [InlineData(60)]
    public void The_hosts_kill_cooldown_also_applies_before_the_first_kill(int seconds)
    {
        var staged = StageMatch(seed: 1, players: 8);
        staged.Room.Settings.KillCoolDown = seconds * 1000;
        staged.Until(() => staged.Match.IsRunning);
        Assert.All(staged.Match.Devils, devil => Assert.Equal(seconds, devil.Timers.Left(TimerType.KILL_COOLDOWN, staged.Match.Now), 0.1));
    }

    [Fact]
    public void A_bot_calls_only_one_meeting_about_the_same_devil_even_with_calls_left()
    {
        var staged = StageMatch(seed: 1, players: 8);
        MysteryMatch match = staged.Match;
        // The discussion takes only a second, the bell can be rung again at once, and nobody is killed.
        staged.Room.Settings.DiscussionTimeout = 0;
        staged.Room.Settings.EmergencyCoolDown = 0;
        staged.Room.Settings.KillCoolDown = 10_000_000;
        staged.Until(() => match.IsOpen);
        Suspect witness = match.Pumbles.First();
        witness.CallsLeft = 9;
        match.SawVenting(match.Devils.First(), [witness]);
        staged.Until(() => match.Meeting.IsOn);
        staged.Until(() => match.IsOpen);
        DateTimeOffset since = match.Now;
        // 20 seconds after a meeting, a sabotage may begin, which would keep the bot from ringing the bell.
        staged.Until(() => (match.Now - since).TotalSeconds > 18);
        Assert.Equal(8, witness.CallsLeft);
        Assert.True(match.IsOpen);
    }

    /// <summary>Hell's gate closes once both of its stones are held at the same time.</summary>
    [Theory]
    [InlineData("H_L1")]
    [InlineData("H_L2")]
    public void A_lone_player_holds_one_stone_and_a_bot_soon_holds_the_other(string stone)
    {
        var (staged, player) = Alarm(kHellsGate);
        MysteryMatch match = staged.Match;
        DateTimeOffset since = match.Now;
        Staged<MysteryMatch>.Put(player, InFrontOf(match.Map.Usables.First(u => u.LocationId == stone)));
        match.Change(player, custom => custom.TouchDownLocation = stone);
        staged.Until(() => match.Sabotages.Active is null);
        Assert.Equal(1, player.Mended);
        // After 20 seconds, bots would go to both stones in any case.
        Assert.True((match.Now - since).TotalSeconds < 18);
    }

    [Fact]
    public void A_player_who_is_killed_releases_the_stone()
    {
        var (staged, _) = Alarm(kHellsGate);
        MysteryMatch match = staged.Match;
        PreventKills(match);
        staged.Until(() => match.Pumbles.Any(HoldsStone));
        Suspect holder = match.Pumbles.First(HoldsStone);
        Suspect devil = match.Devils.First();
        EndKillCooldown(devil);
        Staged<MysteryMatch>.Put(devil, holder.Place);
        Assert.True(match.Kill(devil, holder));
        Assert.False(holder.Seat.CustomData!.Has(PlayerCustomData.TOUCHDOWN_LOC));

        bool HoldsStone(Suspect suspect) => match.Sabotages.HeldBy(suspect).Length > 0;
    }

    [Fact]
    public void Two_bots_go_to_a_repair_after_the_body_of_a_lone_repairer_was_reported()
    {
        var staged = StageMatch(seed: 3, players: 10);
        MysteryMatch match = staged.Match;
        Suspect devil = match.Devils.First();
        Suspect mender = Assert.Single(SabotageAndFindMenders());
        EndKillCooldown(devil);
        Staged<MysteryMatch>.Put(devil, mender.Place);
        Assert.True(match.Kill(devil, mender));
        Suspect finder = match.Pumbles.First();
        Staged<MysteryMatch>.Put(finder, WalkCheck.PlaceOf(mender.Body!));
        Assert.True(match.Meeting.Report(finder, mender));
        Assert.Equal(2, SabotageAndFindMenders().Count);

        List<Suspect> SabotageAndFindMenders()
        {
            staged.Until(() => match.IsOpen);
            PreventKills(match);
            staged.Until(() => match.Sabotages.MayBegin && Menders().Count == 0);
            match.Sabotages.Begin(devil, kFireplace);
            staged.Step();
            return Menders();
        }

        List<Suspect> Menders()
        {
            return [.. match.mBots.Bots.OfType<Sleuth>().Where(bot => bot.HasSetOutToMend).Select(bot => bot.Me).Where(suspect => suspect.IsPlaying)];
        }
    }

    /// <summary>Bots leave the only repair to players for 13 seconds, or for 22 seconds if a player is near it.</summary>
    [Fact]
    public void Bots_leave_a_repair_to_a_player_who_has_begun_it_late()
    {
        var (staged, player) = Alarm(kFireplace);
        MysteryMatch match = staged.Match;
        DateTimeOffset since = match.Now;
        staged.Until(() => (match.Now - since).TotalSeconds > 12);
        Staged<MysteryMatch>.Put(player, InFrontOf(match.Map.Usables.First(u => u.TaskId == kRepairOfFireplace)));
        match.Sabotages.BeginMending(player, kRepairOfFireplace);
        // This is too fast to be accepted.
        match.Sabotages.Mend(player, kRepairOfFireplace);
        staged.Until(() => (match.Now - since).TotalSeconds > 21);
        Assert.Equal(kFireplace, match.Sabotages.Active);
        match.Sabotages.Mend(player, kRepairOfFireplace);
        Assert.Null(match.Sabotages.Active);
        Assert.Equal(1, player.Mended);
    }

    [Theory]
    [InlineData(GameMode.MURDER_MYSTERY, GameMap.MANSION, 2)]
    [InlineData(GameMode.HIDE_N_SEEK, GameMap.MANSION, 2)]
    [InlineData(GameMode.COPS_N_ROBBERS, GameMap.PRISON, 3)]
    public void When_a_devil_leaves_while_the_roles_are_shown_a_bot_takes_over_the_role(GameMode mode, GameMap map, int devils)
    {
        var staged = new Staged<DeductionMatch>(seed: 3, players: 10, mode, map, room => (DeductionMatch)GameModes.All[mode].ClassicRules!(room));
        DeductionMatch match = staged.Match;
        staged.Step();
        Suspect gone = match.Devils.First();
        // Of the innocents, only the first stays a bot.
        foreach (Suspect person in match.Pumbles.Skip(1)) person.Seat.IsBot = false;
        Suspect bot = match.Pumbles.First();
        staged.Room.Remove(gone.Seat, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
        staged.Until(() => match.IsRunning);
        Assert.Equal(devils, match.Devils.Count());
        Assert.True(bot.IsDevil);
        Assert.False(gone.IsDevil);
    }

    /// <summary>
    /// If a devil leaves, another player takes over the role and needs time to see it. The roles are also shown again if an innocent leaves, so that the timer
    /// doesn't reveal whether a devil has left.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Without_bots_the_roles_are_shown_again_when_a_player_leaves_meanwhile(bool isDevil)
    {
        var staged = StageMatch(seed: 3, players: 10);
        MysteryMatch match = staged.Match;
        double length = match.Rules.Status["MATCH_INIT"];
        // Waits until the roles have been shown for two seconds.
        staged.Until(() => SecondsLeft() > 0 && SecondsLeft() < length - 2);
        foreach (Suspect person in match.Suspects) person.Seat.IsBot = false;
        Suspect leaver = isDevil ? match.Devils.First() : match.Pumbles.First();
        staged.Room.Remove(leaver.Seat, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
        Assert.Equal(length, SecondsLeft(), 0.1);

        double SecondsLeft() => staged.Room.Timers.Left(TimerType.STATUS_CHANGE_IN, match.Now);
    }

    [Fact]
    public void When_all_devils_disconnect_while_the_roles_are_shown_other_players_become_devils()
    {
        var staged = StageMatch(seed: 3, players: 10);
        staged.Step();
        Suspect[] gone = [.. staged.Match.Devils];
        // They become players without a connection.
        foreach (Suspect devil in gone) devil.Seat.IsBot = false;
        staged.Until(() => staged.Match.IsRunning);
        Assert.Equal(gone.Length, staged.Match.Devils.Except(gone).Count());
    }

    [Fact]
    public void A_player_who_is_disconnected_when_the_match_begins_does_not_become_a_devil() => Assert.All(Enumerable.Range(1, 5), seed =>
    {
        var staged = new Staged<MysteryMatch>(seed, players: 10, GameMode.MURDER_MYSTERY, GameMap.MANSION, room =>
        {
            // All but the first two become players without a connection.
            foreach (ClassicSeat seat in room.Seats.Skip(2)) seat.IsBot = false;
            return new MysteryMatch(room);
        });
        Assert.Equal(staged.Room.Seats.Take(2), staged.Match.Devils.Select(devil => devil.Seat));
    });

    /// <summary>If the tasks of a ghost stayed open, their side couldn't win by tasks any more.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_tasks_of_an_idle_ghost_are_done_automatically_unless_the_player_forbids_it(bool forbids)
    {
        var staged = StageMatch(seed: 2, players: 8);
        MysteryMatch match = staged.Match;
        staged.Until(() => match.IsRunning);
        PreventKills(match);
        Suspect ghost = match.Pumbles.First();
        ghost.Die(DeadReason.EJECTED, match.Now);
        if (forbids) match.Tasks.Receive(ghost, RoomSendCommands.AUTO_COMPLETE_STATUS, new KeyValues().PutBool(RequestKeys.AUTO_COMPLETE_STATUS, false));
        DateTimeOffset since = match.Now;
        const int kMargin = 40;
        staged.Until(() => (match.Now - since).TotalSeconds > match.Rules.TaskTimes.Patience + kMargin);
        Assert.Equal(!forbids, ghost.HasAutomaticTasks);
    }

    /// <param name="votes">One letter for each voter: the player who gets the vote, "a" for the first one. A dash skips.</param>
    [Theory]
    [InlineData("aaab--", true)]
    [InlineData("aaabbb", false)]
    [InlineData("aab---", false)]
    [InlineData("aa--bb", false)]
    public void Only_a_player_with_more_votes_than_every_other_option_is_ejected(string votes, bool isFirstEjected)
    {
        Staged<MysteryMatch> staged = StageMeeting(votes.Length);
        MysteryMatch match = staged.Match;
        foreach (var (voter, letter) in match.Suspects.Zip(votes))
        {
            string vote = letter == '-' ? Meeting.kSkip : match.Suspects[letter - 'a'].Id;
            match.Meeting.Vote(voter, vote);
        }
        staged.Until(() =>
        {
            // Counting again, as when somebody keeps leaving and rejoining, doesn't delay the result.
            match.Meeting.CountWhenAllHaveVoted();
            return staged.Room.Status == GameStatus.MEETING_EJECTION;
        });
        Assert.Equal(isFirstEjected ? match.Suspects[0] : null, match.Meeting.Ejected);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_voting_results_name_the_voters_unless_votes_are_anonymous(bool isAnonymous)
    {
        Staged<MysteryMatch> staged = StageMeeting(players: 6);
        staged.Room.Settings.AnonymousVotes = isAnonymous;
        Suspect voter = staged.Match.Suspects[0];
        staged.Match.Meeting.Vote(voter, Meeting.kSkip);
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_VOTING_RESULTS);
        KeyValues state = new();
        staged.Match.Meeting.AddStateTo(state);
        KeyValues result = Assert.Single(state.GetObjects(Game.VOTING_RESULTS)!);
        string[] knownVoters = isAnonymous ? [] : [voter.Id];
        Assert.Equal(knownVoters, result.GetTexts(PlayerVotingResult.BY_PLAYERS)!);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_role_of_an_ejected_player_is_revealed_only_if_the_host_wants_it(bool isRevealed)
    {
        Staged<MysteryMatch> staged = StageMeeting(players: 6);
        staged.Room.Settings.EjectReveal = isRevealed;
        Suspect devil = staged.Match.Devils.Single();
        foreach (Suspect suspect in staged.Match.Suspects) staged.Match.Meeting.Vote(suspect, devil.Id);
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_EJECTION);
        Assert.Equal(isRevealed ? PlayerRole.DEVIL : PlayerRole.PUMBLE, staged.Match.RoleFor(staged.Match.Pumbles.First().Seat, devil));
    }

    [Fact]
    public void A_second_sabotage_has_to_wait_and_needs_all_repairs_again()
    {
        var (staged, player) = Alarm(kFireplace);
        Sabotages sabotages = staged.Match.Sabotages;
        Chore[] repairs = [.. sabotages.OpenFixes];
        repairs[0].IsDone = true;
        sabotages.End(player);
        Assert.False(sabotages.MayBegin);
        staged.Until(() => sabotages.MayBegin);
        sabotages.Begin(staged.Match.Devils.First(), kFireplace);
        Assert.Equal(repairs, sabotages.OpenFixes);
    }

    [Fact]
    public void The_next_meeting_needs_another_caller_and_everybody_votes_again()
    {
        Staged<MysteryMatch> staged = StageMeeting(players: 6);
        MysteryMatch match = staged.Match;
        // The first player has called this meeting.
        Suspect lastCaller = match.Suspects[0], nextCaller = match.Suspects[1];
        foreach (Suspect suspect in match.Suspects) Assert.True(match.Meeting.Vote(suspect, Meeting.kSkip));
        staged.Until(() => match.Meeting.CanRing(nextCaller));
        Assert.False(match.Meeting.CanRing(lastCaller));
        Staged<MysteryMatch>.Put(nextCaller, InFrontOf(match.Map.Bell));
        Assert.True(match.Meeting.Ring(nextCaller));
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_VOTING);
        Assert.All(match.Suspects, suspect => Assert.True(match.Meeting.Vote(suspect, Meeting.kSkip)));
    }

    [Fact]
    public void A_vote_that_arrives_just_after_the_time_is_up_still_counts()
    {
        Staged<MysteryMatch> staged = StageMeeting(players: 6);
        staged.Until(() => staged.Room.Timers.Left(TimerType.STATUS_CHANGE_IN, staged.Match.Now) <= 0);
        Assert.True(staged.Match.Meeting.Vote(staged.Match.Suspects[0], Meeting.kSkip));
    }

    [Theory]
    [InlineData(GameStatus.MEETING_DISCUSSION)]
    [InlineData(GameStatus.MEETING_VOTING)]
    public void The_others_win_when_the_last_devil_leaves_the_match_during_a_meeting(GameStatus phase)
    {
        Staged<MysteryMatch> staged = StageMeeting(players: 6, phase);
        staged.Room.Remove(staged.Match.Devils.Single().Seat, LeaveGameReason.CLIENT_REQUESTED_LEAVE);
        Assert.Equal(PlayerRole.PUMBLE, staged.Match.Winner);
        DateTimeOffset since = staged.Match.Now;
        staged.Until(() => (staged.Match.Now - since).TotalSeconds > 30);
        Assert.Equal(GameStatus.GAME_END, staged.Room.Status);
    }

    /// <summary>Begins a match of players who do nothing by themselves, calls a meeting, and waits for this phase of it.</summary>
    static Staged<MysteryMatch> StageMeeting(int players, GameStatus phase = GameStatus.MEETING_VOTING)
    {
        var staged = StageMatch(seed: 2, players);
        MysteryMatch match = staged.Match;
        foreach (Suspect suspect in match.Suspects) suspect.Seat.IsBot = false;
        Suspect caller = match.Suspects[0];
        staged.Until(() => match.Meeting.CanRing(caller));
        Staged<MysteryMatch>.Put(caller, InFrontOf(match.Map.Bell));
        Assert.True(match.Meeting.Ring(caller));
        staged.Until(() => staged.Room.Status == phase);
        return staged;
    }

    [Fact]
    public void A_body_cannot_be_reported_after_the_murder_that_decides_the_match()
    {
        var staged = StageMatch(seed: 2, players: 8);
        MysteryMatch match = staged.Match;
        staged.Until(() => match.IsRunning);
        // Leaves so few players that one more murder decides the match.
        foreach (Suspect other in match.Pumbles.Skip(match.Devils.Count() + 1).ToList()) other.Die(DeadReason.EJECTED, match.Now);
        Suspect devil = match.Devils.First(), victim = match.Pumbles.First(), finder = match.Pumbles.Last();
        EndKillCooldown(devil);
        foreach (Suspect near in new[] { devil, finder }) Staged<MysteryMatch>.Put(near, victim.Place);
        Assert.True(match.Kill(devil, victim));
        Assert.False(match.Meeting.Report(finder, victim));
        staged.Until(() => match.HasEnded);
        Assert.Equal(PlayerRole.DEVIL, match.Winner);
    }

    [Theory]
    [InlineData("It wasn't me, it was Mia!", "Mia", true)]
    [InlineData("mia_7 did it", "Mia_7", true)]
    [InlineData("mia did it", "Mia79", true)]
    [InlineData("Where's Mia?", "Mia", false)]
    [InlineData("Mia, where did you go?", "Mia", false)]
    public void Bots_understand_whom_a_player_accuses(string words, string name, bool accuses)
    {
        Assert.Equal(accuses, DoDevilsJoin(words, name));
    }

    [Fact]
    public void Bots_understand_that_denying_an_alibi_is_an_accusation()
    {
        Assert.True(DoDevilsJoin("Mia was not in the kitchen", "Mia", before: "I was in the kitchen"));
    }

    /// <summary>Whether devils understand the words as an accusation. They like to join one, and then mostly vote for the accused.</summary>
    static bool DoDevilsJoin(string words, string name, string before = "")
    {
        return Enumerable.Range(1, 6).Count(IsJoined) >= 3;

        bool IsJoined(int seed)
        {
            var (match, accused) = Accuse(words, name, before, seed);
            return match.Devils.Any(devil => devil.Vote == accused.Id);
        }
    }

    /// <summary>Lets the player ring for a meeting before anybody has been killed, and waits for the vote.</summary>
    static void CallToVote(Staged<MysteryMatch> staged, Suspect player)
    {
        MysteryMatch match = staged.Match;
        staged.Until(() => match.IsRunning);
        PreventKills(match);
        staged.Until(() => match.Meeting.CanRing(player));
        Staged<MysteryMatch>.Put(player, InFrontOf(match.Map.Bell));
        Assert.True(match.Meeting.Ring(player));
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_VOTING);
    }

    [Fact]
    public void A_bot_that_is_asked_during_the_vote_answers_even_if_it_has_spoken_before()
    {
        var staged = StageMatch(seed: 2, players: 8);
        MysteryMatch match = staged.Match;
        Suspect player = match.Pumbles.First();
        player.Seat.IsBot = false;
        CallToVote(staged, player);
        Suspect[] bots = [.. match.Living.Where(s => s.IsBot)];
        int[] messagesBefore = [.. bots.Select(bot => staged.Said(bot).Count())];
        foreach (Suspect bot in bots) match.Said(player.Seat, $"{bot.Name}, where were you?");
        DateTimeOffset since = match.Now;
        staged.Until(() => (match.Now - since).TotalSeconds > 9);
        foreach (var (bot, before) in bots.Zip(messagesBefore)) Assert.True(staged.Said(bot).Count() > before);
    }

    [Fact]
    public void A_bot_that_saw_the_murder_names_the_devil_even_when_it_is_blamed_or_asked_whom_it_met()
    {
        var staged = StageMatch(seed: 2, players: 8);
        MysteryMatch match = staged.Match;
        Suspect player = match.Pumbles.First(), devil = match.Devils.First();
        Suspect victim = match.Pumbles.ElementAt(1), witness = match.Pumbles.Last();
        player.Seat.BecomePerson();
        staged.Until(() => match.IsOpen);
        EndKillCooldown(devil);
        foreach (Suspect here in new[] { devil, victim, witness }) match.Lead(here, MiddleOf("KITCHEN", match));
        staged.Step();
        Assert.True(match.Kill(devil, victim));
        Assert.True(match.Meeting.Report(witness, victim));
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_VOTING);
        // A bot that has only said whom it saw near the victim gives the same answer when it is asked.
        Suspect teller = match.Living.First(s => s.IsBot && s != witness && !s.IsDevil);
        match.Said(teller.Seat, $"I saw {devil.Name} near {victim.Name}");
        int messagesBefore = staged.Said(teller).Count();
        match.Said(player.Seat, $"{teller.Name}, was anyone near the body?");
        DateTimeOffset asked = match.Now;
        staged.Until(() => (match.Now - asked).TotalSeconds > 7);
        Assert.Contains(staged.Said(teller).Skip(messagesBefore), answer => MessageMeaning.Means(answer, "Near", devil.Name));
        foreach (string words in new[] { $"{witness.Name} did it", $"{witness.Name}, who did you see?" })
        {
            int before = staged.Said(witness).Count();
            match.Said(player.Seat, words);
            DateTimeOffset since = match.Now;
            staged.Until(() => (match.Now - since).TotalSeconds > 7);
            string[] answers = [.. staged.Said(witness).Skip(before)];
            Assert.NotEmpty(answers);
            Assert.All(answers, answer => Assert.True(MessageMeaning.Means(answer, "Did", devil.Name), answer));
        }
    }

    [Fact]
    public void A_bot_that_has_said_where_it_saw_a_player_says_the_same_when_asked()
    {
        var staged = StageMatch(seed: 2, players: 8);
        MysteryMatch match = staged.Match;
        Suspect player = match.Pumbles.First(), witness = match.Pumbles.Last();
        player.Seat.IsBot = false;
        CallToVote(staged, player);
        // The witness speaks of a bot that hasn't named any room. Otherwise the two might contradict each other.
        Suspect other = match.Living.First(s => s.IsBot && s != witness && !HasNamedRoom(s));
        match.Said(witness.Seat, $"I saw {other.Name} in the garden");
        int before = staged.Said(witness).Count();
        match.Said(player.Seat, $"{witness.Name}, did you see {other.Name}?");
        DateTimeOffset since = match.Now;
        staged.Until(() => (match.Now - since).TotalSeconds > 7);
        Assert.Contains(staged.Said(witness).Skip(before).SelectMany(MessageMeaning.Of),
            answer => answer is { Room: "in the garden" } && answer.Whom == other.Name);

        bool HasNamedRoom(Suspect suspect) => staged.Said(suspect).SelectMany(MessageMeaning.Of).Any(line => line.Room.Length > 0);
    }

    /// <summary>The player has called the meeting, and is then accused. Bots wait with their votes for the answer.</summary>
    [Fact]
    public void Bots_ask_a_player_by_name_and_comment_on_the_answer()
    {
        var staged = StageMatch(seed: 2, players: 8);
        MysteryMatch match = staged.Match;
        Suspect player = match.Pumbles.First();
        player.Seat.BecomePerson();
        string[] SaidToPlayer() => [.. match.Suspects.Where(s => s.IsBot).SelectMany(staged.Said)
            .Where(line => line.Contains(player.Name, StringComparison.Ordinal))];
        CallToVote(staged, player);
        string[] before = SaidToPlayer();
        Assert.Contains(before, line => MessageMeaning.Means(line, "AsksWhat", player.Name));
        match.Said(player.Seat, "I came running to tell you");
        match.Said(match.Suspects.First(s => s.IsBot).Seat, $"{player.Name} did it");
        DateTimeOffset since = match.Now;
        staged.Until(() => (match.Now - since).TotalSeconds > 4);
        string[] answers = [.. SaidToPlayer().Except(before)];
        Assert.Contains(answers, line => MessageMeaning.Means(line, "AsksWhere", player.Name) || MessageMeaning.Means(line, "Challenge", player.Name));
        // Not all of them are questions: at least one comments on what the player has said.
        Assert.Contains(answers, line => !line.EndsWith('?'));
        Assert.DoesNotContain(match.Suspects, s => s.Vote.Length > 0);
    }

    [Theory]
    [InlineData(GameMap.MANSION)]
    [InlineData(GameMap.PRISON)]
    public void Nobody_gets_two_tasks_of_a_kind_while_there_are_others(GameMap map)
    {
        var book = new ChoreBook(new GameContent(GameFolders.Content), map);
        for (int seed = 1; seed <= 50; seed++)
        {
            List<Chore> chores = book.For(new Random(seed), shortCount: 5, longCount: 2);
            Assert.Distinct(chores.Where(chore => chore.StepIndex == 0).Select(chore => chore.Game));
        }
    }

    /// <summary>A player who has reported a body must have been in its room.</summary>
    [Fact]
    public void A_devil_that_reports_a_body_does_not_claim_to_have_been_elsewhere()
    {
        string[] places = [.. Enumerable.Range(1, 8).SelectMany(PlacesNamedByDevil)];
        Assert.NotEmpty(places);
        Assert.All(places, place => Assert.Equal("in the kitchen", place, ignoreCase: true));

        static IEnumerable<string> PlacesNamedByDevil(int seed)
        {
            var staged = StageMatch(seed, players: 8);
            MysteryMatch match = staged.Match;
            staged.Until(() => match.IsOpen);
            Suspect devil = match.Devils.First(), victim = match.Pumbles.First();
            EndKillCooldown(devil);
            foreach (Suspect here in new[] { devil, victim }) match.Lead(here, MiddleOf("KITCHEN", match));
            Assert.True(match.Kill(devil, victim));
            Assert.True(match.Meeting.Report(devil, victim));
            staged.Until(() => staged.Room.Status == GameStatus.MEETING_VOTING);
            // A message with a room but without a player says where the speaker was.
            return staged.Said(devil).SelectMany(MessageMeaning.Of)
                .Where(spoken => spoken.Whom.Length == 0 && spoken.Room.Length > 0).Select(spoken => spoken.Room);
        }
    }

    /// <summary>Right after the murder, the finder is brought to the body, and all others to the basement, where they see each other.</summary>
    /// <param name="words">What the player writes. {0} is a bot that was in the basement, {1} is the victim.</param>
    [Theory]
    [InlineData("{0}, where was the body?")]
    [InlineData("{0} was not near {1}")]
    public void Talking_about_the_body_does_not_make_bots_call_anybody_a_liar(string words) => Assert.All(Enumerable.Range(1, 4), seed =>
    {
        var staged = StageMatch(seed, players: 8);
        MysteryMatch match = staged.Match;
        Suspect player = match.Pumbles.First(), other = match.Pumbles.Last();
        Suspect victim = match.Pumbles.ElementAt(1), finder = match.Pumbles.ElementAt(2);
        player.Seat.BecomePerson();
        staged.Until(() => match.IsOpen);
        Suspect devil = match.Devils.First();
        EndKillCooldown(devil);
        foreach (Suspect here in new[] { devil, victim }) match.Lead(here, MiddleOf("KITCHEN", match));
        Assert.True(match.Kill(devil, victim));
        foreach (Suspect suspect in match.Living)
        {
            string room = suspect == finder ? "KITCHEN" : "BASEMENT";
            match.Lead(suspect, MiddleOf(room, match));
        }
        for (int steps = 0; steps < 8; steps++) staged.Step();
        Assert.True(match.Meeting.Report(finder, victim));
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_DISCUSSION);
        match.Said(player.Seat, string.Format(System.Globalization.CultureInfo.InvariantCulture, words, other.Name, victim.Name));
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_VOTING_RESULTS);
        Assert.DoesNotContain(match.Living.SelectMany(staged.Said), line => MessageMeaning.Means(line, "Lies"));
    });

    [Fact]
    public void A_bot_that_saw_the_accused_believes_only_players_who_name_the_right_room()
    {
        Assert.True(Believers("I saw Mia in the kitchen, she did it") >= 3);
        Assert.Equal(0, Believers("I saw Mia in the garden, she did it"));
    }

    [Fact]
    public void A_bot_that_saw_the_accused_elsewhere_believes_a_player_who_calls_the_accused_a_liar()
    {
        Assert.True(Believers("mia lies i was in the garden", before: "I was in the garden") >= 3);
        Assert.Equal(0, Believers("mia lies i was in the kitchen", before: "I was in the kitchen"));
    }

    [Fact]
    public void A_bot_caught_lying_gets_votes_even_if_no_player_accuses_it() => Assert.True(Believers("hello", before: "I was in the garden") >= 3);

    /// <summary>Mia says that she was in the garden, but the others have just seen her in the kitchen.</summary>
    [Theory]
    [InlineData("I saw Mia in the kitchen")]
    [InlineData("mia was in the kitchen")]
    [InlineData("Mia lies: I saw her in the kitchen!")]
    [InlineData("Mia was with me in the kitchen")]
    [InlineData("I was in the kitchen and saw Mia there")]
    [InlineData("Mia wasnt in the garden, she was in the kitchen")]
    [InlineData("no, you were in the kitchen")]
    [InlineData("mia i was with you in the kitchen")]
    [InlineData("Mia was not there.")]
    [InlineData("that's a lie")]
    public void A_bot_that_saw_the_accused_elsewhere_agrees_with_a_player_who_says_so(string words) =>
        Assert.True(Believers(words, before: "I was in the garden") >= 3);

    /// <summary>These sentences confirm what Mia says, or only ask.</summary>
    [Theory]
    [InlineData("I saw Mia in the kitchen")]
    [InlineData("Mia was in the kitchen with me")]
    [InlineData("Mia was not in the garden")]
    [InlineData("Was Mia in the kitchen?")]
    public void Confirming_an_alibi_or_asking_about_it_blames_nobody(string words) => Assert.Equal(0, Believers(words, before: "I was in the kitchen"));

    /// <summary>Everybody was in the basement with Mia, but she has had time to walk to the kitchen since.</summary>
    /// <param name="meanings">Meanings that must occur among the bots' messages.</param>
    [Theory]
    [InlineData("I saw Mia in the basement", "Seconds", "Before", "HadTime")]
    [InlineData("I saw Mia in the garden", "OneWord")]
    public void Bots_confirm_a_sighting_that_they_share_and_say_why_it_is_no_proof(string words, params string[] meanings)
    {
        var staged = StageMatch(seed: 2, players: 8);
        MysteryMatch match = staged.Match;
        Suspect player = match.Pumbles.First(), accused = match.Pumbles.Last();
        player.Seat.IsBot = false;
        accused.Seat.Account = accused.Seat.Account with { Name = "Mia" };
        staged.Until(() => match.IsRunning);
        PreventKills(match);
        staged.Until(() => match.Meeting.CanRing(player));
        foreach (Suspect other in match.Suspects) match.Lead(other, MiddleOf("BASEMENT", match));
        DateTimeOffset since = match.Now;
        staged.Until(() => (match.Now - since).TotalSeconds > 2);
        // Keeps Mia in the kitchen for a while.
        staged.Until(() =>
        {
            match.Lead(accused, MiddleOf("KITCHEN", match));
            return (match.Now - since).TotalSeconds > 25;
        });
        Staged<MysteryMatch>.Put(player, InFrontOf(match.Map.Bell));
        // The bell can't be rung during a sabotage.
        match.Sabotages.End(by: null);
        Assert.True(match.Meeting.Ring(player));
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_VOTING);
        match.Said(accused.Seat, "I was in the kitchen");
        match.Said(player.Seat, words);
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_EJECTION);
        string[] said = [.. match.Suspects.SelectMany(staged.Said)];
        Assert.All(meanings, meaning => Assert.Contains(said, line => MessageMeaning.Means(line, meaning)));
        Assert.Null(match.Meeting.Ejected);
    }

    /// <summary>
    /// Returns how many innocent bots vote for Mia in a meeting in which a player writes these words. The bots have just seen Mia in the kitchen.
    /// </summary>
    /// <param name="before">What Mia says first.</param>
    static int Believers(string words, string before = "")
    {
        var (match, accused) = Accuse(words, "Mia", before);
        return match.Pumbles.Count(s => s.IsBot && s.Vote == accused.Id);
    }

    /// <summary>Bots wait at least 18 seconds for a player who has neither spoken nor voted.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Bots_wait_with_their_votes_until_a_player_has_spoken_but_not_for_ever(bool votes)
    {
        var staged = StageMatch(seed: 2, players: 8);
        MysteryMatch match = staged.Match;
        Suspect player = match.Pumbles.First();
        player.Seat.BecomePerson();
        CallToVote(staged, player);
        int VotesOfBots() => match.Suspects.Count(s => s.IsBot && s.Vote.Length > 0);
        DateTimeOffset began = match.Now;
        staged.Until(() => (match.Now - began).TotalSeconds > 15);
        Assert.Equal(0, VotesOfBots());
        if (votes) match.Meeting.Vote(player, Meeting.kSkip);
        staged.Until(() => VotesOfBots() == 7);
        double seconds = (match.Now - began).TotalSeconds;
        if (votes) Assert.InRange(seconds, 15, 18.5);
        else Assert.InRange(seconds, 18, 25);
    }

    /// <summary>The devil is alone with the player for twelve seconds, in which it decides many times whether to kill.</summary>
    /// <param name="hunts">Number of matches that the player has played before.</param>
    /// <param name="fewest">The player must be killed in at least so many of 12 matches.</param>
    /// <param name="most">The player may be killed in at most so many of 12 matches.</param>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(50, 1, 6)]
    public void A_devil_spares_most_players_before_the_first_meeting_and_newcomers_always(int hunts, int fewest, int most)
    {
        int dead = Enumerable.Range(1, 12).Count(IsKilled);
        Assert.InRange(dead, fewest, most);

        bool IsKilled(int seed)
        {
            var staged = StageMatch(seed, players: 5);
            MysteryMatch match = staged.Match;
            Suspect player = match.Pumbles.First(), devil = match.Devils.Single();
            player.Seat.IsBot = false;
            player.Seat.Account = player.Seat.Account with
            {
                Statistics = new Dictionary<string, int> { [Matches.PlayedOf(GameMode.MURDER_MYSTERY)] = hunts },
            };
            staged.Until(() => match.IsOpen);
            EndKillCooldown(devil);
            Vector2 cellar = MiddleOf("BASEMENT", match);
            match.Lead(player, cellar);
            DateTimeOffset since = match.Now;
            staged.Until(() =>
            {
                if (Vector2.Distance(devil.Place, cellar) > 4) match.Lead(devil, cellar);
                return devil.Kills > 0 || !match.IsOpen || (match.Now - since).TotalSeconds > 12;
            });
            return player.IsGhost;
        }
    }

    [Theory]
    [InlineData(GameMap.MANSION, "mns")]
    [InlineData(GameMap.PRISON, "prs")]
    public void Quick_chat_has_a_phrase_for_every_room(GameMap map, string mapType)
    {
        var content = new GameContent(GameFolders.Content);
        var names = content.Texts("deduction");
        MapLayout layout = MapLayout.Load(Path.Combine(GameFolders.Content, "maps"), map.ToString());
        // On the map, a long name may be split into words to fit into its room.
        string[] rooms = [.. layout.Rooms.Where(room => room.Name.Length > 0).Select(room => names.GetProperty(room.Name).GetString()!.Replace(" ", ""))];
        var topics = content.Config("jsons/QuickChatGamePlay").GetProperty("QuickChatGamePlay").EnumerateArray()
            .Where(topic => topic.GetProperty("mtp").GetString() == mapType);
        foreach (JsonElement topic in topics)
        {
            string[] phrases = [.. topic.GetProperty("subcat").EnumerateArray().Select(line => line.GetProperty("msg").GetString()!.Replace(" ", ""))];
            foreach (string room in rooms) Assert.Contains(phrases, phrase => phrase.EndsWith($"{room}.", StringComparison.OrdinalIgnoreCase));
        }
    }

    /// <summary>
    /// Plays a meeting in which a player writes these words, until the votes are counted. The others have just seen the accused in the kitchen.
    /// </summary>
    /// <param name="name">Name of the accused.</param>
    /// <param name="before">What the accused says first.</param>
    static (MysteryMatch Match, Suspect Accused) Accuse(string words, string name, string before, int seed = 2)
    {
        var staged = StageMatch(seed, players: 8);
        MysteryMatch match = staged.Match;
        Suspect player = match.Pumbles.First(), accused = match.Pumbles.Last();
        player.Seat.IsBot = false;
        accused.Seat.Account = accused.Seat.Account with { Name = name };
        staged.Until(() => match.IsRunning);
        PreventKills(match);
        staged.Until(() => match.Meeting.CanRing(player));
        Vector2 kitchen = MiddleOf("KITCHEN", match);
        foreach (Suspect other in match.Suspects) match.Lead(other, kitchen);
        for (int steps = 0; steps < 10; steps++) staged.Step();
        Staged<MysteryMatch>.Put(player, InFrontOf(match.Map.Bell));
        Assert.True(match.Meeting.Ring(player));
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_DISCUSSION);
        match.Said(accused.Seat, before);
        match.Said(player.Seat, words);
        staged.Until(() => staged.Room.Status == GameStatus.MEETING_VOTING_RESULTS);
        return (match, accused);
    }

    /// <summary>Begins a match of one player with bots, in which a devil has just caused this sabotage.</summary>
    static (Staged<MysteryMatch> Staged, Suspect Player) Alarm(string sabotage)
    {
        var staged = StageMatch(seed: 2, players: 8);
        Suspect player = staged.Match.Pumbles.First();
        player.Seat.IsBot = false;
        staged.Until(() => staged.Match.Sabotages.MayBegin);
        staged.Match.Sabotages.Begin(staged.Match.Devils.First(), sabotage);
        return (staged, player);
    }

    static Staged<MysteryMatch> StageMatch(int seed, int players) =>
        new(seed, players, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));

    static void PreventKills(MysteryMatch match)
    {
        foreach (Suspect devil in match.Devils) devil.Timers.Start(TimerType.KILL_COOLDOWN, seconds: 300, match.Now);
    }

    static void EndKillCooldown(Suspect devil) => devil.Timers.Clear();

    // The point where map screens show the icons of players is near the middle of the room.
    static Vector2 MiddleOf(string room, MysteryMatch match) => match.Map.Rooms.First(known => known.Name == room).Icons;

    static Vector2 InFrontOf(TaskRoomData thing) => thing.Box.Middle - new Vector2(0, 0.9f);
}
