using System.Numerics;
using Maps;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Party;
using Xunit.Abstractions;

namespace Server.Tests.Rooms;

/// <summary>Tests Pool Party without a server, in matches of bots and sometimes a player. The clock jumps from step to step.</summary>
public class PartyPlaysTests(ITestOutputHelper output)
{
    static readonly MapLayout sLava = MapLayout.Load(Path.Combine(GameFolders.Content, "maps"), "main_FloorLava_Game_UI");

    [LongFact]
    public void Pool_Party_matches_all_end_and_each_squad_wins_its_share()
    {
        Played[] all = [.. ParallelEnumerable.Range(1, 200).Select(Played.Party)];
        string report = Report(all);
        output.WriteLine(report);
        Assert.All(all, p => Assert.NotEqual("", p.Winner));
        foreach (string squad in new[] { "sG", "sO", "sP", "sB" })
            Assert.True(all.Count(p => p.Winner == squad) is >= 30 and <= 70, report);
    }

    /// <summary>A single player must matter among fifteen bots.</summary>
    [LongFact]
    public void A_squad_wins_more_often_with_a_good_player_than_with_an_idle_one()
    {
        const int kParties = 300;
        int good = CountWins(isGood: true);
        int idle = CountWins(isGood: false);
        output.WriteLine($"{good} wins with a good player, {idle} with an idle one, of {kParties}");
        Assert.True(good >= 1.5 * idle && good > 0.3 * kParties, $"{good} against {idle} of {kParties}");

        static int CountWins(bool isGood) => ParallelEnumerable.Range(1, kParties).Count(seed =>
        {
            var (match, time) = Begin(seed, players: 1);
            Guest me = match.Guests.Single(g => !g.Occupant.IsBot);
            var player = new GoodPlayer(me);
            while (!HasEnded(match))
            {
                time.Jump(RoomLoop.Step);
                if (isGood) player.Step(match);
                match.Room.Step();
            }
            return match.Ranking[0] == me.SquadId;
        });
    }

    /// <summary>
    /// A wait lasts from one moment in which a player can do something to the next. Watching the bombs come nearer counts as doing something.
    /// </summary>
    [Fact]
    public void No_player_of_Pool_Party_waits_longer_than_a_minute() => AssertNobodyWaits(parties: 6);

    [LongFact]
    public void No_player_waits_longer_than_a_minute_in_200_Pool_Party_matches() => AssertNobodyWaits(parties: 200);

    void AssertNobodyWaits(int parties)
    {
        (double Wait, int Throws)[] all = [.. ParallelEnumerable.Range(1, parties).SelectMany(WaitsAndThrows)];
        output.WriteLine($"longest wait {all.Max(guest => guest.Wait):0} s, on average {all.Average(guest => guest.Wait):0} s; "
            + $"{all.Average(guest => guest.Throws):0.0} throws each, of the luckiest {all.Max(guest => guest.Throws)}");
        // If nobody had waited for even 10 seconds, the waits would have been measured wrongly.
        Assert.InRange(all.Max(guest => guest.Wait), 10, 60);
    }

    /// <summary>Plays a party. Returns each guest's longest wait in seconds, and how many bombs they have thrown.</summary>
    static IEnumerable<(double Wait, int Throws)> WaitsAndThrows(int seed)
    {
        var (match, time) = Begin(seed);
        Dictionary<Guest, DateTimeOffset> couldLastAct = [];
        Dictionary<Guest, double> longestWaits = match.Guests.ToDictionary(guest => guest, _ => 0.0);
        Dictionary<Guest, int> throws = match.Guests.ToDictionary(guest => guest, _ => 0);
        HashSet<Guest> previousHolders = [];
        while (!HasEnded(match))
        {
            time.Jump(RoomLoop.Step);
            match.Room.Step();
            if (!sPlayStages.Contains(StageOf(match)))
            {
                // Players whose bomb explodes haven't thrown it.
                previousHolders.Clear();
                continue;
            }
            MeasureWaits();
            bool hasBombGameBegun = match.Room.Game.FindOne<Status>(Types.STATUS, Ids.PTB_STATUS) is not null;
            if (hasBombGameBegun) CountThrows();
        }
        return match.Guests.Select(guest => (longestWaits[guest], throws[guest]));

        void MeasureWaits()
        {
            DateTimeOffset now = match.Room.World.Now;
            foreach (Guest guest in match.Guests.Where(g => !g.IsOut))
            {
                if (couldLastAct.TryGetValue(guest, out DateTimeOffset last))
                    longestWaits[guest] = Math.Max(longestWaits[guest], (now - last).TotalSeconds);
                couldLastAct[guest] = now;
            }
        }

        // Players who held a bomb at the previous step and hold none now have thrown it.
        void CountThrows()
        {
            foreach (Guest guest in previousHolders.Where(g => !Holds(g))) throws[guest]++;
            previousHolders = [.. match.Guests.Where(Holds)];
        }
    }

