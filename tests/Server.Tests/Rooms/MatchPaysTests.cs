using Api;
using Protocol;
using Protocol.Rooms;
using ErrorCode = Api.ErrorCode;

namespace Server.Tests.Rooms;

public class MatchPaysTests
{
    [Fact]
    public async Task The_Playground_pays_a_player_for_each_game_passed()
    {
        await using var rooms = new TestRooms(speed: 10, prepare: world =>
        {
            TestRooms.FillOnlyTo(world, "playground", players: 2);
            world.FirstGame = SquidGameType.MARBLES;
        });
        ScriptedPlayer[] players = await ClassicScripts.Gather(rooms, GameMode.SQUID_ROYALE, "Ann", "Bob");
        players[1].LeaveRoom();
        await players[0].Until(() => rooms.Accounts.Ended.Any(o => !o.Quit), "told that it has won");
        var earnings = new MatchEarnings(rooms.Content.Rules.Read<RewardRules>(), rooms.Content.Rules.Read<EventStakes>());
        MatchOutcome won = rooms.Accounts.Ended.Single(o => !o.Quit);
        // Games that the player has passed are paid as tasks.
        Assert.Equal(["win", "tasks"], earnings.Of(new GameRecord(), won).Keys);
    }

    /// <summary>The last player stands still. If the game went on, they would lose when its time is up.</summary>
    [Fact]
    public async Task The_last_player_in_The_Playground_wins_when_the_others_leave()
    {
        await using var rooms = new TestRooms(speed: 10, prepare: world =>
        {
            TestRooms.FillOnlyTo(world, "playground", players: 2);
            world.FirstGame = SquidGameType.RED_LIGHT_GREEN_LIGHT;
        });
        ScriptedPlayer[] players = await ClassicScripts.Gather(rooms, GameMode.SQUID_ROYALE, "Ann", "Bob");
        players[1].LeaveRoom();
        await players[0].Until(() => rooms.Accounts.Ended.Any(o => !o.Quit), "told how it ended");
        Assert.Equal(MatchResult.Win, rooms.Accounts.Ended.Single(o => !o.Quit).Result);
    }

    [Theory]
    [InlineData(GameMode.SQUID_ROYALE, MatchResult.Loss, false, true)]
    [InlineData(GameMode.SQUID_ROYALE, MatchResult.Loss, true, false)]
    [InlineData(GameMode.SQUID_ROYALE, MatchResult.Win, false, false)]
    [InlineData(GameMode.BATTLE_ROYALE, MatchResult.Loss, false, true)]
    [InlineData(GameMode.BATTLE_ROYALE, MatchResult.Loss, true, false)]
    [InlineData(GameMode.MURDER_MYSTERY, MatchResult.Loss, false, false)]
    public void Only_players_eliminated_in_The_Playground_or_a_battle_royale_are_paid_for_a_few_seconds(
        GameMode mode, MatchResult result, bool quit, bool isPaid)
    {
        var content = new GameContent(GameFolders.Content);
        var earnings = new MatchEarnings(content.Rules.Read<RewardRules>(), content.Rules.Read<EventStakes>());
        var outcome = new MatchOutcome
        {
            RoomMatchId = "m",
            PlayerId = "p",
            Mode = (int)mode,
            Map = 0,
            Rules = "",
            Result = result,
            Seconds = 8,
            SecondsAlive = 8,
            Quit = quit,
        };
        bool hasEarned = !earnings.IsTooShort(outcome) && earnings.Of(new GameRecord(), outcome).Any(part => part.Value.Count > 0);
        Assert.Equal(isPaid, hasEarned);
    }

