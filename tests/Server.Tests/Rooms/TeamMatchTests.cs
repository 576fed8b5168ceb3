using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Shooter;

namespace Server.Tests.Rooms;

public class TeamMatchTests
{
    [Fact]
    public async Task Quick_play_leads_one_player_through_a_whole_team_match()
    {
        await using var rooms = new TestRooms(speed: 30);
        ScriptedPlayer me = await rooms.SignInAsync("Ann");
        me.QuickPlay("QVTDM");
        await me.Until(() => me.State is not null, "in the room");
        Assert.Equal(GameMode.QUORREL, me.Settings.Mode);

        await me.Until(() => me.RoomStatus == Statuses.IN_PROGRESS, "in the match");
        // Only clients that were already in the room receive this change. So the player has been in the lobby.
        Assert.Contains(me.Changed, c => c.Comp.Id == Ids.GAME && c.Comp.Data is Status { CurrentStatus: Statuses.IN_PROGRESS });
        Assert.Equal(8, me.State.FindAll(Types.PLAYER).Count);
        Assert.Equal(4, me.Enemies.Count());
        Assert.Equal(7, me.MyBots.Count());
        Assert.Contains(me.Changed, c => c.Comp.Type == Types.CUSTOM_DATA && c.Comp.Id == Ids.MATCH_START);
        // The first reported position tells the server that the client has loaded the scene.
        me.Walk(me.PositionOf(me.Id) + new System.Numerics.Vector2(0.5f, 0));
        await me.Until(() => me.MatchStatus == Statuses.PW_IN_MINIGAME, "fighting");

        string victim = me.Enemies.First();
        me.Walk(me.PositionOf(victim));
        int full = me.HealthOf(victim);
        me.Shoot(victim);
        await me.Until(() => me.HealthOf(victim) < full, "hurt");
        await me.Until(() =>
        {
            if (!me.IsKilled(victim)) me.Shoot(victim);
            return me.IsKilled(victim);
        }, "a kill");
        Assert.Equal(10, me.Score(me.Squad)); // for one kill
        await me.Until(() => !me.IsKilled(victim), "back again");
        Assert.Equal(full, me.HealthOf(victim));

        string squad = me.Squad;
        await me.Until(() => me.Last<Status>(s => s.CurrentStatus == Statuses.PW_SCORE_UPDATE) is not null, "over");
        Assert.Equal(squad, me.Last<WinnerComp>(w => w.Winners.Count > 0)!.WinnerSquadId);
        await me.Until(() => me.Changed.Exists(c => c.Comp.Type == Types.CUSTOM_DATA && c.Comp.Id == Ids.MATCH_END), "told its result");
        MatchOutcome outcome = Assert.Single(rooms.Accounts.Ended);
        Assert.Equal((MatchResult.Win, 1, true), (outcome.Result, outcome.Statistics[PlayerStatistics.KILLS], outcome.IsMvp));

        await me.Until(() => me.Evicted != 0, "out of the room");
        await rooms.UntilEmpty();
    }

    [Fact]
    public void A_client_that_loads_slowly_does_not_delay_one_match_after_the_other()
    {
        var fight = new StagedFight("QVTDM", startsFight: false);
        Occupant[] people = [.. fight.Room.Players.Take(2)];
        foreach (Occupant person in people)
        {
            person.IsBot = false;
            person.Visitor = new Visitor(new Link(Stream.Null, LinkLimits.FromClient)) { Household = person.Account.Id };
        }
        people[0].IsReady = true;
        fight.Until(() => fight.Match.IsFighting);
        // A slow household can hold up others for 25 seconds. The first match has used up about 20 of them, and the household regains 3 in 100 seconds.
        Assert.InRange(NextWaits(), 1, 6);
        Assert.Equal(0, NextWaits());
        fight.Run(seconds: 100);
        Assert.InRange(NextWaits(), 2, 6);

        // Clients of the same household wait for each other without this limit.
        people[0].Visitor = people[1].Visitor;
        Assert.Equal(30, NextWaits(), precision: 1);

        // Returns how many seconds, but at most 30, the next match waits for the clients that are still loading.
        double NextWaits()
        {
            double seconds = 0;
            while (seconds < 30 && fight.Room.World.SlowClients.WaitOneStep(fight.Room.Scenes)) seconds += RoomLoop.Step.TotalSeconds;
            return seconds;
        }
    }