    /// <summary>Compares the points that different ways of playing bring in all rounds of the bomb game.</summary>
    [Fact]
    public void Holding_the_bomb_long_earns_more_than_throwing_at_once_and_that_more_than_doing_nothing()
    {
        double holdsLong = PointsOf(GoodPlayer.SecondsToHold);
        double throwsAtOnce = PointsOf(_ => 0);
        const double kLongerThanAnyRound = 99;
        double doesNothing = PointsOf(_ => kLongerThanAnyRound);
        output.WriteLine($"points a party: {holdsLong:0} if held long, {throwsAtOnce:0} if thrown at once, {doesNothing:0} for doing nothing");
        Assert.True(holdsLong > 1.3 * throwsAtOnce && throwsAtOnce > 1.3 * doesNothing, $"{holdsLong:0}, {throwsAtOnce:0}, {doesNothing:0}");

        // The argument returns how many seconds the player holds a bomb at a stage of the game.
        static double PointsOf(Func<string, double> secondsToHold) => ParallelEnumerable.Range(1, 40).Average(seed =>
        {
            var (match, time) = Begin(seed, players: 1, first: Ids.PTB_STATUS);
            Guest me = match.Guests.Single(guest => !guest.Occupant.IsBot);
            var player = new GoodPlayer(me);
            while (ProgressOf(match).CurrentMiniGame == Ids.PTB_STATUS)
            {
                time.Jump(RoomLoop.Step);
                match.Room.Step();
                player.HoldBomb(match, secondsToHold);
            }
            return me.Score;
        });
    }

    [Fact]
    public void A_player_hit_by_a_bomb_had_time_to_throw_it_on() => Assert.All(ParallelEnumerable.Range(1, 30), seed =>
    {
        const double kSecondsToThrow = 1.3;
        var (match, time) = Begin(seed, players: 1, first: Ids.PTB_STATUS);
        Guest me = match.Guests.Single(guest => !guest.Occupant.IsBot);
        double held = 0;
        while (ProgressOf(match).CurrentMiniGame == Ids.PTB_STATUS)
        {
            time.Jump(RoomLoop.Step);
            match.Room.Step();
            bool isHolding = Holds(me);
            if (StageOf(match) == Statuses.PB_EXPLOSIVE_STATE) Assert.False(isHolding && held < kSecondsToThrow, $"{held}");
            else if (isHolding) held += RoomLoop.Step.TotalSeconds;
            else held = 0;
        }
    });

    [Fact]
    public void Players_left_in_the_bomb_game_receive_the_points_shown_for_holding_bombs()
    {
        var (match, time) = Begin(seed: 1, first: Ids.PTB_STATUS);
        PlayUntil(match, time, Ids.PTB_STATUS, Statuses.PB_POINT_FEEDBACK_STAGE);
        var paid = match.Guests.Where(guest => !guest.IsOut)
            .Select(guest => (guest.Score, Earned: guest.Actor.FindOne<PassTheBombComp>(Types.PASSTHEBOMB)!.btps)).ToList();
        Assert.Contains(paid, guest => guest.Earned > 0);
        // Apart from the points for holding bombs, everybody who is left has the same score.
        Assert.Single(paid.Select(guest => guest.Score - guest.Earned).Distinct());
    }

    /// <summary>Stages in which players have time to act.</summary>
    static readonly string[] sPlayStages =
    [
        Statuses.FL_SPIN_STAGE, Statuses.FL_COUNTDOWN_STAGE, Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE,
        Statuses.PB_NORMAL_STATE, Statuses.PB_CALM_STATE, Statuses.PB_HOT_STATE, Statuses.PB_HOTTER_STATE,
    ];

    /// <summary>Returns the stage of the current game.</summary>
    static string StageOf(PartyMatch match) =>
        match.Room.Game.FindOne<Status>(Types.STATUS, ProgressOf(match).CurrentMiniGame)?.CurrentStatus ?? "";

    /// <summary>Returns the component that tells clients how far the party is, such as the current game.</summary>
    static DevilsPlayground ProgressOf(PartyMatch match) => match.Room.Game.FindOne<DevilsPlayground>(Types.DEVILS_PLAYGROUND)!;

    [Fact]
    public void At_least_half_of_a_Pool_Party_match_is_play_even_if_the_rules_are_shown()
    {
        PartyRules rules = Begin(seed: 1).Match.Rules;
        int bombRounds = rules.Ptb.Bombs.GetMaxRoundsPossible(rules.Squads.Length * rules.PerSquad);
        string[] stagesOfFirstRound = [Statuses.GG_TEAM_REVEAL, Statuses.PB_INTRO];

        double introductions = rules.Games.Length * (rules.Status[Statuses.DPG_MINIGAME_REVEAL] + rules.Status[Statuses.DPG_MINIGAME_FTUE]);
        double countdowns = rules.Fil.Ready + rules.Gfg.Ready + rules.Ptb.Ready;
        double scores = (rules.Games.Length - 1) * (rules.Status[Statuses.DPG_SCORE_UPDATE] + rules.Status[Statuses.DPG_SCORE_UPDATE_DELAY]);
        double lastScores = rules.Status["last"];
        double waited = rules.Status[Statuses.DPG_SQUAD_REVEAL] + introductions + countdowns + scores + lastScores;

        double played = 0;
        var games = new[] { (rules.Fil.Stages, rules.Fil.Waves.Length), (rules.Gfg.Stages, rules.Gfg.Rounds), (rules.Ptb.Stages, bombRounds) };
        foreach (var (stages, rounds) in games)
            foreach (var (stage, longest) in stages)
            {
                // The last stage for throwing bombs has a random length in each round.
                double seconds = stage == Statuses.PB_HOTTER_STATE ? rules.Ptb.Last.Average() : longest;
                if (sPlayStages.Contains(stage)) played += rounds * seconds;
                else if (stagesOfFirstRound.Contains(stage)) waited += seconds;
                else waited += rounds * seconds;
            }
        output.WriteLine($"{played:0} s of play, {waited:0} s between");
        Assert.True(played >= waited, $"{played:0} s of play, {waited:0} s between");
    }