    /// <summary>Each task pays 3 gold.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(3, 9)]
    public void The_island_pays_for_the_tasks_that_the_player_did(int tasks, int gold)
    {
        var content = new GameContent(GameFolders.Content);
        var earnings = new MatchEarnings(content.Rules.Read<RewardRules>(), content.Rules.Read<EventStakes>());
        var game = MakeRegular();
        var outcome = new MatchOutcome
        {
            RoomMatchId = "m",
            PlayerId = "p",
            Mode = (int)GameMode.SQUID_ISLAND,
            Map = 0,
            Rules = "",
            Result = MatchResult.Loss,
            Seconds = 400,
            Statistics = new Dictionary<string, int> { ["tasks"] = tasks },
        };
        var paid = earnings.Of(game, outcome).Where(part => part.Key == "tasks").SelectMany(part => part.Value);
        Assert.Equal(gold, paid.Where(goods => goods.Id == "gold").Sum(goods => goods.Quantity));
    }

    /// <summary>
    /// The gold is that of `byPlace` in `rewards.json`, a table for twelve places: the second of four counts there as the fifth. Players who have neither dealt
    /// damage nor revived anybody are paid for the last place, except for the winner. The first place brings 30 trophies, and the next ones up to the fifth 10.
    /// </summary>
    [Theory]
    [InlineData(1, 12, 0, 70, 30)]
    [InlineData(2, 12, 900, 52, 10)]
    [InlineData(2, 12, 0, 28, 0)]
    [InlineData(2, 4, 900, 38, 10)]
    [InlineData(3, 4, 900, 28, 0)]
    [InlineData(8, 12, 900, 28, 0)]
    public void A_battle_royale_pays_by_rank_number_of_ranks_and_damage_dealt(int place, int places, int damage, int gold, int trophies)
    {
        var content = new GameContent(GameFolders.Content);
        var earnings = new MatchEarnings(content.Rules.Read<RewardRules>(), content.Rules.Read<EventStakes>());
        var game = MakeRegular();
        var outcome = new MatchOutcome
        {
            RoomMatchId = "m",
            PlayerId = "p",
            Mode = (int)GameMode.BATTLE_ROYALE,
            Map = 0,
            Rules = "royale",
            Place = place,
            Places = places,
            Result = place == 1 ? MatchResult.Win : MatchResult.Loss,
            Seconds = 200,
            SecondsAlive = 200,
            Statistics = new Dictionary<string, int> { [MatchStats.DAMAGE_DEALT] = damage },
        };
        Assert.Equal(gold, earnings.Of(game, outcome)["win"].Single(goods => goods.Id == "gold").Quantity);
        Assert.Equal(trophies, earnings.Trophies(game, outcome));
    }

    /// <summary>A quick victory pays no less than a slow one. A defeat pays 28 gold after two minutes, and only a part of that before.</summary>
    [Theory]
    [InlineData(MatchResult.Win, 30, 44, 26)]
    [InlineData(MatchResult.Draw, 120, 34, 2)]
    [InlineData(MatchResult.Loss, 120, 28, -14)]
    [InlineData(MatchResult.Loss, 30, 7, -14)]
    public void A_team_match_pays_the_winner_in_full_and_all_others_for_the_time_they_played(MatchResult result, double seconds, int gold, int trophies)
    {
        var content = new GameContent(GameFolders.Content);
        var earnings = new MatchEarnings(content.Rules.Read<RewardRules>(), content.Rules.Read<EventStakes>());
        GameRecord game = MakeRegular();
        game.Statistics[PlayerStatistics.TROPHIES] = 1000;
        var outcome = new MatchOutcome
        {
            RoomMatchId = "m",
            PlayerId = "p",
            Mode = (int)GameMode.QUORREL,
            Map = 0,
            Rules = "",
            Result = result,
            Seconds = seconds,
            SecondsAlive = seconds,
        };
        Assert.Equal(gold, earnings.Of(game, outcome)["win"].Single(goods => goods.Id == "gold").Quantity);
        Assert.Equal(trophies, earnings.Trophies(game, outcome));
    }

