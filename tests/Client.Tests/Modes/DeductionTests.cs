/*
 * Checks the rules and texts of matches with hidden roles, from the reveal through meetings and
 * votes to the reason for the end, and also sight and what is reported about a match. Some tests
 * call a static method with values made by hand. Others put a Game or State into the GameManager
 * singleton first, because the code under test reads it from there. The meeting tests get their
 * room and screen from OpenMeeting, then push or refresh the screen with MeetingData and read its
 * seats, labels or state.
 */
using System.Globalization;
using System.Numerics;
using Engine;
using Protocol;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel;
using Tarsel.Analytics;
using MeetingState = Client.MeetingUI.MeetingState;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client.Tests;

/// <summary>Tests the modes with hidden roles, and the analytics of matches.</summary>
public sealed class DeductionTests
{
    /// <summary>
    /// A name moves up to the y of the highest box in its way plus that box's height of 1. With x =
    /// 0, the boxes at y = 0 and y = 1 are in the way, one after the other, so it ends at 2. With x
    /// = 3, the box at 0.5 decides, which gives 1.5.
    /// </summary>
    [Theory]
    [InlineData(0, 2)] // above the two names on the left
    [InlineData(3, 1.5)] // above the name on the right
    [InlineData(9, 0.5)] // nothing is in the way
    public void Overlapping_names_are_stacked(float x, float expectedY)
    {
        Box name = new(x, 0.5f, 4, 1);
        List<Box> others = [new(0, 0, 4, 1), new(-2, 1, 4, 1), new(5, 0.5f, 2, 1)];
        Assert.Equal(expectedY, StackedNames.FreeAbove(name, others));
    }

    /// <summary>
    /// Without an ejected player, the message says so even though there was no tie. A caller who is
    /// ejected gets a sentence of their own. The number of devils left appears only if roles are
    /// revealed, and 1 takes the singular.
    /// </summary>
    [Theory]
    [InlineData("", "", 2, true, "Nobody was voted out. 2 devils left.")]
    [InlineData("Mopsy", "Mopsy", 2, false, "Mopsy called the vote and lost it.")]
    [InlineData("Mopsy", "Sizzle", 2, false, "Sizzle was voted out.")]
    [InlineData("Mopsy", "Sizzle", 1, true, "Sizzle was voted out. A real |devil|! 1 devil left.")]
    public void The_ejection_message_names_roles_only_if_the_room_reveals_them(string caller, string ejected, int left, bool reveals, string expected)
    {
        using var game = new TestGame();
        Assert.Equal(expected, EjectionNotice.Of(tie: false, Guest(ejected), Guest(caller), left, reveals));
    }

    [Theory]
    [InlineData(PlayerRole.DEVIL, PlayerRole.DEVIL, true)]
    [InlineData(PlayerRole.DEVIL, PlayerRole.PUMBLE, false)]
    [InlineData(PlayerRole.PUMBLE, PlayerRole.DEVIL, false)]
    [InlineData(PlayerRole.PUMBLE, PlayerRole.PUMBLE, true)]
    public void Players_are_told_whether_their_own_side_has_won(PlayerRole mine, PlayerRole winner, bool didIWin)
    {
        using var game = new TestGame();
        var data = new GameData { Game = new() { Winner = winner, PlayersInclGameEnd = [new() { IsMe = true, PlayerRole = mine }] } };
        Assert.Equal(didIWin, DeductionEnd.Of(data)!.DidIWin);
    }