    [Fact]
    public async Task Heroes_of_both_teams_have_about_the_same_total_level()
    {
        for (int seed = 1; seed <= 6; seed++)
        {
            await using var rooms = new TestRooms(speed: 20, seed);
            ScriptedPlayer me = await Fights.FightAsync(rooms, "QVTDM");
            var (match, _) = await Fights.OnTheServer(rooms, me);
            int ours = match.Fighters.Where(f => f.SquadId == me.Squad).Sum(f => f.Occupant.Hero.Level);
            int theirs = match.Fighters.Where(f => f.SquadId != me.Squad).Sum(f => f.Occupant.Hero.Level);
            Assert.InRange(ours - theirs, -1, 1);
        }
    }

    [Fact]
    public async Task In_a_players_first_matches_bots_even_out_a_lead_unless_the_player_earned_it()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer me = await Fights.FightAsync(rooms, "QVTDM");
        var (match, myFighter) = await Fights.OnTheServer(rooms, me);
        BotFighterRules.CloseRules rules = match.Room.World.Content.Rules.Read<BotFighterRules>().Bots.CloseMatch;
        Fighter mate = match.Fighters.First(f => f.Occupant.IsBot && f.SquadId == me.Squad);
        Fighter enemy = match.Fighters.First(f => f.SquadId != me.Squad);
        var even = rules.ByGap[0];
        var wide = rules.ByGap[^1];

        // The smallest lead for which the last row applies.
        int lead = rules.ByGap[^2].UpTo;
        await rooms.Server.VisitRoomsAsync(_ => match.AddScore(enemy, lead));
        await me.Until(() => (Level(mate), Level(enemy)) == (wide.Behind, wide.Ahead), "helped");
        await rooms.Server.VisitRoomsAsync(_ =>
        {
            // The player's team now leads, but only by as much as the player has earned.
            match.AddScore(mate, lead + rules.EarnedLead);
            myFighter.Tally.Kills = rules.EarnedLead / match.Rules.Score.Kill;
        });
        await me.Until(() => (Level(mate), Level(enemy)) == (even.Behind, even.Ahead), "left alone");