    /// <summary>The numbers are those of an average player.</summary>
    /// <param name="minutes">Time from one visit to the home screen to the next, with a match between them.</param>
    /// <param name="wins">Share of the matches that the player wins.</param>
    /// <param name="deed">Name of the statistic that earns something.</param>
    /// <param name="deeds">Value of that statistic after a match.</param>
    [Theory]
    [InlineData(GameMode.MURDER_MYSTERY, 5.8, 0.5, "tasks", 4)]
    [InlineData(GameMode.HIDE_N_SEEK, 3.7, 0.5, "tasks", 4)]
    [InlineData(GameMode.COPS_N_ROBBERS, 6.2, 0.5, "tasks", 4)]
    [InlineData(GameMode.SQUID_ROYALE, 4.0, 0.1, "rounds", 2)]
    [InlineData(GameMode.SQUID_ISLAND, 7.3, 0.5, "tasks", 4)]
    [InlineData(GameMode.DEVIL_PLAYGROUND, 8.8, 0.25, "", 0)]
    public void A_match_with_roles_or_games_pays_about_as_much_as_a_team_match_for_the_same_time(
        GameMode mode, double minutes, double wins, string deed, int deeds)
    {
        var content = new GameContent(GameFolders.Content);
        var earnings = new MatchEarnings(content.Rules.Read<RewardRules>(), content.Rules.Read<EventStakes>());
        const double kTeamMatchMinutes = 4.5;
        var game = MakeRegular();
        foreach (string item in new[] { "gold", "xp" })
        {
            double perMinute = Average(mode, wins, deed, deeds, item) / minutes;
            double perMinuteInTeam = Average(GameMode.QUORREL, winShare: 0.5, MatchStats.KILLS, count: 4, item) / kTeamMatchMinutes;
            Assert.InRange(perMinute, perMinuteInTeam * 0.8, perMinuteInTeam * 1.2);
        }

        double Average(GameMode playedMode, double winShare, string statistic, int count, string item) =>
            (winShare * Paid(playedMode, MatchResult.Win, statistic, count, item))
            + ((1 - winShare) * Paid(playedMode, MatchResult.Loss, statistic, count, item));

        int Paid(GameMode playedMode, MatchResult result, string statistic, int count, string item)
        {
            // A team match pays the same for any length over two minutes, so the length of the other mode's match is used for both.
            double seconds = (minutes * 60) - kSecondsBetweenMatches;
            var outcome = new MatchOutcome
            {
                RoomMatchId = "m",
                PlayerId = "p",
                Mode = (int)playedMode,
                Map = 0,
                Rules = "",
                Result = result,
                Place = result == MatchResult.Win ? 1 : 3,
                Seconds = seconds,
                // A second less than the match, since survivors get extra pay.
                SecondsAlive = seconds - 1,
                Statistics = new Dictionary<string, int> { [statistic] = count },
            };
            return earnings.Of(game, outcome).Values.SelectMany(goods => goods).Where(goods => goods.Id == item).Sum(goods => goods.Quantity);
        }
    }

    /// <summary>Returns a player with so many matches that they don't get the extra gold of newcomers.</summary>
    static GameRecord MakeRegular() => new() { Statistics = { [PlayerStatistics.MATCHES] = 1000 } };

    /// <summary>Seconds from the home screen into a match and from its end back to the home screen, together.</summary>
    const double kSecondsBetweenMatches = 36;