    /// <summary>
    /// Several cases differ in one number only. With 4 of 5 robbers caught, the cops win by the
    /// lockdown, not by catching all. Where the total of tasks is 0, having done 0 of them doesn't
    /// count as having done them all, so the reason is that somebody is still free.
    /// </summary>
    [Theory]
    // The numbers: devils, pumbles, captured pumbles, finished tasks and the total of tasks, which is 20 if it is left out.
    [InlineData(GameMode.MURDER_MYSTERY, PlayerRole.PUMBLE, "All tasks are done!", 1, 5, 0, 20)]
    [InlineData(GameMode.MURDER_MYSTERY, PlayerRole.PUMBLE, "No devils left!", 0, 5, 0, 3)]
    [InlineData(GameMode.MURDER_MYSTERY, PlayerRole.DEVIL, "Too few pumbles are left: 2 against 2!", 2, 2, 0, 3)]
    [InlineData(GameMode.MURDER_MYSTERY, PlayerRole.DEVIL, "Nobody fixed it in time!", 2, 5, 0, 3)]
    [InlineData(GameMode.HIDE_N_SEEK, PlayerRole.PUMBLE, "All tasks are done!", 2, 1, 0, 20)]
    [InlineData(GameMode.HIDE_N_SEEK, PlayerRole.PUMBLE, "Not everybody was found!", 2, 1, 0, 3)]
    [InlineData(GameMode.HIDE_N_SEEK, PlayerRole.DEVIL, "Everybody was found!", 2, 0, 0, 3)]
    [InlineData(GameMode.HIDE_N_SEEK, PlayerRole.PUMBLE, "Nobody is seeking anymore!", 0, 4, 0, 3)]
    [InlineData(GameMode.COPS_N_ROBBERS, PlayerRole.PUMBLE, "All crimes are done!", 2, 5, 2, 20)]
    [InlineData(GameMode.COPS_N_ROBBERS, PlayerRole.PUMBLE, "No cops left!", 0, 5, 2, 3)]
    [InlineData(GameMode.COPS_N_ROBBERS, PlayerRole.PUMBLE, "Somebody is still free!", 2, 5, 4, 0, 0)]
    [InlineData(GameMode.COPS_N_ROBBERS, PlayerRole.DEVIL, "All robbers are caught!", 2, 5, 5, 3)]
    [InlineData(GameMode.COPS_N_ROBBERS, PlayerRole.DEVIL, "The prison is locked down!", 2, 5, 4, 3)]
    public void The_end_of_a_match_names_its_reason(GameMode mode, PlayerRole winner, string why, int devils, int pumbles, int caught, int done, int tasks = 20)
    {
        using var game = new TestGame();
        // The first pumbles in the list are the captured ones. The two extra players at the end
        // would show up in the numbers if they were counted: "2 against 2" would become "3 against
        // 3".
        List<Player> players =
        [
            .. Enumerable.Range(0, devils).Select(_ => new Player { PlayerRole = PlayerRole.DEVIL }),
            .. Enumerable.Range(0, pumbles).Select(place => new Player { PlayerRole = PlayerRole.PUMBLE, IsCaptured = place < caught }),
            // Dead players and those who have left count for neither side.
            new() { PlayerRole = PlayerRole.DEVIL, IsDead = true },
            new() { PlayerRole = PlayerRole.PUMBLE, InGameStatus = PlayerInGameStatus.LEFT },
        ];
        var room = new Game { GameSettings = new() { Mode = mode }, Winner = winner, PlayersInclGameEnd = players };
        room.CompletedTaskCount = done;
        room.TotalTaskCount = tasks;
        Assert.Equal(why, DeductionEnd.Of(new GameData { Game = room })!.Reason);
    }

    /// <summary>
    /// The bars only mark the words and don't appear in the result. The marked words themselves
    /// decide on the colour, and the text around them stays as it is.
    /// </summary>
    [Fact]
    public void The_ejection_screen_shows_marked_words_in_red_and_sweet_pumbles_in_blue() =>
        Assert.Equal("A <color=#FF5A6E>devil</color>, a <color=#7FE6FF>sweet pumble</color>!", EjectScreen.Colored("A |devil|, a |sweet pumble|!"));

    /// <summary>
    /// In the first case, both seekers start outside the first row, at 8 and 11, and have to move.
    /// In the second, the local player is a seeker, too, and must keep place 0. In the third,
    /// everybody fits into one row.
    /// </summary>
    [Theory]
    [InlineData(12, 8, 11)]
    [InlineData(12, 0, 10)]
    [InlineData(7, 5, 6)]
    public void In_the_reveal_the_local_player_comes_first_and_all_seekers_stand_in_the_first_row(int count, params int[] seekers)
    {
        using var game = new TestGame();
        var row = Enumerable.Range(0, count)
            .Select(place => new Player { IsMe = place == 0, PlayerRole = seekers.Contains(place) ? PlayerRole.DEVIL : PlayerRole.PUMBLE }).ToList();
        // Changes the order within the given list, so the count is checked as well: nobody may get
        // lost or appear twice in a swap.
        QZRoleRevealMMScreen.SetDevilsPositionInFirstRow(row);
        Assert.True(row[0].IsMe);
        Assert.Equal(count, row.Count);
        // The first row has seven places.
        Assert.All(row.Index().Where(place => place.Item.IsDevil), place => Assert.InRange(place.Index, 0, 6));
    }