        string Level(Fighter bot) => me.State.FindOne(Types.PLAYER, bot.Id)!.FindOne<BotDifficultyLevel>(Types.BOT_DIFFICULTY)!.difficultyLevel;
    }

    /// <summary>
    /// `bots` in `shooter.json` sets the difficulty: by the number of matches for new players, and by trophies for all others. From the easiest to the hardest,
    /// the levels here are bd-b, bd-c, bd-d, bd-m, bd-h and bd-x.
    /// </summary>
    /// <param name="lost">Number of matches lost in a row up to now.</param>
    [Theory]
    [InlineData(0, 0, 0, "bd-b", "bd-b")]
    [InlineData(20, 0, 0, "bd-c", "bd-d")]
    [InlineData(100, 300, 2, "bd-d", "bd-d")]
    [InlineData(100, 1000, 2, "bd-m", "bd-m")]
    [InlineData(100, 1000, 3, "bd-m", "bd-d")]
    [InlineData(100, 2000, 9, "bd-h", "bd-m")]
    [InlineData(100, 9000, 0, "bd-x", "bd-x")]
    public void Bots_are_as_good_as_the_player_and_enemies_get_weaker_after_some_defeats(int matches, int trophies, int lost, string mates, string enemies)
    {
        var fight = new StagedFight("QVTDM", people: 8, playerStatistics: new Dictionary<string, int>
        {
            [PlayerStatistics.MATCHES] = matches,
            [PlayerStatistics.TROPHIES] = trophies,
            [Matches.kLostInARow] = lost,
        });
        string squad = fight.Match.Fighters.Single(fighter => !fighter.Occupant.IsBot).SquadId;
        foreach (Fighter bot in fight.Match.Fighters.Where(fighter => fighter.Occupant.IsBot))
            Assert.Equal(bot.SquadId == squad ? mates : enemies, bot.Actor.FindOne<BotDifficultyLevel>(Types.BOT_DIFFICULTY)!.difficultyLevel);
    }

    [Theory]
    [InlineData(1, 1, true)]
    [InlineData(1, 2, false)]
    public async Task With_a_level_score_in_the_last_minute_a_good_newcomer_gets_better_teammates(int kills, int deaths, bool isHelped)
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer me = await Fights.FightAsync(rooms, "QVTDM");
        var (match, myFighter) = await Fights.OnTheServer(rooms, me);
        BotFighterRules.CloseRules rules = match.Room.World.Content.Rules.Read<BotFighterRules>().Bots.CloseMatch;
        await rooms.Server.VisitRoomsAsync(_ =>
        {
            myFighter.Tally.Kills = kills;
            myFighter.Tally.Deaths = deaths;
            new CloseMatch(match, rules).Step(me.Squad, lead: 0, secondsLeft: rules.LastSeconds);
            Fighter mate = match.Fighters.First(f => f.Occupant.IsBot && f.SquadId == me.Squad);
            // A level score isn't fair: the newcomer's team should lead by one kill, or be behind by one if the newcomer has died more often than killed.
            BotFighterRules.GapRow row = rules.ByGap.First(r => match.Rules.Score.Kill < r.UpTo);
            Assert.Equal(isHelped ? row.Behind : row.Ahead, mate.Actor.FindOne<BotDifficultyLevel>(Types.BOT_DIFFICULTY)!.difficultyLevel);
        });
    }

    [Theory]
    [InlineData(Ids.SQUADB, "lead")]
    [InlineData(Ids.SQUADR, "lead")]
    [InlineData(Ids.SQUADB, "points")]
    [InlineData(Ids.SQUADR, "points")]
    [InlineData(Ids.SQUADB, "alone")]
    [InlineData(Ids.SQUADR, "alone")]
    public async Task A_squad_wins_by_a_large_lead_by_enough_points_or_as_the_last_one_left(string squad, string by)
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer me = await Fights.FightAsync(rooms, "QVTDM");
        var (match, _) = await Fights.OnTheServer(rooms, me);
        // The blue squad holds the limits for both.
        TDMRoundInfo round = me.State.FindOne(Types.SQUAD, Ids.SQUADB)!.FindOne<TDMRoundInfo>(Types.TDM_ROUND_INFO)!;
        Fighter[] ours = [.. match.Fighters.Where(f => f.SquadId == squad)];
        Fighter[] theirs = [.. match.Fighters.Except(ours)];
        await rooms.Server.VisitRoomsAsync(_ =>
        {
            switch (by)
            {
                case "lead":
                    match.AddScore(ours[0], round.teamScoreDiffToWin - 1);
                    AssertEndsWith(() => match.AddScore(ours[0], 1));
                    break;
                case "points":
                    // Both squads are one point short, so neither can win by its lead.
                    match.AddScore(theirs[0], round.roundWinScoreThreshold - 1);
                    match.AddScore(ours[0], round.roundWinScoreThreshold - 1);
                    AssertEndsWith(() => match.AddScore(ours[0], 1));
                    break;
                case "alone":
                    // The last squad left wins even with fewer points.
                    match.AddScore(theirs[0], round.roundWinScoreThreshold - 1);
                    match.AddScore(ours[0], round.roundWinScoreThreshold - 2);
                    AssertEndsWith(() => Array.ForEach(theirs, rival => rival.IsOut = true));
                    break;
            }
        });
        await me.Until(() => me.MatchStatus == Statuses.PW_SCORE_UPDATE, "told that it is over");
        Assert.Equal(squad, me.Game.FindOne<WinnerComp>(Types.WINNER)!.WinnerSquadId);

        // The match goes on until the last step, and ends with it.
        void AssertEndsWith(Action lastStep)
        {
            match.CheckEnd();
            Assert.True(match.IsFighting);
            lastStep();
            match.CheckEnd();
            Assert.False(match.IsFighting);
        }
    }

    [Fact]
    public void In_the_pillow_event_players_have_three_lives_and_a_team_without_lives_loses()
    {
        var fight = new StagedFight("EVT-PILLOW", people: 8);
        ShooterMatch match = fight.Match;
        Fighter[] blue = [.. match.Fighters.Where(f => f.SquadId == Ids.SQUADB)];
        Fighter red = match.Fighters.Except(blue).First();
        foreach (Fighter victim in blue)
        {
            for (int left = 2; left >= 0; left--)
            {
                // A great lead doesn't end this match.
                Assert.True(match.IsFighting);
                TakeLife(fight, victim, by: red, PlayerHealth.Type.Bullet);
                Assert.Equal((left, left == 0), (victim.Lives, victim.IsOut));
            }
        }
        Assert.False(match.IsFighting);
        Assert.Equal(Ids.SQUADR, fight.Room.Game.FindOne<WinnerComp>(Types.WINNER)!.WinnerSquadId);
    }

    [Fact]
    public void A_player_without_lives_can_leave_and_is_paid_for_a_defeat()
    {
        var fight = new StagedFight("EVT-PILLOW", people: 8);
        Fighter me = fight.Match.Fighters[0];
        // The match counts for the player. Otherwise no result would be reported.
        me.Occupant.HasBegun = true;
        while (!me.IsOut) TakeLife(fight, me, by: null, PlayerHealth.Type.Storm);
        fight.Room.Remove(me.Occupant);
        var accounts = (TestAccounts)fight.Room.World.Accounts;
        fight.Until(() => !accounts.Ended.IsEmpty);
        // The result that is saved in case the match is never finished must be the same.
        Assert.All(new[] { accounts.Ended.Single(), accounts.Out.Single() }, paid => Assert.Equal((MatchResult.Loss, false), (paid.Result, paid.Quit)));
    }

    /// <summary>Knocks a fighter out as soon as they have respawned and are no longer protected.</summary>
    static void TakeLife(StagedFight fight, Fighter victim, Fighter? by, PlayerHealth.Type reason)
    {
        // Hurt does nothing and returns false while the victim is knocked out or protected.
        fight.Until(() => fight.Match.Combat.Hurt(victim, victim.MaxHealth, by, reason));
    }

    [Fact]
    public async Task Leads_are_evened_out_only_in_a_players_first_matches()
    {
        await using var rooms = new TestRooms(speed: 10);
        rooms.Accounts.Statistics[PlayerStatistics.MATCHES] = rooms.Content.Rules.Read<BotFighterRules>().Bots.CloseMatch.FirstMatches;
        ScriptedPlayer me = await Fights.FightAsync(rooms, "QVTDM");
        var (match, _) = await Fights.OnTheServer(rooms, me);
        string[] before = Levels();
        await rooms.Server.VisitRoomsAsync(_ => match.AddScore(match.Fighters.First(f => f.SquadId != me.Squad), 50));
        await rooms.Seconds(3);
        await Fights.ServerHeard(me);
        Assert.Equal(before, Levels());

        string[] Levels() => [.. me.MyBots.Select(bot =>
            me.State.FindOne(Types.PLAYER, bot)!.FindOne<BotDifficultyLevel>(Types.BOT_DIFFICULTY)!.difficultyLevel)];
    }

    [Fact]
    public async Task Equal_scores_at_the_end_are_a_draw()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer me = await Fights.FightAsync(rooms, "QVTDM");
        var (match, _) = await Fights.OnTheServer(rooms, me);
        await rooms.Server.VisitRoomsAsync(_ =>
        {
            // Neither squad has scored yet. The match ends because nobody is left.
            foreach (Fighter fighter in match.Fighters) fighter.IsOut = true;
            match.CheckEnd();
        });
        await me.Until(() => me.MatchStatus == Statuses.PW_SCORE_UPDATE && !rooms.Accounts.Ended.IsEmpty, "told how it ended");
        Assert.Equal(("", MatchResult.Draw), (me.Game.FindOne<WinnerComp>(Types.WINNER)!.WinnerSquadId, rooms.Accounts.Ended.Single().Result));
    }

    [Fact]
    public async Task Pings_and_chat_reach_only_the_squad_and_fast_writers_are_told_to_wait()
    {
        await using var rooms = new TestRooms(
            speed: 20, prepare: world => world.Lobby = world.Lobby with { Pace = new(FillWithBotsAfter: 2, BotEvery: 0, Countdown: 0.1, Begin: 0.1) });
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        ann.QuickPlay("QVTDM");
        bob.QuickPlay("QVTDM");
        await ann.Until(() => ann.RoomStatus == Statuses.IN_PROGRESS, "playing");
        await bob.Until(() => bob.RoomStatus == Statuses.IN_PROGRESS, "playing");
        Assert.NotEqual(ann.Squad, bob.Squad);
        int perMinute = rooms.Server.World.Lobby.Chat.PerMinute;
        ann.Send(AcsContract.PING_MSG_SENDER, new KeyValues().PutUtf(PingMessage.ELEMENT_ID, "PCHAT-001").PutUtf(PingMessage.MESSAGE, "Attack!"));
        for (int i = 0; i <= perMinute; i++) ann.Send(AcsContract.CHAT_SENDER, new KeyValues().PutUtf("msg", "line " + i));
        await ann.Until(() => ann.Heard.Contains(RoomHandleCommands.CHAT_TOO_FAST), "told to wait");
        Assert.Equal(perMinute, ann.Heard.Count(command => command == AcsContract.CHAT));
        Assert.Contains(AcsContract.PING_MSG, ann.Heard);
        Assert.DoesNotContain(bob.Heard, command => command is AcsContract.PING_MSG or AcsContract.CHAT);
    }
}