    [Fact]
    public void Once_everybody_is_there_the_squads_are_shown_for_a_limited_time()
    {
        var (match, time) = Begin(seed: 1);
        Status? shown = null;
        for (int i = 0; i < 100 && shown is not { TimerId.Length: > 0 }; i++)
        {
            time.Jump(RoomLoop.Step);
            match.Room.Step();
            shown = match.Room.Game.FindOne<Status>(Types.STATUS, Ids.DPG_STATUS);
        }
        Assert.Equal(Statuses.DPG_SQUAD_REVEAL, shown?.CurrentStatus);
        Assert.InRange(match.Room.Game.FindOne<Protocol.Rooms.Acs.Timer>(Types.TIMER, shown!.TimerId)?.TimeLeft ?? 0, 1, 5000);
    }

    [Fact]
    public void Players_join_the_squad_on_whose_rug_they_waited()
    {
        MapLayout lobby = MapLayout.Load(Path.Combine(GameFolders.Content, "maps"), "zun_lobby_dpg");
        Guest[] guests = [.. Begin(seed: 1).Match.Guests];
        Assert.Equal(16, guests.Length);
        foreach (Guest guest in guests)
        {
            MapBox rug = lobby.Areas.Single(area => area.Name == guest.SquadId).Box;
            Assert.True(rug.Contains(lobby.Spawns["SpawnPoints"][guest.Occupant.Seat]));
        }
    }

    /// <summary>Chooses a floor that stays cool and the tile with the most coins, and holds a bomb as long as is sensible.</summary>
    sealed class GoodPlayer(Guest me)
    {
        /// <summary>The quarters of the wheel that glow, for each pattern.</summary>
        static readonly int[][] sGlowing = [[], [0], [0, 1], [0, 2], [0, 1, 2]];

        /// <summary>The middle of each floor.</summary>
        static readonly Vector2[] sFloors = [.. sLava.Floors.OrderBy(f => f.Id).Select(f => f.Shape.Bounds.Middle)];

        DateTimeOffset? mHoldsSince;

        /// <summary>Returns the floors that are hit when the wheel comes to rest.</summary>
        public static int[] HotFloors(FloorIsLava wheel)
        {
            int quarterTurns = (int)Math.Round(wheel.endAngle / 90);
            // At 0 degrees, the first quarter of the wheel hits the last floor.
            int first = (quarterTurns + 3) % 4;
            return [.. sGlowing[wheel.wavePattern].Select(part => (first + part) % 4)];
        }

        /// <summary>Returns how many seconds to hold a bomb. The hotter it is, the fewer.</summary>
        public static double SecondsToHold(string stage) => stage switch { Statuses.PB_HOTTER_STATE => 0, Statuses.PB_HOT_STATE => 1.1, _ => 3.1 };

        /// <summary>Passes a bomb on once the player has held it for long enough.</summary>
        /// <param name="secondsToHold">Returns how many seconds to hold a bomb at a stage of the game.</param>
        public void HoldBomb(PartyMatch match, Func<string, double> secondsToHold)
        {
            const double kSecondsToReact = 0.8;
            string stage = match.Room.Game.FindOne<Status>(Types.STATUS, Ids.PTB_STATUS)?.CurrentStatus ?? "";
            if (!sPlayStages.Contains(stage) || !Holds(me))
            {
                mHoldsSince = null;
                return;
            }
            DateTimeOffset now = match.Room.World.Now;
            mHoldsSince ??= now;
            double held = (now - mHoldsSince.Value).TotalSeconds;
            if (held < Math.Max(kSecondsToReact, secondsToHold(stage))) return;
            SendComponent(match, me, Types.PASSTHEBOMB, new PassTheBombComp { hasRequestedPass = true });
        }

        public void Step(PartyMatch match)
        {
            Actor game = match.Room.Game;
            if (StageOf(Ids.FIL_STATUS) == Statuses.FL_COUNTDOWN_STAGE && game.FindOne<FloorIsLava>(Types.FLOORISLAVA) is { } wheel)
                RunToCoolFloor(match, wheel);
            if (StageOf(Ids.GFG_STATUS) == Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE && ChosenTile(me) == 0) ChooseRichestTile(match);
            HoldBomb(match, SecondsToHold);

            string? StageOf(string id) => game.FindOne<Status>(Types.STATUS, id)?.CurrentStatus;
        }

        void RunToCoolFloor(PartyMatch match, FloorIsLava wheel)
        {
            int[] hot = HotFloors(wheel);
            int cool = Enumerable.Range(0, 4).First(floor => !hot.Contains(floor));
            Vector2 to = sFloors[cool];
            match.Room.MoveTo(me.Occupant, new() { x = (int)(to.X * 1000), y = (int)(to.Y * 1000) });
        }

        void ChooseRichestTile(PartyMatch match)
        {
            List<int> coins = CoinsFor(match, me);
            int[] cornersAndMiddle = [1, 3, 5, 7, 9];
            // The room ignores tiles that the player can't reach, and of the others the last one counts.
            foreach (int tile in cornersAndMiddle.OrderBy(tile => coins[tile - 1])) ChooseTile(match, me, tile);
        }
    }

    /// <summary>If many players leave before the match begins, some squads are empty.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(6)]
    public void A_match_of_few_players_has_all_three_games_and_the_last_one_counts_double(int guests)
    {
        var (match, time) = Begin(seed: guests, guests: guests);
        HashSet<string> games = [];
        List<int> multipliers = [];
        Guest guest = match.Guests[0];
        for (int i = 0; i < 60_000 && !HasEnded(match); i++)
        {
            time.Jump(RoomLoop.Step);
            match.Room.Step();
            bool isNewGame = games.Add(ProgressOf(match).CurrentMiniGame);
            if (!isNewGame) continue;
            int before = match.ScoreOf(guest.SquadId);
            match.AddScore(guest, points: 1);
            multipliers.Add(match.ScoreOf(guest.SquadId) - before);
        }
        Assert.Equal([1, 1, 2], multipliers);
        Assert.Contains(match.Guests, guest => guest.SquadId == match.Ranking[0]);
    }