    /// <summary>
    /// Both cases count the same events, and the role decides which are reported. eHellsGate counts
    /// as sabotage 1 and eFireplace, broken twice, as sabotage 3, which makes 3 in total. One of
    /// three tasks is done, which gives 33 percent without the fraction, but a devil reports 0.
    /// </summary>
    [Theory]
    [InlineData(true, "imposterKills=2 sabotage1Initiated=1 sabotage2Initiated=0 sabotage3Initiated=2 taskPercentageCompleted=0 totalSabotagesInitiated=3")]
    [InlineData(false, "sabotage1Fixed=0 sabotage2Fixed=1 sabotage3Fixed=0 taskPercentageCompleted=33 totalSabotagesFixed=1")]
    public void The_analytics_of_a_devil_count_sabotages_and_those_of_others_count_repairs(bool isDevil, string expected)
    {
        using var game = new TestGame();
        LocalStorage.InitializeProvider();
        GameManager.GetInstance().GameData.Game = new()
        {
            GameSettings = new() { Mode = GameMode.MURDER_MYSTERY },
            PlayersInclGameEnd =
            [
                new()
                {
                    Id = "me", IsMe = true, InGameStatus = PlayerInGameStatus.IN_GAME, PlayerRole = isDevil ? PlayerRole.DEVIL : PlayerRole.PUMBLE,
                    Tasks = [new() { IsDone = true }, new(), new()],
                },
            ],
        };
        // The counts are kept in a shared instance, so those of an earlier test would otherwise be
        // added to these.
        QZGameAnalyticsDataHandler.ClearInstance();
        var counts = QZGameAnalyticsDataHandler.Instance;
        counts.TotalTaskCount = 3;
        counts.KillsMadeWhenBeingImposter = 2;
        // The candle isn't a sabotage.
        foreach (var broken in new[] { QZMiniTasks.eHellsGate, QZMiniTasks.eFireplace, QZMiniTasks.eFireplace, QZMiniTasks.eCandle })
            counts.IncrementSabotageInitiatedCount(broken);
        // JBS1 is a sabotage of another map, which isn't counted.
        foreach (string mended in new[] { "S2", "JBS1", "" }) counts.IncrementSabotageFixedCount(mended);

        var details = counts.GetMatchDetails(QZPlayerMatchLeaveReason.eNone);

        // Sorting by key makes the text independent of the order in which the details are
        // reported. Details that this test isn't about are left out.
        var reported = details.Where(detail => IsTested(detail.Key))
            .OrderBy(detail => detail.Key, StringComparer.Ordinal)
            .Select(detail => $"{detail.Key}={detail.Value}");
        Assert.Equal(expected, string.Join(' ', reported));

        // The case is ignored because the word starts with a capital in "totalSabotagesFixed" but
        // not in "sabotage1Fixed".
        static bool IsTested(string key)
        {
            if (key is "imposterKills" or "taskPercentageCompleted") return true;
            return key.Contains("sabotage", StringComparison.OrdinalIgnoreCase);
        }
    }