    /// <summary>Players who only want gold must not get more of it by losing one match after the other.</summary>
    [Theory]
    [InlineData(GameMode.QUORREL, 170, MatchStats.KILLS)]
    [InlineData(GameMode.BATTLE_ROYALE, 200, MatchStats.KILLS)]
    [InlineData(GameMode.MURDER_MYSTERY, 320, "tasks")]
    [InlineData(GameMode.HIDE_N_SEEK, 130, "tasks")]
    [InlineData(GameMode.COPS_N_ROBBERS, 250, "tasks")]
    [InlineData(GameMode.SQUID_ROYALE, 400, "rounds")]
    public void Gold_per_minute_is_lowest_for_a_quick_defeat_and_highest_for_a_victory(GameMode mode, double length, string deed)
    {
        var content = new GameContent(GameFolders.Content);
        var earnings = new MatchEarnings(content.Rules.Read<RewardRules>(), content.Rules.Read<EventStakes>());
        double quickDefeat = Wage(seconds: 40, MatchResult.Loss, deeds: 0);
        double victory = Wage(length, MatchResult.Win, deeds: 4);
        double[] wages = [Wage(seconds: 10, MatchResult.Loss, deeds: 0), quickDefeat, Wage(length, MatchResult.Loss, deeds: 3), victory];
        Assert.Equal(wages.Order(), wages);
        Assert.True(quickDefeat < victory * 0.7, string.Join(" ", wages));

        // Returns the gold per minute, including the time between two matches.
        double Wage(double seconds, MatchResult result, int deeds)
        {
            var game = MakeRegular();
            var outcome = new MatchOutcome
            {
                RoomMatchId = "m",
                PlayerId = "p",
                Mode = (int)mode,
                Map = 0,
                Rules = "",
                Result = result,
                Place = result == MatchResult.Win ? 1 : 8,
                Seconds = seconds,
                // A second less than the match, since survivors get extra pay.
                SecondsAlive = seconds - 1,
                Statistics = new Dictionary<string, int> { [deed] = deeds },
            };
            int gold = earnings.Of(game, outcome).Values.SelectMany(goods => goods).Where(goods => goods.Id == "gold").Sum(goods => goods.Quantity);
            return gold * 60 / (seconds + kSecondsBetweenMatches);
        }
    }

    [Fact]
    public async Task A_real_account_plays_a_match_and_is_paid_for_what_it_did()
    {
        await using RunningServer server = await RunningServer.StartAsync(speed: 40);
        TestPlayer account = await TestPlayer.RegisterAsync(server, "device-rooms");
        int gold = await account.CoinsAsync("gold");
        ScriptedPlayer player = await Enter(server, account);
        player.QuickPlay("QVTDM");
        await player.Until(() => player.RoomStatus == Statuses.IN_PROGRESS, "in the match");

        // The client registers the match with the ID that the room has sent.
        KeyValues matchInfo = ((CustomData)player.Changed.Last(c => c.Comp.Id == Ids.MATCH_START).Comp.Data!).sfsObj;
        var matches = new Match.MatchClient(account.Channel);
        StartMatchReply begun = await matches.StartMatchAsync(new StartMatchRequest
        {
            GameId = "zun",
            PlayerId = account.Id,
            EventId = "QVTDM",
            Context = { ["mid"] = new Value { StringValue = matchInfo.GetText("mid") } },
        }, account.Headers);

        player.ReportLoaded();
        await player.Until(() =>
        {
            if (player.MatchStatus == Statuses.PW_IN_MINIGAME) player.Brawl();
            return player.Changed.Exists(c => c.Comp.Id == Ids.MATCH_END);
        }, "over");
        EndMatchReply paid = await matches.EndMatchAsync(new EndMatchRequest
        {
            GameId = "zun",
            PlayerId = account.Id,
            MatchId = begun.MatchId,
            EventId = "QVTDM",
        }, account.Headers);
        Assert.Equal(ErrorCode.Success, paid.Status.Code);
        Assert.NotEmpty(paid.Earnings["win"].Rewards);
        Assert.True(await account.CoinsAsync("gold") > gold);
        // The next room chooses its bots by these trophies.
        RoomPlayer known = (await server.Local.Accounts.FindAsync(account.Id))!;
        Assert.Equal(paid.Earnings["win"].Rewards.SingleOrDefault(reward => reward.ItemId == "trp")?.Quantity ?? 0, known.Trophies);
        await player.Until(() => player.Changed.Exists(c => c.Actor == player.Id && HasExperience(c.Comp)), "shown to the others with what he has reached");

        static bool HasExperience(Comp comp) => comp.Data is Protocol.Rooms.PlayerGame { stats: { } stats } && stats.GetValueOrDefault("xp") > 0;
    }