    [Fact]
    public void A_player_who_leaves_a_pool_party_has_lost_even_if_the_squad_leads()
    {
        var (match, _) = Begin(seed: 1, players: 1);
        Guest me = match.Guests.Single(guest => !guest.Occupant.IsBot);
        // A match is reported only for players who have begun it.
        me.Occupant.HasBegun = true;
        match.AddScore(me, points: 100);
        match.Room.Remove(me.Occupant);
        MatchOutcome outcome = Assert.Single(((TestAccounts)match.Room.World.Accounts).Ended);
        Assert.Equal((MatchResult.Loss, true, 4), (outcome.Result, outcome.Quit, outcome.Place));
        Assert.Empty(outcome.Games);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_squad_that_is_far_ahead_wins_unless_all_have_left_it(bool haveLeft)
    {
        var (match, time) = Begin(seed: 1);
        string squad = match.Guests[0].SquadId;
        match.AddScore(match.Guests[0], points: 10_000);
        if (haveLeft)
            foreach (Guest guest in match.Guests.Where(g => g.SquadId == squad).ToList()) match.Room.Remove(guest.Occupant);
        for (int i = 0; i < 60_000 && !HasEnded(match); i++)
        {
            time.Jump(RoomLoop.Step);
            match.Room.Step();
        }
        Assert.Equal(squad, haveLeft ? match.Ranking[^1] : match.Ranking[0]);
    }

    /// <summary>If squads are level, the one that is listed first wins.</summary>
    [Fact]
    public void A_tie_is_not_always_won_by_the_same_squad()
    {
        IEnumerable<string> first = Enumerable.Range(1, 8).Select(seed => ProgressOf(Begin(seed).Match).SquadIds[0]);
        Assert.True(first.Distinct().Count() > 1);
    }

    [Theory]
    [InlineData(new[] { 90, 70, 50, 50 }, new[] { 1, 2, 3, 3 })]
    [InlineData(new[] { 90, 90, 90, 50 }, new[] { 1, 2, 2, 4 })]
    public void Squads_with_equal_scores_share_their_rank_but_only_one_wins(int[] scores, int[] places)
    {
        string[] ranking = ["a", "b", "c", "d"];
        Assert.Equal(places, ranking.Select(squad => PartyRules.PlaceOf(squad, ranking, ScoreOf)));

        int ScoreOf(string squad) => scores[Array.IndexOf(ranking, squad)];
    }

    [Fact]
    public void A_client_can_only_choose_tiles_within_reach_and_in_time()
    {
        var (match, time) = Begin(seed: 1);
        Guest guest = match.Guests.First(g => g.Squad == 0);
        PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_PLATFORM_SELECTION_STAGE);
        // From this seat, only the middle tile and the nearest two corners can be reached. All other choices are ignored.
        foreach (var (sent, tile) in new[] { (5, 5), (7, 5), (2, 5), (-1, 5), (int.MaxValue, 5), (3, 3) })
        {
            var choice = new GoForGoldPlayerPosition { nPosition = sent, roundScoreList = ["999"] };
            SendComponent(match, guest, Types.GO_FOR_GOLD_PLAYER_POSITION, choice);
            Assert.Equal(tile, ChosenTile(guest));
            Assert.DoesNotContain("999", SeatOf(guest).roundScoreList);
        }
        // During the jump, it is too late to choose.
        PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_JUMP_STAGE);
        ChooseTile(match, guest, 1);
        Assert.Equal(3, ChosenTile(guest));
    }

    [Fact]
    public void A_client_can_only_take_short_steps_and_none_after_the_freeze()
    {
        var (match, time) = Begin(seed: 1);
        PlayUntil(match, time, Ids.FIL_STATUS, Statuses.FL_COUNTDOWN_STAGE);
        Guest walker = match.Guests[0];
        Assert.True(AcceptsStep(walker, length: 0.1f));
        Assert.False(AcceptsStep(walker, length: 9));
        // On a slow connection, a step from before the freeze may be reported only now.
        PlayUntil(match, time, Ids.FIL_STATUS, Statuses.FL_FREEZING_STAGE);
        time.Jump(TimeSpan.FromSeconds(0.4));
        Assert.True(AcceptsStep(walker, length: 0.1f));
        PlayUntil(match, time, Ids.FIL_STATUS, Statuses.FL_ELECTROCUTION_STAGE);
        Guest survivor = match.Guests.First(g => !g.IsOut);
        Assert.False(AcceptsStep(survivor, length: 0.1f));

        // Whether the room accepts a step of this length towards the middle of the map.
        bool AcceptsStep(Guest guest, float length)
        {
            float share = length / guest.Place.Length();
            return Follows(match, guest, guest.Place, guest.Place * (1 - share));
        }
    }

    [Fact]
    public void A_client_cannot_take_a_bomb_and_none_is_lost_with_a_player_who_leaves()
    {
        var (match, time) = Begin(seed: 1);
        PlayUntil(match, time, Ids.PTB_STATUS, Statuses.PB_CALM_STATE);
        int bombs = match.Guests.Count(Holds);
        Guest cheat = match.Guests.First(g => !Holds(g));
        SendComponent(match, cheat, Types.PASSTHEBOMB, new PassTheBombComp { isHoldingBomb = true, canPassBomb = true, hasRequestedPass = true });
        Assert.False(Holds(cheat));
        Assert.Equal(bombs, match.Guests.Count(Holds));
        // If a player leaves with a bomb, somebody else gets it.
        match.Room.Remove(match.Guests.First(Holds).Occupant);
        Assert.Equal(bombs, match.Guests.Count(Holds));
    }

    [Fact]
    public void A_late_choice_of_a_tile_stays_secret_until_all_players_have_chosen()
    {
        var (match, time) = Begin(seed: 1, players: 1);
        // Teammates who sit together always see each other's choices.
        Assert.False(match.SquadsSitTogether);
        Guest me = match.Guests.Single(guest => !guest.Occupant.IsBot);
        // All choices of the first round are shown at once, so the player chooses in the second one.
        PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_JUMP_STAGE);
        PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE);
        int corner = CornerBeside(me);
        ChooseTile(match, me, 5);
        Assert.Equal(5, ChosenTile(me));
        // In the second round, choices are shown for only half of this delay.
        RunFor(match, time, match.Rules.Gfg.HelpDelay / 2);
        ChooseTile(match, me, corner);
        Assert.Equal(5, ChosenTile(me));
        PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_PLATFORM_EDIT_STAGE);
        Assert.Equal(corner, ChosenTile(me));
    }

    [Fact]
    public void Players_who_land_on_the_same_tile_get_none_of_its_coins()
    {
        var (match, time) = Begin(seed: 1);
        PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_PLATFORM_READY_STAGE);
        foreach (Guest guest in match.Guests) ChooseTile(match, guest, 5);
        PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_POINT_FEEDBACK_STAGE);
        var seatsByTile = match.Guests.Select(SeatOf).GroupBy(seat => (seat.team, seat.nPosition));
        List<GoForGoldPlayerPosition> shared = [.. seatsByTile.Where(seats => seats.Count() > 1).SelectMany(seats => seats)];
        Assert.NotEmpty(shared);
        Assert.All(shared, seat => Assert.Equal("0", seat.roundScoreList[^1]));
    }

    [Fact]
    public void Lightning_hits_players_on_the_floors_where_the_wheel_stops_and_the_others_get_points()
    {
        var (match, time) = Begin(seed: 1);
        for (int wave = 0; wave < 3; wave++)
        {
            PlayUntil(match, time, Ids.FIL_STATUS, Statuses.FL_FREEZING_STAGE);
            var playing = match.Guests.Where(guest => !guest.IsOut).ToList();
            PlayUntil(match, time, Ids.FIL_STATUS, Statuses.FL_ELECTROCUTION_STAGE);
            int[] hot = GoodPlayer.HotFloors(match.Room.Game.FindOne<FloorIsLava>(Types.FLOORISLAVA)!);
            Assert.All(playing, guest => Assert.Equal(hot.Contains(FloorOf(guest.Place)), guest.IsOut));
            Dictionary<Guest, int> scores = match.Guests.ToDictionary(guest => guest, guest => guest.Score);
            PlayUntil(match, time, Ids.FIL_STATUS, Statuses.FL_RETURN_STAGE);
            foreach (var (guest, before) in scores)
            {
                bool isPaid = guest.Score != before;
                Assert.Equal(!guest.IsOut, isPaid);
            }
        }
    }

    [Fact]
    public void Most_bots_stand_on_floors_that_the_lightning_spares()
    {
        double cool = ParallelEnumerable.Range(1, 8).Average(seed =>
        {
            var (match, time) = Begin(seed, first: Ids.FIL_STATUS);
            PlayUntil(match, time, Ids.FIL_STATUS, Statuses.FL_ELECTROCUTION_STAGE);
            return match.Guests.Count(guest => !guest.IsOut) / (double)match.Guests.Count;
        });
        output.WriteLine($"{cool:P0} stand on cool floors");
        Assert.InRange(cool, 0.8, 1);
    }

    [Fact]
    public void Bots_choose_tiles_with_more_coins_than_average()
    {
        double coins = ParallelEnumerable.Range(1, 8).Average(seed =>
        {
            var (match, time) = Begin(seed, first: Ids.GFG_STATUS);
            PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_JUMP_STAGE);
            double chosen = match.Guests.Average(guest => CoinsFor(match, guest)[ChosenTile(guest) - 1]);
            return chosen / match.Rules.Gfg.Coins.Average();
        });
        output.WriteLine($"{coins:P0} of what lies on a tile");
        Assert.InRange(coins, 1.2, 3);
    }

    [Fact]
    public void A_player_who_chooses_no_tile_does_not_jump_to_the_tile_of_the_last_round()
    {
        var (match, time) = Begin(seed: 1, players: 1);
        Guest me = match.Guests.Single(guest => !guest.Occupant.IsBot);
        PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_PLATFORM_SELECTION_STAGE);
        int corner = CornerBeside(me);
        ChooseTile(match, me, corner);
        Assert.Equal(corner, Jump());
        Assert.Equal(0, Jump());

        // Plays to the end of a round. Returns the tile to which the player has jumped, or 0 if the player has chosen none.
        int Jump()
        {
            PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_JUMP_STAGE);
            int tile = ChosenTile(me);
            PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_ROUND_OVERLAY);
            return tile;
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void All_jump_before_the_time_is_up_unless_somebody_has_still_to_choose(bool isThinking)
    {
        var (match, time) = Begin(seed: 1, players: 1);
        Occupant me = match.Guests.Single(guest => !guest.Occupant.IsBot).Occupant;
        // The others wait for a player's choice only if the player is connected.
        if (isThinking) me.Visitor = NewVisitor();
        PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE);
        DateTimeOffset since = match.Room.World.Now;
        PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_PLATFORM_PRESELECTION_STAGE);
        double passed = (match.Room.World.Now - since).TotalSeconds;
        bool isTimeUp = passed > match.Rules.Gfg.Stages[Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE] - 0.1;
        Assert.Equal(isThinking, isTimeUp);
    }

    /// <summary>A round must not go on without a bomb, and the last player must not lose to somebody who gave up.</summary>
    [Theory]
    [InlineData(4, Statuses.PB_ROUND_OVERLAY, true, 1)]
    [InlineData(4, Statuses.PB_CALM_STATE, true, 1)]
    [InlineData(2, Statuses.PB_CALM_STATE, true, 0)]
    [InlineData(4, Statuses.PB_CALM_STATE, false, 1)]
    [InlineData(2, Statuses.PB_ROUND_OVERLAY, false, 0)]
    [InlineData(2, Statuses.PB_CALM_STATE, false, 0)]
    public void The_bomb_stays_in_the_game_when_a_player_leaves_unless_only_one_is_left(int guests, string stage, bool leaverHoldsBomb, int bombsLeft)
    {
        var (match, time) = Begin(seed: 1, guests: guests);
        PlayUntil(match, time, Ids.PTB_STATUS, stage);
        match.Room.Remove(match.Guests.First(guest => Holds(guest) == leaverHoldsBomb).Occupant);
        Assert.Equal(bombsLeft, match.Guests.Count(Holds));
        PlayUntil(match, time, Ids.PTB_STATUS, Statuses.PB_EXPLODING_STATE);
    }

    /// <summary>If only bots are left, the round skips two stages, and lasts at most 11 seconds. Otherwise it lasts at least 20.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_fuses_are_short_while_the_only_player_is_out(bool isOut)
    {
        var (match, time) = Begin(seed: 1, players: 1);
        PlayUntil(match, time, Ids.PTB_STATUS, Statuses.PB_ROUND_OVERLAY);
        match.Guests.Single(guest => !guest.Occupant.IsBot).IsOut = isOut;
        DateTimeOffset since = match.Room.World.Now;
        PlayUntil(match, time, Ids.PTB_STATUS, Statuses.PB_EXPLOSIVE_STATE);
        Assert.Equal(isOut, (match.Room.World.Now - since).TotalSeconds < 15);
    }

    /// <summary>If only bots are left, the wheel stops after 6 seconds, otherwise after 11.5.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_wheel_rests_sooner_while_the_only_player_is_out(bool isOut)
    {
        var (match, time) = Begin(seed: 1, players: 1);
        PlayUntil(match, time, Ids.FIL_STATUS, Statuses.FL_RETURN_STAGE);
        match.Guests.Single(guest => !guest.Occupant.IsBot).IsOut = isOut;
        PlayUntil(match, time, Ids.FIL_STATUS, Statuses.FL_SPIN_STAGE);
        DateTimeOffset since = match.Room.World.Now;
        PlayUntil(match, time, Ids.FIL_STATUS, Statuses.FL_FREEZING_STAGE);
        Assert.Equal(isOut, (match.Room.World.Now - since).TotalSeconds < 7);
    }

    /// <summary>Rivals may fight for a tile, but nobody wants a teammate who jumps for the same coins.</summary>
    [Fact]
    public void Bot_teammates_of_a_player_rarely_jump_to_the_same_tile()
    {
        double bumps = ParallelEnumerable.Range(1, 60).Select(ShareOfBumps).OfType<double>().Average();
        output.WriteLine($"{bumps:P0} of their jumps end in a bump");
        Assert.InRange(bumps, 0.02, 0.25);

        // Returns how often a player's teammates bump into each other, as a share of their jumps; null if squads don't sit together in this match.
        static double? ShareOfBumps(int seed)
        {
            const int kRounds = 5;
            var (match, time) = Begin(seed, players: 1, first: Ids.GFG_STATUS);
            if (!match.SquadsSitTogether) return null;
            Guest me = match.Guests.Single(guest => !guest.Occupant.IsBot);
            List<Guest> teammates = [.. match.Guests.Where(guest => guest.Squad == me.Squad && guest != me)];
            int count = 0;
            for (int round = 0; round < kRounds; round++)
            {
                PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_JUMP_STAGE);
                count += teammates.Count(teammate => SeatOf(teammate).isCollide);
                PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_POINT_FEEDBACK_STAGE);
            }
            return count / ((double)kRounds * teammates.Count);
        }
    }

    [Fact]
    public void A_bot_of_the_squad_leaves_its_tile_to_a_player_who_chooses_it_late()
    {
        for (int seed = 1; seed < 20; seed++)
        {
            var (match, time) = Begin(seed, players: 1, first: Ids.GFG_STATUS);
            if (!match.SquadsSitTogether) continue;
            Guest me = match.Guests.Single(guest => !guest.Occupant.IsBot);
            me.Occupant.Visitor = NewVisitor();
            PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE);
            // By then, all bots have chosen a tile.
            RunFor(match, time, seconds: 4);
            IEnumerable<Guest> teammates = match.Guests.Where(guest => guest.Squad == me.Squad && guest != me);
            int[] tilesOfTeammates = [.. teammates.Select(teammate => ChosenTile(teammate))];
            // The room ignores tiles that the player can't reach, and of the others the last one counts.
            foreach (int tile in tilesOfTeammates) ChooseTile(match, me, tile);
            PlayUntil(match, time, Ids.GFG_STATUS, Statuses.GG_JUMP_STAGE);
            Assert.False(SeatOf(me).isCollide);
        }
    }

    /// <summary>The bomb game comes first. A player knows a game after having played it three times.</summary>
    [Theory]
    [InlineData(Ids.PTB_STATUS, 2, true)]
    [InlineData(Ids.PTB_STATUS, 3, false)]
    [InlineData(Ids.FIL_STATUS, 3, true)]
    public void The_rules_of_a_game_are_shown_only_if_a_player_does_not_know_it(string game, int played, bool areShown)
    {
        var (match, time) = Begin(seed: 1, players: 1, first: Ids.PTB_STATUS);
        Occupant me = match.Guests.Single(guest => !guest.Occupant.IsBot).Occupant;
        me.Account = me.Account with { Statistics = new Dictionary<string, int> { [Matches.PlayedOf(game)] = played } };
        PlayUntil(match, time, Ids.DPG_STATUS, Statuses.DPG_MINIGAME_REVEAL);
        DateTimeOffset since = match.Room.World.Now;
        PlayUntil(match, time, Ids.DPG_STATUS, Statuses.DPG_MINIGAME_READY_TO_GO);
        double expected = match.Rules.Status[Statuses.DPG_MINIGAME_REVEAL];
        if (areShown) expected += match.Rules.Status[Statuses.DPG_MINIGAME_FTUE];
        Assert.Equal(expected, (match.Room.World.Now - since).TotalSeconds, 0.1);
    }

    [Fact]
    public void A_player_hit_a_second_time_sits_out_a_round_again()
    {
        var (match, time) = Begin(seed: 1);
        Guest guest = match.Guests[0];
        List<bool> sitsOut = [];
        for (int round = 1; round < 5; round++)
        {
            PlayUntil(match, time, Ids.PTB_STATUS, Statuses.PB_POINT_FEEDBACK_STAGE);
            bool isHit = round is 1 or 3;
            if (isHit) guest.IsOut = true;
            PlayUntil(match, time, Ids.PTB_STATUS, Statuses.PB_CALM_STATE);
            sitsOut.Add(guest.IsOut);
        }
        Assert.Equal([true, false, true, false], sitsOut);
    }

    /// <summary>Whether the room accepts a guest's step.</summary>
    static bool Follows(PartyMatch match, Guest guest, Vector2 from, Vector2 to) => match.Follow(sender: guest.Occupant, actor: guest.Occupant, from, to) == to;

    [Fact]
    public void A_player_hit_by_lightning_may_land_only_in_the_places_of_the_own_squad()
    {
        var (match, time) = Begin(seed: 1);
        PlayUntil(match, time, Ids.FIL_STATUS, Statuses.FL_ELECTROCUTION_STAGE);
        Guest guest = match.Guests[0];
        guest.IsOut = true;
        for (int squad = 0; squad < 4; squad++)
            foreach (Vector2 spot in sLava.Spawns[$"EliminatePosTeam{squad + 1}"])
                Assert.Equal(squad == guest.Squad, Follows(match, guest, from: Vector2.Zero, spot));
    }

    [Fact]
    public void A_player_who_comes_from_a_fight_cannot_leap_in_Pool_Party()
    {
        var (match, _) = Begin(seed: 1, players: 1);
        Guest me = match.Guests.Single(guest => !guest.Occupant.IsBot);
        // This position is left over from a shooter match in the same room.
        match.Room.State.Set(me.Actor, Types.CAPTURE_THE_FLAG_PLAYER_POSITION, new PWPlayerPosition(), inline: true);
        var visitor = NewVisitor();
        me.Occupant.Visitor = visitor;
        Vector2 before = me.Place;
        var leap = new Comp { Type = Types.POSITION, Id = me.Id, Data = new Protocol.Rooms.Acs.Position { x = 9000, y = 1000 } };
        match.Room.Receive(visitor, AcsContract.COMPUPDATE, StateHelper.CompToSFS(leap));
        Assert.Equal(before, me.Place);
    }

    internal static int FloorOf(Vector2 place) => sLava.Floors.FirstOrDefault(f => f.Shape.Contains(place))?.Id ?? -1;

    static bool Holds(Guest guest) => guest.Actor.FindOne<PassTheBombComp>(Types.PASSTHEBOMB)!.isHoldingBomb;

    /// <summary>Returns a guest's state in the game with coins: the tiles of their seat (`cPosition`) and of their choice (`nPosition`, 0 if none).</summary>
    static GoForGoldPlayerPosition SeatOf(Guest guest) => guest.Actor.FindOne<GoForGoldPlayerPosition>(Types.GO_FOR_GOLD_PLAYER_POSITION)!;

    /// <summary>Returns the tile that a guest has chosen, as far as the others can see; 0 if there is none.</summary>
    static int ChosenTile(Guest guest) => SeatOf(guest).nPosition;

    /// <summary>Returns a corner tile that the guest can reach: 1 is between the seats 2 and 4, and 9 between 6 and 8.</summary>
    static int CornerBeside(Guest guest) => SeatOf(guest).cPosition <= 4 ? 1 : 9;

    /// <summary>Returns the coins on each tile of the block at which a guest sits.</summary>
    static List<int> CoinsFor(PartyMatch match, Guest guest) =>
        match.Room.State.Find(Types.TEAM, SeatOf(guest).team)!.FindOne<GoForGold>(Types.GO_FOR_GOLD)!.playGround;

    /// <summary>Asks for a tile in the game with coins. Tiles are counted from 1.</summary>
    static void ChooseTile(PartyMatch match, Guest guest, int tile) =>
        SendComponent(match, guest, Types.GO_FOR_GOLD_PLAYER_POSITION, new GoForGoldPlayerPosition { nPosition = tile });

    /// <summary>Lets the room receive a component that a guest's client sends for its own player.</summary>
    static void SendComponent(PartyMatch match, Guest guest, string type, Payload what) =>
        match.ReceiveComponent(sender: guest.Occupant, actor: guest.Occupant, type, guest.Id, what.ToSFS());

    /// <summary>Creates the connection of a player, who counts as disconnected without one.</summary>
    static Visitor NewVisitor() => new(new Protocol.Link(Stream.Null, Protocol.LinkLimits.FromClient));

    static bool HasEnded(PartyMatch match) => match.Ranking.Count > 0;

    /// <summary>Runs the match for some seconds.</summary>
    static void RunFor(PartyMatch match, ManualTime time, double seconds)
    {
        for (double passed = 0; passed < seconds; passed += RoomLoop.Step.TotalSeconds)
        {
            time.Jump(RoomLoop.Step);
            match.Room.Step();
        }
    }

    /// <summary>Runs the match until one of its games reaches a stage.</summary>
    static void PlayUntil(PartyMatch match, ManualTime time, string game, string stage)
    {
        for (int i = 0; i < 100_000 && match.Room.Game.FindOne<Status>(Types.STATUS, game)?.CurrentStatus != stage; i++)
        {
            time.Jump(RoomLoop.Step);
            match.Room.Step();
        }
        Assert.Equal(stage, match.Room.Game.FindOne<Status>(Types.STATUS, game)?.CurrentStatus);
    }

    /// <summary>Begins a match of bots and, if wanted, players.</summary>
    /// <param name="guests">Number of bots and players together.</param>
    /// <param name="first">Id of the first game; empty for a random one.</param>
    /// <param name="players">Number of players.</param>
    internal static (PartyMatch Match, ManualTime Time) Begin(int seed, int guests = 16, string first = "", int players = 0)
    {
        var content = new GameContent(GameFolders.Content);
        var time = new ManualTime();
        var accounts = new TestAccounts(content);
        var world = new RoomWorld(accounts, new ServerClock(speed: 1, time), content, seed);
        if (first.Length > 0) world.FirstPartyGame = first;
        RoomPlan plan = world.Events.ByMode(GameMode.DEVIL_PLAYGROUND, GameMap.DEVIL_PLAYGROUND)!;
        var room = new ActorRoom(world, new RoomLoop(world), plan, "QUTEST", number: 1);
        foreach (RoomPlayer person in accounts.GetBotsAsync().Result.Take(guests)) room.AddBot(person, world.Heroes.Build(person));
        // Without the bot flag, these guests count as disconnected players. No bot plays for them, so the test can.
        foreach (Occupant player in room.Players.Take(players).ToList()) player.IsBot = false;
        var match = new PartyMatch(room, onOver: () => { });
        room.Match = match;
        match.Prepare();
        match.Begin();
        return (match, time);
    }

    static string Report(Played[] all)
    {
        IEnumerable<string> winners = all.CountBy(p => p.Winner).Select(winner => $"{winner.Key} {winner.Value}");
        IEnumerable<string> orders = all.CountBy(p => p.Order).Select(order => $"{order.Key} {order.Value}");
        IEnumerable<string> survivors =
            from survived in all.SelectMany(p => p.Survivors)
            group survived.Left by survived.Game into game
            select $"{game.Key} {game.Average():0.0}";
        return $"{string.Join(", ", winners)}; {string.Join(", ", orders)}; {all.Average(p => p.Minutes):0.0} minutes; "
            + $"left over by game: {string.Join(", ", survivors)}; "
            + $"points of the winner {all.Average(p => p.Points):0}, ahead by {all.Average(p => p.Lead):0}";
    }

    /// <summary>Numbers from a simulated Pool Party.</summary>
    /// <param name="Winner">Id of the squad that has won; empty if the match took too long.</param>
    /// <param name="Order">The games in the order in which they were played.</param>
    /// <param name="Points">Points of the squad that has won.</param>
    /// <param name="Lead">Points by which the winner is ahead of the second squad.</param>
    /// <param name="Survivors">Number of guests who were still in at the end of each game.</param>
    sealed record Played(string Winner, string Order, double Minutes, int Points, int Lead, List<(string Game, int Left)> Survivors)
    {
        public static Played Party(int seed)
        {
            var (match, time) = Begin(seed);
            ActorRoom room = match.Room;
            RoomWorld world = room.World;
            DateTimeOffset began = world.Now;
            List<(string, int)> survivors = [];
            string last = "";
            while (!HasEnded(match) && (world.Now - began).TotalMinutes < 30)
            {
                time.Jump(RoomLoop.Step);
                room.Step();
                string status = room.Game.FindOne<Status>(Types.STATUS, Ids.DPG_STATUS)!.CurrentStatus;
                if (status == last) continue;
                last = status;
                if (status == Statuses.DPG_SCORE_UPDATE)
                    survivors.Add((ProgressOf(match).CurrentMiniGame, match.Guests.Count(g => !g.IsOut)));
            }
            string winner = match.Ranking.FirstOrDefault("");
            string order = string.Join('+', ProgressOf(match).miniGameList);
            int points = match.ScoreOf(winner);
            int secondPoints = match.ScoreOf(match.Ranking.ElementAtOrDefault(1) ?? "");
            return new Played(winner, order, (world.Now - began).TotalMinutes, points, points - secondPoints, survivors);
        }
    }
}