    [Fact]
    public void Leaving_a_shooter_match_early_is_counted_even_after_a_classic_match()
    {
        using var engine = new TestGame();
        LocalStorage.InitializeProvider();
        var game = GameManager.GetInstance();
        game.GameData.State = new State { Cache = new() { MyPlayerActor = new() { Id = new("me"), Type = Types.PLAYER } } };
        List<MatchStatus> ends = [];
        QZ_Utility.QZ_GameEventHandler.Instance().OnMatchEnded += (status, _) => ends.Add(status);
        // This happens at the end of a classic match.
        QZGameAnalyticsDataHandler.ClearInstance();
        // The start of the match arrives as a component of the game actor. It has to come after
        // ClearInstance, since the test is about a shooter match that begins when a classic one
        // has already been cleared away.
        var matchStart = new Comp { Type = Types.CUSTOM_DATA, Id = Ids.MATCH_START, Data = new CustomData(new KeyValues()) };
        game.AcsEventsSystem.OnActorCompAdded(new() { ActorId = "g", ActorType = Types.GAME, CompAdded = matchStart });

        QZGameAnalyticsDataHandler.SendMatchLeaveAnalyticsEvents(QZPlayerMatchLeaveReason.eLeaveGame);
        // Closing the game right afterwards calls this again, which must not count.
        QZGameAnalyticsDataHandler.SendMatchLeaveAnalyticsEvents(QZPlayerMatchLeaveReason.eLeaveGame);

        Assert.Equal([MatchStatus.Abandoned], ends);
    }

    /// <summary>
    /// The view distance is 5, so a point at 9 isn't seen even with a full circle. With 90 degrees
    /// to the right, sight reaches 45 degrees to either side: 3 lies straight ahead and -3 behind.
    /// </summary>
    [Theory]
    [InlineData(360, -3, true)]
    [InlineData(360, 9, false)]
    [InlineData(90, 3, true)]
    [InlineData(90, -3, false)]
    public void Sight_is_limited_by_view_distance_and_field_of_view(float fov, float x, bool isSeen)
    {
        var content = Directory.CreateTempSubdirectory("quorrels-eyes-");
        var objects = content.CreateSubdirectory("objects").FullName;
        File.WriteAllText(Path.Combine(objects, "Eyes.xml"), """<Node name="Eyes"><Sight/><MapView/><FieldOfView mSight="#Eyes" mMap="#Eyes"/></Node>""");
        // The block ends the game before its content folder is deleted below.
        using (new TestGame(content.FullName))
        {
            var eyes = Content.Get<Template>("Eyes")!.Make().Get<FieldOfView>()!;
            eyes.SetOrigin(default);
            eyes.SetFoV(fov);
            eyes.SetAimDirection(Vector2.UnitX);
            // In its first frame, the field of view takes the player's usual view distance.
            App.Advance(0.1f);
            eyes.SetViewDistance(5, rangeInc: false, rangeDec: false);
            App.Advance(0.1f);
            Assert.Equal(isSeen, eyes.Sees(new(x, 0)));
        }
        content.Delete(recursive: true);
    }

    [Fact]
    public void Only_objects_in_the_local_players_room_can_be_used()
    {
        using var game = new TestGame();
        // Objects of room 0 can be used from every room.
        int[] rooms = [4, 5, 0];
        foreach (int room in rooms)
        {
            var thing = new Node("Thing").Add<ActionableObject>();
            thing.SetUp(new() { Kind = "USE", RoomId = room }, art: null, at: default);
            ActionableObjectManager.gameTaskList.Add(thing);
        }
        ActionableObjectManager.HideAndShowCollider(4);
        Assert.Equal([true, false, true], ActionableObjectManager.gameTaskList.Select(thing => thing.IsInSameRoom));
        // The list is static, so these objects would otherwise still be in it when another test
        // runs.
        ActionableObjectManager.gameTaskList.Clear();
    }