    [Fact]
    public async Task A_failing_room_closes_alone_informs_its_players_and_refunds_their_fee()
    {
        const int kFee = 25;
        await using RunningServer server = await RunningServer.StartAsync(speed: 10);
        TestPlayer account = await server.NewPlayerAsync("device-1"), other = await server.NewPlayerAsync("device-2");
        int gold = await account.CoinsAsync("gold");
        ScriptedPlayer ann = await Enter(server, account), bob = await Enter(server, other);
        bob.HostGame(eventId: "QVTDM");
        ann.QuickPlay("TDMRB");
        await ann.Until(() => ann.RoomStatus == Statuses.IN_PROGRESS, "in the match");
        await AssertGold(gold - kFee);

        // An error in an ordinary action doesn't end the room.
        bool goesOn = false;
        await server.Local.VisitRoomsAsync(room =>
        {
            if (room.Plan.EventId != "TDMRB") return;
            room.Later.After(0, () => throw new InvalidOperationException("a deed that a test has broken"));
            room.Later.After(1, () => goesOn = true);
        });
        await ann.Until(() => goesOn, "playing on");

        // An error in an action for which the room waits ends the room.
        await server.Local.VisitRoomsAsync(room =>
        {
            if (room.Plan.EventId == "TDMRB") room.Later.MoveOnAfter(0, () => throw new InvalidOperationException("a rule that a test has broken"));
        });
        await ann.Until(() => ann.Evicted == LeaveGameReason.GAME_NO_LONGER_EXISTS, "told");
        await AssertGold(gold);
        List<string> left = [];
        await server.Local.VisitRoomsAsync(room => left.Add(room.Plan.EventId));
        Assert.Equal(["QVTDM"], left);

        // Waits until the player owns this much gold, and fails if that takes too long.
        async Task AssertGold(int expected)
        {
            for (int look = 0; look < 500; look++)
            {
                int owned = await account.CoinsAsync("gold");
                if (owned == expected) return;
                await server.Time.PassCheckInterval();
            }
            Assert.Equal(expected, await account.CoinsAsync("gold"));
        }
    }

    [Fact]
    public async Task The_end_of_a_session_closes_all_its_connections()
    {
        await using RunningServer server = await RunningServer.StartAsync();
        TestPlayer owner = await server.NewPlayerAsync();
        // Somebody has signed in to the account on another device.
        using (var accounts = new AccountStore(server.DataFolder))
        {
            owner.Token = accounts.Run(store => Sessions.Open(store, owner.Id, device: "another", now: 1));
        }
        ScriptedPlayer stranger = await Enter(server, owner);
        using var pushes = new Pushes.PushesClient(owner.Channel).Listen(new ListenRequest { PlayerId = owner.Id }, owner.Headers);
        // The first message only confirms the connection.
        Assert.True(await pushes.ResponseStream.MoveNext(default));

        owner.Token = (await owner.Account.CreateSessionAsync(new() { PlayerId = owner.Id, DeviceId = "device-1", Force = true })).Token;
        ScriptedPlayer own = await Enter(server, owner);
        await stranger.Until(() => stranger.LostBecause is not null, "hung up on");
        Assert.False(await pushes.ResponseStream.MoveNext(default));
        Assert.Null(own.LostBecause);
    }

    static Task<ScriptedPlayer> Enter(RunningServer server, TestPlayer account) =>
        ScriptedPlayer.EnterAsync(account.Profile.ShortId, server.Local.RoomPort, server.Local.Certificate.Thumbprint, account.Token, server.Time);
}