    [Fact]
    public void A_player_who_leaves_during_a_meeting_keeps_their_seat()
    {
        using var engine = new TestGame();
        var meeting = OpenMeeting("Pip", "Mopsy", "Gravy");
        var room = GameManager.GetInstance().GameData.Game!;
        meeting.OnPush(MeetingData(MeetingState.InitialisingDiscussion, seconds: 9, isFirst: true));

        // The player moves from the list of the room to that of those who left before the screen
        // is told. The open vote panel has to close at once, and the refresh must neither remove
        // the seat nor change the order, only mark the player as no longer alive.
        var mopsy = room.FindPlayer("Mopsy")!;
        room.PlayersInclGameEnd!.Remove(mopsy);
        room.LeftPlayers = [mopsy];
        var seatOfMopsy = meeting.Node.GetAllBelow<PlayerCardInfo>().First(seat => seat.PlayerId == "Mopsy");
        seatOfMopsy.ShowOrHideVotePanel(shouldShow: true);
        meeting.UpdatePlayerLeft("Mopsy");
        Assert.False(seatOfMopsy.Node.Find("Chosen")!.Active);
        meeting.OnRefresh(MeetingData(MeetingState.Results, seconds: 9, isFirst: false));

        Assert.Equal([("Pip", true), ("Mopsy", false), ("Gravy", true)],
            meeting.Node.GetAllBelow<PlayerCardInfo>().Where(seat => seat.Node.Active).Select(seat => (seat.PlayerId, seat.IsAlive)));
    }

    [Fact]
    public void A_player_who_rejoins_while_the_votes_are_shown_sees_them()
    {
        using var engine = new TestGame();
        var meeting = OpenMeeting("Pip", "Mopsy", "Gravy");
        // The handler is added before the push, since the votes are to arrive as soon as the push
        // has finished. The meeting is shown for the first time but is already at its results, as
        // it is for somebody who rejoins.
        meeting.onPushFinished += _ => meeting.UpdateVotes([new() { ToPlayerId = "Mopsy", Count = 2, ByPlayers = ["Pip", "Gravy"] }]);
        meeting.OnPush(MeetingData(MeetingState.Results, seconds: 5, isFirst: true));
        Assert.Equal(2, meeting.Node.GetAllBelow<PlayerCardInfo>().First(seat => seat.PlayerId == "Mopsy").VotedPlayers.Length);
    }

    [Fact]
    public void An_unconfirmed_vote_counts_when_the_time_is_up()
    {
        using var engine = new TestGame();
        var meeting = OpenMeeting("Pip", "Mopsy", "Gravy");
        meeting.OnPush(MeetingData(MeetingState.Voting, seconds: 1, isFirst: false));
        // The tap only selects skipping, so the state stays at Voting. The vote takes effect when
        // the second has run out, without another tap.
        meeting.Node.Find("SkipVote")!.Get<Button>()!.Tapped!();
        Assert.Equal(MeetingState.Voting, meeting.CurrState);
        App.Advance(1.1f);
        Assert.Equal(MeetingState.Skipped, meeting.CurrState);
    }

    /// <summary>
    /// With three living players and one devil, ejecting a pumble leaves one against one, which is
    /// a loss. With four, it would be one against two, and the match would go on. Without reveals,
    /// a warning would give away how many devils are left, so the usual question stays.
    /// </summary>
    [Theory]
    [InlineData(3, 1, true, "ONE MORE MISTAKE AND THE DEVILS WIN!")]
    [InlineData(4, 1, true, "WHO IS THE DEVIL?")]
    [InlineData(3, 0, true, "WHO IS THE DEVIL?")]
    [InlineData(3, 1, false, "WHO IS THE DEVIL?")]
    public void A_meeting_warns_of_the_last_possible_mistake_if_the_number_of_devils_is_known(int living, int devils, bool reveals, string expected)
    {
        using var engine = new TestGame();
        var meeting = OpenMeeting([.. new[] { "Pip", "Mopsy", "Gravy", "Sizzle" }.Take(living)]);
        var room = GameManager.GetInstance().GameData.Game!;
        room.DevilsLeft = devils;
        room.GameSettings!.EjectReveal = reveals;
        meeting.OnPush(MeetingData(MeetingState.InitialisingDiscussion, seconds: 5, isFirst: true));
        Assert.Equal(expected, meeting.Node.Find("Phase")!.Get<Label>()!.Text);
    }

    /// <summary>
    /// Skipping competes like a player: it spares everybody if it has the most votes. A tie and a
    /// meeting without votes eject nobody, either. Otherwise, the headline stays as it was.
    /// </summary>
    [Theory]
    [InlineData("Pip 2, SKIP 1", false)]
    [InlineData("Pip 1, SKIP 2", true)]
    [InlineData("Pip 2, Mopsy 2", true)]
    [InlineData("", true)]
    public void A_meeting_announces_when_its_vote_ejects_nobody(string votes, bool isSpared)
    {
        using var engine = new TestGame();
        var meeting = OpenMeeting("Pip", "Mopsy");
        meeting.OnPush(MeetingData(MeetingState.Results, seconds: 7, isFirst: false));
        List<PlayerVotingResult> results = [];
        // Splits "Pip 2, SKIP 1" into ids and counts. Empty entries are removed so that a case
        // without votes gives an empty list; otherwise, the missing count would make the parsing
        // fail.
        foreach (string result in votes.Split(", ", StringSplitOptions.RemoveEmptyEntries))
        {
            string[] parts = result.Split(' ');
            results.Add(new() { ToPlayerId = parts[0], Count = int.Parse(parts[1], CultureInfo.InvariantCulture) });
        }
        meeting.UpdateVotes(results);
        App.Advance(3);
        Assert.Equal(isSpared ? "NOBODY LEAVES!" : "WHO IS THE DEVIL?", meeting.Node.Find("Phase")!.Get<Label>()!.Text);
    }

    /// <summary>
    /// If Mopsy's death were taken into account, four players would remain and the result would be
    /// 2, which would tell everybody about a body that nobody has found. Sizzle has no DeadAt and
    /// so counts as dead.
    /// </summary>
    [Fact]
    public void Players_whose_bodies_are_undiscovered_still_count_as_alive()
    {
        using var engine = new TestGame();
        OpenMeeting("Pip", "Mopsy", "Sizzle", "Otto", "Ida", "Lulu");
        var room = GameManager.GetInstance().GameData.Game!;
        room.DevilsLeft = 1;
        room.GameSettings!.EjectReveal = true;
        room.Players[1].IsDead = room.Players[2].IsDead = true;
        // Mopsy's body is still lying there.
        room.Players[1].DeadAt = new();
        // Five players seem to be alive. After three more deaths, the devil has only one pumble left as an opponent.
        Assert.Equal(3, HuntCount.DeathsUntilLoss);
    }

    /// <summary>
    /// Sets up the room before the screen, which is made but not pushed yet, so a test can still
    /// change the rules or the number of devils. Each name is also the player's id, so tests can
    /// find seats and votes by name. The user ids are the positions from 0, the same as in
    /// MatchStartUserIds.
    /// </summary>
    static MeetingUI OpenMeeting(params string[] guests)
    {
        LocalStorage.InitializeProvider();
        GameManager.GetInstance().GameData.Game = new()
        {
            PlayersInclGameEnd = [.. guests.Index().Select(guest => new Player
            {
                Id = guest.Item, SfsUserId = guest.Index, InGameStatus = PlayerInGameStatus.IN_GAME, Avatar = new() { DisplayName = guest.Item },
            })],
            MatchStartUserIds = [.. Enumerable.Range(0, guests.Length)],
            GameSettings = new() { Mode = GameMode.MURDER_MYSTERY },
        };
        var meeting = Content.Get<Template>("MeetingUI")!.Make().Get<MeetingUI>()!;
        meeting.OnSetup();
        return meeting;
    }

    /// <summary>Data for the screen of a meeting that Pip has called.</summary>
    /// <param name="isFirst">True if this meeting hasn't been shown yet.</param>
    static PopUp.Data MeetingData(MeetingState state, float seconds, bool isFirst) => new()
    {
        ["start"] = state is MeetingState.InitialisingDiscussion or MeetingState.Voting,
        ["vote"] = state is MeetingState.Voting or MeetingState.Results,
        ["frstTime"] = isFirst,
        ["timeOut"] = seconds,
        ["callerId"] = "Pip",
    };

    /// <summary>A player with this name; null if it is empty. Only Sizzle is a devil.</summary>
    static Player? Guest(string name)
    {
        if (name.Length == 0) return null;
        var role = name == "Sizzle" ? PlayerRole.DEVIL : PlayerRole.PUMBLE;
        // Each call creates a new object, so a caller and an ejected player with the same name
        // can't be recognised as one by reference, only by what they contain.
        return new() { Id = name, Avatar = new() { DisplayName = name }, PlayerRole = role };
    }
}
