/*
 * Plays the classic rooms through from the lobby to the results and checks who may join, host,
 * pay, vote, kick, watch and rejoin. Most tests start a TestRooms server, sign in scripted
 * players, send room commands and wait with Until for a player's own view of the room to change,
 * so each step relies on the state that the wait before it has reached. To show that a command was
 * refused, they wait for something later to arrive and then check that nothing has changed. Two
 * tests do without a server and hand commands straight to the room of a Staged match. The two
 * small matches at the end take the place of Hide & Seek, so that a test knows when a match ends
 * and who wins.
 */
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Task = System.Threading.Tasks.Task;

namespace Server.Tests.Rooms;

public class ClassicRoomTests
{
    /// <summary>
    /// Follows one lobby from its opening until it is empty. The parts build on each other: Bob
    /// must have his seat before he walks, chats or is refused as somebody who isn't the host.
    /// </summary>
    [Fact]
    public async Task Friends_join_by_code_see_each_other_and_only_the_host_controls_the_room()
    {
        await using var rooms = new TestRooms(speed: 5);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ann.HostGame(GameMode.MURDER_MYSTERY);
        await ann.Until(() => ann.Classic is not null, "hosting");
        // The settings are the usual ones of the mode, with times in milliseconds.
        Assert.True(ann.Classic!.Host!.IsMe);
        Assert.Equal(GameMode.MURDER_MYSTERY, ann.Classic.GameSettings!.Mode);
        Assert.Equal(GameMap.MANSION, ann.Classic.GameSettings.Map);
        Assert.Equal(35_000, ann.Classic.GameSettings.KillCoolDown);

        ScriptedPlayer bob = await rooms.SignInAsync("Bob");
        // A failed attempt mustn't spoil the connection, since the same client joins with the
        // right code just afterwards.
        bob.Join("QU0000");
        await bob.Until(() => bob.JoinError == ErrorCode.CODE_NOT_FOUND, "refused");
        // Codes contain capital letters, so the room is found only if the server ignores the
        // difference in case.
        bob.Join(ann.Classic.Code.ToLowerInvariant());
        await bob.Until(() => bob.Classic?.Players.Count == 2, "with Ann");
        await ann.Until(() => ann.Classic.Players.Count == 2, "with Bob");
        Assert.NotEqual(ann.Classic.Players[0].SpawnIndex, ann.Classic.Players[1].SpawnIndex);

        var place = new Position(1.5f, -2, ventId: "", hiddenAtId: "", Direction.LEFT, (int)PlayerState.Idle);
        bob.Send(RoomSendCommands.UPDATE_POSITION, place.ToSFS());
        await ann.Until(() => place.Equals(ann.Classic.FindPlayer(TestAccounts.IdOf("Bob"))!.Position), "seeing Bob walk");
        await bob.Until(() => place.Equals(bob.Classic!.FindPlayer(TestAccounts.IdOf("Bob"))!.Position), "told so himself");
        bob.Send(RoomSendCommands.CHAT, new KeyValues().PutUtf("msg", "boo"));
        await ann.Until(() => ann.Classic.Chats is [{ Message: "boo" }], "hearing Bob");

        // Bob can send data that is nested this deeply, but the room couldn't pass it on, and leaves it out.
        var deep = new KeyValues();
        // Ends with 14 nested objects: the empty one and 13 around it, each under the key x. The
        // request below adds another one, which makes 15.
        for (int i = 0; i < 13; i++) deep = new KeyValues().PutObject("x", deep);
        bob.Send(RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA, new KeyValues().PutObject(RequestKeys.CUSTOM_DATA, deep));
        // The announcement has to come even though the data is left out. Waiting for it also keeps
        // this update apart from the next one.
        await ann.Until(() => ann.Heard.Contains(RoomHandleCommands.PLAYER_CUSTOM_DATA_UPDATED), "told what can be told");
        // The room passes on how fast Bob pulls, but not what his client says about his account.
        var boast = new PlayerCustomData { TapPerSecond = 7, PlayerGame = new SFSPlayerGame { Stats = new() { ["lvl"] = 99 } } };
        bob.Send(RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA, new KeyValues().PutObject(RequestKeys.CUSTOM_DATA, boast.ToSFS()));
        // Looks Bob up anew at each call, so that the wait below sees what has arrived in the
        // meantime. The result is null as long as there is no data for him.
        PlayerCustomData? DataOfBob() => ann.Classic!.FindPlayer(TestAccounts.IdOf("Bob"))!.PlayerCustomData;
        await ann.Until(() => DataOfBob()?.TapPerSecond == 7, "told how fast he pulls");
        // Both values were sent in one message. Once the 7 has arrived, a PlayerGame that was
        // passed on would be there as well.
        Assert.Null(DataOfBob()!.PlayerGame);

        // In the lobby, only the host can change the settings and kick players.
        GameSettings wanted = ann.Classic.GameSettings.Clone();
        wanted.IsDefault = false;
        wanted.KillCoolDown = 40_000;
        // Bob asks for 40,000 and Ann for 30,000, so the number that arrives tells whose request
        // was accepted. If Bob's vote had put Ann out, she couldn't change the settings or kick
        // him in the next steps.
        bob.Send(RoomSendCommands.UPDATE_GAME_SETTINGS, wanted.ToSFS());
        bob.Send(RoomSendCommands.VOTE_KICK, new KeyValues().PutUtf("pid", TestAccounts.IdOf("Ann")));
        wanted.KillCoolDown = 30_000;
        ann.Send(RoomSendCommands.UPDATE_GAME_SETTINGS, wanted.ToSFS());
        await bob.Until(() => bob.Classic!.GameSettings!.KillCoolDown == 30_000, "told the new rules");
        // Bob sent the same command in vain. From the host in the lobby it works at once, without
        // the votes of others.
        ann.Send(RoomSendCommands.VOTE_KICK, new KeyValues().PutUtf("pid", TestAccounts.IdOf("Bob")));
        await bob.Until(() => bob.Evicted == LeaveGameReason.EVICT_KICKED, "out");
        await ann.Until(() => ann.Classic.Players.Count == 1, "alone again");
        ann.LeaveRoom();
        await rooms.UntilEmpty();
    }

    /// <summary>Clients don't get the numbers that only bots need.</summary>
    [Fact]
    public async Task A_client_receives_the_rules_of_the_mode_on_entering_and_when_the_mode_changes()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        var rules = new KeyValues();
        // Keeps the latest rules that the room has sent. This must be set before Ann hosts,
        // because the first rules come when she enters the room.
        ann.BeforeMessage = (command, data) =>
        {
            if (command == RoomHandleCommands.RULES) rules = data;
        };
        ann.HostGame(GameMode.MURDER_MYSTERY);
        await ann.Until(() => ann.Classic is not null, "hosting");
        // The rules arrive as text, under a key for each mode: mystery here, hide after the change
        // below.
        Assert.Contains("\"reach\"", rules.GetText("mystery"));
        Assert.DoesNotContain("\"bots\"", rules.GetText("mystery"));

        GameSettings wanted = ann.Classic!.GameSettings!.Clone();
        wanted.Mode = GameMode.HIDE_N_SEEK;
        ann.Send(RoomSendCommands.UPDATE_GAME_SETTINGS, wanted.ToSFS());
        await ann.Until(() => ann.Classic.GameSettings!.Mode == GameMode.HIDE_N_SEEK, "hiding");
        // Nothing waits for the rules themselves. The check relies on them being there as soon as
        // the client shows the new mode.
        Assert.Contains("\"search\"", rules.GetText("hide"));
    }

    /// <summary>
    /// Covers both ways out of the audience. Bob gets a seat because the host names him, and Cat
    /// because the seated players leave and the room then opens its lock.
    /// </summary>
    [Fact]
    public async Task A_player_who_joins_a_locked_room_watches_until_the_host_offers_a_seat_or_leaves()
    {
        await using var rooms = new TestRooms(speed: 2);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob"), cat = await rooms.SignInAsync("Cat");
        ann.HostGame(GameMode.MURDER_MYSTERY);
        await ann.Until(() => ann.Classic is not null, "hosting");
        GameSettings locked = ann.Classic!.GameSettings!.Clone();
        locked.LockRoom = true;
        ann.Send(RoomSendCommands.UPDATE_GAME_SETTINGS, locked.ToSFS());
        await ann.Until(() => ann.Classic.GameSettings!.LockRoom, "behind a lock");
        bob.Join(ann.Classic.Code);
        await bob.Until(() => bob.Classic is not null, "there");
        bob.Send(RoomSendCommands.JOIN_GAME_AS_PLAYER, new KeyValues());
        // This answer comes for a refusal, too, so it only tells that the request was handled. The
        // flag checked next shows the outcome.
        await bob.Until(() => bob.Heard.Contains(RoomHandleCommands.EXTRA_PLAYER_RESPONCE), "refused");
        Assert.True(Me(bob).IsSpectator);

        // With a suid, the command offers a seat to somebody else. Without one, as Bob sent it, it
        // asks for a seat for the sender.
        ann.Send(RoomSendCommands.JOIN_GAME_AS_PLAYER, new KeyValues().PutInt("suid", Me(bob).SfsUserId));
        await bob.Until(() => !Me(bob).IsSpectator, "asked in");

        cat.Join(ann.Classic.Code);
        // The two are Ann and Bob. Cat is a spectator, and spectators aren't among the Players.
        await cat.Until(() => cat.Classic?.Players.Count == 2, "watching");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await cat.Until(() => cat.Classic!.NextStatus is not null, "about to see a match");
        ann.LeaveRoom();
        bob.LeaveRoom();
        // The seated players left during the countdown. All three values have to be right at the
        // same time: the lock is open, the room is in the lobby, and no next status is announced,
        // so the start has been called off and not just put off.
        await cat.Until(() => cat.Classic is { GameSettings.LockRoom: false, GameStatus: GameStatus.LOBBY, NextStatus: null }, "left in an open room");
        Assert.Empty(rooms.Accounts.Started);
        cat.Send(RoomSendCommands.JOIN_GAME_AS_PLAYER, new KeyValues());
        // Nobody else is left, so the seat also makes Cat the host, and the start that she asks
        // for next is accepted.
        await cat.Until(() => Me(cat) is { IsSpectator: false, IsHost: true }, "its host");
        cat.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await cat.Until(() => cat.Classic!.NextStatus is not null, "beginning one");

        // Searches the longer list because it contains spectators, too, which Bob and Cat are at
        // first. Single throws if the player's own seat is missing or appears twice.
        static Player Me(ScriptedPlayer player) => player.Classic!.PlayersInclGameEnd!.Single(seat => seat.IsMe);
    }

    /// <summary>
    /// The gold runs out at two different moments. Bob can't pay when the match is started, so he
    /// stays as a spectator. Cat can't pay once her scene has loaded, so she has to leave the room.
    /// </summary>
    [Fact]
    public async Task Nobody_plays_an_event_without_paying_its_fee()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob"), cat = await rooms.SignInAsync("Cat");
        ann.HostGame(eventId: "EVT-CROWN");
        await ann.Until(() => ann.Classic is not null, "hosting");
        IReadOnlyList<RoomPlayer> bots = await rooms.Accounts.GetBotsAsync();
        await rooms.Server.VisitRoomsAsync(room =>
        {
            // After 255 players, the room gives out the same numbers again. Bob must not get Ann's.
            var visited = (ClassicRoom)room;
            for (int i = 0; i < 255; i++)
            {
                ClassicSeat bot = visited.AddBot(bots[0]);
                // Each bot goes at once, so the room doesn't fill up, and only the numbers are
                // used up.
                visited.Remove(bot, LeaveGameReason.NONE);
            }
        });
        bob.Join(ann.Classic!.Code);
        await bob.Until(() => bob.Classic?.Players.Count == 2, "with Ann");
        cat.Join(ann.Classic!.Code);
        await cat.Until(() => cat.Classic?.Players.Count == 3, "with them");

        // Bob has spent his gold since he joined.
        rooms.Accounts.Broke.Add(TestAccounts.IdOf("Bob"));
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await bob.Until(() => bob.Classic!.SpectatingPlayers.Exists(player => player.IsMe), "left to watch");
        await ann.Until(() => ann.Classic.GameStatus == GameStatus.MATCH_INIT, "on her way");
        // Cat spends her gold while the scene loads.
        rooms.Accounts.Broke.Add(TestAccounts.IdOf("Cat"));
        // GAME_INIT reports that a player's scene has loaded. Ann sends it as well, since the
        // match has to begin for her although Cat is turned away.
        foreach (ScriptedPlayer player in new[] { ann, cat }) player.Send(RoomSendCommands.GAME_INIT, new KeyValues());
        await cat.Until(() => cat.JoinError == ErrorCode.NOT_ENOUGH_GOLD, "sent home");
        // The one entry names Cat, too: the room asked to start the match for both, and turned her
        // away after that. Bob isn't in it, since he only watches.
        Assert.Equal([TestAccounts.IdOf("Ann"), TestAccounts.IdOf("Cat")], rooms.Accounts.Started.Single().PlayerIds);
        await ann.Until(() => !ann.Classic.Players.Exists(player => player.Id == TestAccounts.IdOf("Cat")), "playing without her");
    }

    [Fact]
    public void An_event_without_a_size_of_its_own_takes_as_many_as_its_mode()
    {
        var content = new GameContent(GameFolders.Content);
        var lobby = content.Rules.Read<LobbyRules>();
        // Same compares references. The event has to return the very entry of the lobby rules,
        // here the one for island, and not just a size with equal numbers.
        Assert.Same(lobby.Rooms["island"], new EventBook(content).ById("QVISLE5")!.SizeIn(lobby));
    }

    /// <summary>
    /// The four requests must stay in this order, since each one changes a copy of the settings
    /// that the one before has left. The speed of 2 and the lock from the first request are what
    /// the next two are checked against.
    /// </summary>
    [Fact]
    public async Task Settings_are_limited_to_what_the_mode_allows_and_a_public_room_fills_and_starts()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ann.HostGame(GameMode.MURDER_MYSTERY);
        await ann.Until(() => ann.Classic is not null, "hosting");

        GameSettings held = await Request(s =>
        {
            s.IsDefault = false;
            s.Map = GameMap.PRISON;
            s.PlayerSpeed = 99;
            s.KillCoolDown = 0;
            s.DevilVision = float.NaN;
            s.MaxPlayers = 99;
            s.LockRoom = true;
        });
        // Numbers are limited to the range that the host's screen offers. Invalid values, and options that the mode doesn't offer, are replaced by the
        // mode's defaults.
        Assert.Equal(GameMap.PRISON, held.Map);
        // The speed of 99 is lowered to the top of its range, 2, and the 99 players to 12. The
        // cooldown of 0 is raised to the bottom of its range, 10 seconds. NaN is neither above nor
        // below a limit, so the vision gets the default of 1.5 instead.
        Assert.Equal(2, held.PlayerSpeed);
        Assert.Equal(10_000, held.KillCoolDown);
        Assert.Equal(1.5f, held.DevilVision);
        Assert.Equal(12, held.MaxPlayers);

        // The room keeps its mode and the speed of 2, but still has to answer, because Request
        // waits for an answer.
        held = await Request(s => s.Mode = GameMode.BATTLE_ROYALE);
        Assert.Equal(GameMode.MURDER_MYSTERY, held.Mode);
        Assert.Equal(2, held.PlayerSpeed);

        // Another mode has its own rules, but the room stays locked.
        held = await Request(s => s.Mode = GameMode.COPS_N_ROBBERS);
        Assert.Equal(GameMode.COPS_N_ROBBERS, held.Mode);
        Assert.True(held.IsDefault);
        // The speed of 2 isn't carried over to the new mode, which begins with its own default of
        // 1.
        Assert.Equal(1, held.PlayerSpeed);
        Assert.True(held.LockRoom);

        // A public room always has the mode's own settings, and no lock.
        held = await Request(s =>
        {
            s.IsDefault = false;
            s.PlayerSpeed = 2;
            s.IsPublic = true;
        });
        Assert.True(held.IsPublic);
        Assert.True(held.IsDefault);
        // The speed of 2 in the same request is dropped, because the room becomes public with it.
        Assert.Equal(1, held.PlayerSpeed);
        Assert.False(held.LockRoom);
        // Nobody has sent START_MATCH. Being public is enough for the room to fill up and begin.
        await ann.Until(() => ann.Classic!.GameStatus == GameStatus.MATCH_INIT, "at the start of the round");
        Assert.Distinct(ann.Classic!.Players.Select(player => player.Avatar!.Color));

        // Sends a changed copy of the current settings, and returns what the room has made of
        // them. The answers are counted before sending, since Heard also holds the earlier ones:
        // if there was one, the wait ends with the second. The result is a copy, so it stays the
        // same when later settings arrive.
        async Task<GameSettings> Request(Action<GameSettings> change)
        {
            GameSettings wanted = ann.Classic!.GameSettings!.Clone();
            change(wanted);
            int answers = Answers();
            ann.Send(RoomSendCommands.UPDATE_GAME_SETTINGS, wanted.ToSFS());
            await ann.Until(() => Answers() > answers, "answered");
            return ann.Classic.GameSettings!.Clone();
        }

        int Answers() => ann.Heard.Count(command => command == RoomHandleCommands.GAME_SETTINGS_UPDATED);
    }

    /// <summary>
    /// Two of the four players vote, which isn't enough. Then either Cat votes, too, or fewer votes are needed, because Cat leaves or is knocked out by failing
    /// a task.
    /// </summary>
    [Theory]
    [InlineData(RoomSendCommands.VOTE_KICK)]
    [InlineData(RoomSendCommands.FAIL_TASK)]
    [InlineData("leaves")]
    public async Task A_majority_of_the_players_can_kick_somebody_who_then_cannot_rejoin(string whatCatDoes)
    {
        await using var rooms = new TestRooms(speed: 20, prepare: WithShortMatches);
        ScriptedPlayer[] players = await Task.WhenAll(new[] { "Ann", "Bob", "Cat", "Dan" }.Select(rooms.SignInAsync));
        ScriptedPlayer ann = players[0], bob = players[1], cat = players[2], dan = players[3];
        foreach (ScriptedPlayer player in new[] { ann, bob, cat }) player.QuickPlay(GameMode.HIDE_N_SEEK);
        // The event of the mode leads to the same room as the mode itself.
        dan.QuickPlay("QVHIDE");
        await ann.Until(IsCountingDown, "counting down");
        // Four of the ten are the signed-in players. The other six seats are taken by bots.
        Assert.Equal(10, ann.Classic!.Players.Count);
        await UntilPlaying(players);

        KeyValues against = new KeyValues().PutUtf("pid", TestAccounts.IdOf("Dan"));
        foreach (ScriptedPlayer player in new[] { ann, bob })
        {
            player.Send(RoomSendCommands.VOTE_KICK, against);
            player.Send(RoomSendCommands.VOTE_KICK, against);
        }
        // Four votes were sent, two by each voter, but the list may only grow to two.
        await ann.Until(() => ann.Classic.KickByVotesState?.KickVotes.Length == 2, "counted, each once");
        // Bots don't count, so three of the four players must vote.
        Assert.Equal(3, ann.Classic.KickByVotesState!.VotesNeeded);
        Assert.Equal(LeaveGameReason.NONE, dan.Evicted);
        // In the other two cases, the text is the command itself. Cat's vote is the third of the
        // three needed. If she leaves or is knocked out instead, three players remain, of whom two
        // are a majority, and the votes of Ann and Bob are enough without another one.
        if (whatCatDoes == "leaves") cat.LeaveRoom();
        else cat.Send(whatCatDoes, against);
        await dan.Until(() => dan.Evicted == LeaveGameReason.EVICT_KICKED, "voted out");

        ann.Send(RoomSendCommands.REPLAY, new KeyValues());
        await ann.Until(() => ann.Classic.GameStatus == GameStatus.LOBBY, "back in the lobby");
        // A public room keeps only players who have asked for another match, and Bob hasn't.
        await bob.Until(() => bob.Evicted == LeaveGameReason.CLIENT_REQUESTED_LEAVE, "home");
        // The match is over and the room is in its lobby again, so the ban has to last longer than
        // the match in which Dan was voted out.
        dan.Join(ann.Classic.Code);
        await dan.Until(() => dan.JoinError == ErrorCode.KICKED_FROM_GAME, "kept out");

        // Demands a running timer besides the announced status. While Ann isn't in a room yet, the
        // pattern doesn't match null, and the result is false.
        bool IsCountingDown() =>
            ann.Classic is { NextStatus: GameStatus.STARTING_MATCH } room && room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) is not null;
    }

    [Fact]
    public void A_match_does_not_wait_for_a_player_whose_scene_has_loaded_late_too_often()
    {
        var staged = new Staged<MysteryMatch>(seed: 1, players: 8, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
        ClassicSeat ann = staged.Room.Seats[0], bob = staged.Room.Seats[1];
        // Lateness is counted by household. Each player gets one of their own, named after the
        // seat, so that Bob's slow loading isn't held against Ann.
        foreach (ClassicSeat seat in new[] { ann, bob }) Connect(staged, seat, from: seat.Id);
        // Reports again and again that Ann's scene has loaded and Bob's hasn't, until matches no longer wait for Bob.
        bool isBobAwaited = true;
        while (isBobAwaited) isBobAwaited = staged.World.SlowClients.WaitOneStep([(ann.Household, true), (bob.Household, false)]);
        // Only Ann reports that her scene has loaded. Bob stays silent until the end of the test.
        staged.Room.Receive(ann.Visitor!, RoomSendCommands.GAME_INIT, new KeyValues());
        staged.Until(() => staged.Room.Status == GameStatus.IN_PROGRESS);
        // The roles are shown for 6 seconds. If the match waited for Bob, it would begin some 10 seconds later.
        Assert.InRange(staged.Minutes * 60, 5, 8);
    }

    /// <summary>Gives a seat to a player who connects from the given household.</summary>
    static void Connect(Staged<MysteryMatch> staged, ClassicSeat seat, string from)
    {
        // This has to come first, because it gives the seat the visitor whose link the new one
        // takes over.
        staged.Person(seat);
        // The household of a visitor is fixed, so the seat gets another visitor.
        seat.Visitor = new Visitor(seat.Visitor!.Link) { Household = from, Account = seat.Account, Room = staged.Room };
    }

    /// <summary>
    /// Names the household of each voter, and then that of the accused. The number of votes would
    /// be enough in every case: two of three players, or three of four. What decides is where they
    /// come from: two or three votes from home can't remove somebody from away, but one more
    /// household among the voters makes them count, and so does an accused from the same home.
    /// </summary>
    [Theory]
    [InlineData("home home", "away", false)]
    [InlineData("home home home", "away", false)]
    [InlineData("home elsewhere", "away", true)]
    [InlineData("home home elsewhere", "away", true)]
    [InlineData("home home", "home", true)]
    public void Players_of_one_household_alone_can_kick_only_each_other(string voters, string target, bool isVotedOut)
    {
        var staged = new Staged<MysteryMatch>(seed: 1, players: 8, GameMode.MURDER_MYSTERY, GameMap.MANSION, room => new MysteryMatch(room));
        // The accused comes last, so the seats before the last one belong to the voters. "home
        // elsewhere" against "away" gives three players, two of whom vote.
        string[] households = [.. voters.Split(' '), target];
        ClassicSeat[] players = [.. staged.Room.Seats.Take(households.Length)];
        foreach (var (player, household) in players.Zip(households)) Connect(staged, player, from: household);
        ClassicSeat accused = players[^1];
        foreach (ClassicSeat voter in players[..^1])
        {
            staged.Room.Receive(voter.Visitor!, RoomSendCommands.VOTE_KICK, new KeyValues().PutUtf("pid", accused.Id));
            // A voter who disconnects afterwards still belongs to their household.
            if (voter == players[0]) voter.Visitor = null;
        }
        Assert.Equal(isVotedOut, accused.LeftReason == LeaveGameReason.EVICT_KICKED);
    }

    /// <summary>
    /// Ann votes for the kick and Bob against it, and then both are knocked out. Their votes must
    /// no longer count, but the vote has to stay open for Cat, Dan and Eve.
    /// </summary>
    [Fact]
    public async Task The_vote_of_a_player_who_is_eliminated_afterwards_does_not_decide()
    {
        await using var rooms = new TestRooms(speed: 20, prepare: WithShortMatches);
        ScriptedPlayer[] players = await Task.WhenAll(new[] { "Ann", "Bob", "Cat", "Dan", "Eve" }.Select(rooms.SignInAsync));
        foreach (ScriptedPlayer player in players) player.QuickPlay(GameMode.HIDE_N_SEEK);
        await UntilPlaying(players);
        var ann = players[0];
        var bob = players[1];
        var cat = players[2];
        var dan = players[3];
        var eve = players[4];

        KeyValues against = new KeyValues().PutUtf("pid", TestAccounts.IdOf("Dan"));
        ann.Send(RoomSendCommands.VOTE_KICK, against);
        await bob.Until(() => bob.Classic!.KickByVotesState is not null, "asked");
        // SKIP in place of a player's id is a vote to kick nobody, and is counted in SkipVotes.
        bob.Send(RoomSendCommands.VOTE_KICK, new KeyValues().PutUtf("pid", "SKIP"));
        await cat.Until(() => cat.Classic!.KickByVotesState?.SkipVotes.Length == 1, "divided");
        eve.Cut();
        eve = await rooms.SignInAsync("Eve");
        eve.Join(cat.Classic!.Code, again: true);
        await eve.Until(() => eve.Classic is not null, "back");
        eve.Send(RoomSendCommands.GAME_INIT, new KeyValues());
        // Eve has a new client that has heard nothing of the first announcement. The command can
        // only be there because the room has sent it again after her return.
        await eve.Until(() => eve.Heard.Contains(RoomHandleCommands.VOTE_KICK_STARTED), "asked when she is back");
        Assert.Equal(TestAccounts.IdOf("Dan"), eve.Classic!.KickByVotesState?.ToPlayer);
        // Ann and Bob are knocked out. Of the three others, two have to vote.
        ann.Send(RoomSendCommands.FAIL_TASK, new KeyValues());
        bob.Send(RoomSendCommands.FAIL_TASK, new KeyValues());
        // Gives the room time to end the vote, which it mustn't do.
        int updates = TimerUpdates();
        await cat.Until(() => TimerUpdates() > updates + 2, "left to decide");
        Assert.DoesNotContain(RoomHandleCommands.VOTE_KICK_ENDED, cat.Heard);
        // Ann did vote to kick Dan, so the list is empty only because her vote was withdrawn when
        // she was knocked out.
        Assert.Empty(cat.Classic!.KickByVotesState!.KickVotes);

        cat.Send(RoomSendCommands.VOTE_KICK, against);
        eve.Send(RoomSendCommands.VOTE_KICK, against);
        await dan.Until(() => dan.Evicted == LeaveGameReason.EVICT_KICKED, "voted out");

        int TimerUpdates() => cat.Heard.Count(command => command == RoomHandleCommands.GAME_TIMER_UPDATE);
    }

    /// <summary>
    /// Each case is another way in which the host can move on from the lobby: start the match of a
    /// mode or of an event, make the room public, or go to an event. Each of them must begin a
    /// match and send home Cat, who is still looking at the results.
    /// </summary>
    [Theory]
    [InlineData("", RoomSendCommands.START_MATCH)]
    [InlineData("EVT-MARCH", RoomSendCommands.START_MATCH)]
    [InlineData("", RoomSendCommands.UPDATE_GAME_SETTINGS)]
    [InlineData("", RoomSendCommands.GO_TO_EVENT)]
    public async Task Friends_can_stay_at_the_results_until_the_host_begins_another_match(string eventId, string command)
    {
        await using var rooms = new TestRooms(speed: 20, prepare: WithShortMatches);
        ScriptedPlayer[] players = await Task.WhenAll(new[] { "Ann", "Bob", "Cat" }.Select(rooms.SignInAsync));
        var ann = players[0];
        var bob = players[1];
        var cat = players[2];
        if (eventId.Length > 0) ann.HostGame(eventId);
        else ann.HostGame(GameMode.HIDE_N_SEEK);
        await ann.Until(() => ann.Classic is not null, "hosting");
        foreach (ScriptedPlayer friend in players[1..]) friend.Join(ann.Classic!.Code);
        await ann.Until(() => ann.Classic!.Players.Count == 3, "with friends");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await UntilPlaying(players);

        cat.Send(RoomSendCommands.CHAT, new KeyValues().PutUtf("msg", "gotcha"));
        await ann.Until(() => ann.Classic!.Chats is [{ Message: "gotcha" }], "hearing Cat");
        bob.Send(RoomSendCommands.REPLAY, new KeyValues());
        // From here on, the players see one room in different states. Bob is in the lobby and
        // leads it for now, while Ann and Cat haven't returned yet.
        await bob.Until(() => bob.Classic!.GameStatus == GameStatus.LOBBY && bob.Classic.Host?.IsMe == true, "leading those who are back");
        Assert.Equal(["Bob"], InLobby());
        // Bob is only the stand-in, so he can't kick Ann.
        bob.Send(RoomSendCommands.VOTE_KICK, new KeyValues().PutUtf("pid", TestAccounts.IdOf("Ann")));
        bob.Send(RoomSendCommands.CHAT, new KeyValues().PutUtf("msg", "hurry"));
        // The pattern allows just one message, so it fails if Cat's is still there. Bob sent his
        // vote before the message, so the vote has been handled by now, and Ann's return below
        // shows that it did nothing.
        await ann.Until(() => ann.Classic!.Chats is [{ Message: "hurry" }], "called from the lobby, with nothing left of the match");

        ann.Send(RoomSendCommands.REPLAY, new KeyValues());
        await bob.Until(() => InLobby().Length == 2, "joined by Ann");
        await ann.Until(() => ann.Classic!.Host?.IsMe == true, "leading them again");
        Assert.Equal(LeaveGameReason.NONE, cat.Evicted);
        GameSettings open = bob.Classic!.GameSettings!.Clone();
        open.IsPublic = true;
        // START_MATCH needs no data, and is covered by the last case.
        KeyValues request = command switch
        {
            RoomSendCommands.UPDATE_GAME_SETTINGS => open.ToSFS(),
            RoomSendCommands.GO_TO_EVENT => new KeyValues().PutUtf(RequestKeys.EVENT_ID, "EVT-MARCH"),
            _ => new KeyValues(),
        };
        ann.Send(command, request);
        await cat.Until(() => cat.Evicted == LeaveGameReason.CLIENT_REQUESTED_LEAVE, "too late");
        // When the command was a change of settings or GO_TO_EVENT, nobody sends START_MATCH. The
        // room has to begin by itself.
        await ann.Until(() => ann.Classic!.GameStatus == GameStatus.IN_PROGRESS, "playing again");

        // Goes by what Bob's client shows, in order of name, so the result doesn't depend on the
        // order of the seats.
        string[] InLobby() => [.. bob.Classic!.Players.Select(p => p.PlayerAvatar!.DisplayName!).Order()];
    }

    /// <summary>Ann either opens a room for friends, or joins the event from its page like players who don't know each other.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_latecomer_to_a_public_event_plays_the_next_match_only_in_a_room_opened_by_friends(bool areFriends)
    {
        await using var rooms = new TestRooms(speed: 20, prepare: WithShortMatches);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), cat = await rooms.SignInAsync("Cat");
        if (areFriends) ann.HostGame(eventId: "EVT-MARCH");
        else ann.QuickPlay("EVT-MARCH");
        await ann.Until(() => ann.Classic is not null, "in a room");
        // The room that Ann opened for friends becomes public, too.
        GameSettings open = ann.Classic!.GameSettings!.Clone();
        open.IsPublic = true;
        ann.Send(RoomSendCommands.UPDATE_GAME_SETTINGS, open.ToSFS());
        await ann.Until(() => ann.Classic!.GameStatus == GameStatus.IN_PROGRESS, "playing");

        cat.Join(ann.Classic!.Code);
        await cat.Until(() => IsWatching() == true, "watching");
        ann.Send(RoomSendCommands.REPLAY, new KeyValues());
        await ann.Until(() => ann.Classic!.GameStatus == GameStatus.LOBBY, "back in the lobby");
        // Cat asks for a seat in both cases, but gets one only in the room that was opened for
        // friends.
        cat.Send(RoomSendCommands.JOIN_GAME_AS_PLAYER, new KeyValues());
        // Ann's client has shown the lobby since the first match, so this is the second one.
        await ann.Until(() => ann.Classic!.GameStatus == GameStatus.IN_PROGRESS, "playing again");
        await cat.Until(() => cat.Classic!.GameStatus == GameStatus.IN_PROGRESS, "there, too");
        Assert.Equal(!areFriends, IsWatching());

        // Null while Cat has no room or isn't found in it. Null equals neither true nor false, so
        // the checks can't pass before she is there.
        bool? IsWatching() => cat.Classic?.FindPlayer(TestAccounts.IdOf("Cat"))?.IsSpectator;
    }

    [Fact]
    public async Task A_player_who_disconnects_during_the_countdown_enters_the_match_after_a_rejoin()
    {
        // Bob's seat is kept until he is back.
        await using var rooms = new TestRooms(speed: 10, prepare: world => world.Lobby = world.Lobby with
        {
            KeepSeat = world.Lobby.KeepSeat with { Match = 600 },
        });
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        ann.HostGame(GameMode.MURDER_MYSTERY);
        await ann.Until(() => ann.Classic is not null, "hosting");
        bob.Join(ann.Classic!.Code);
        await bob.Until(() => bob.Classic is not null, "with her");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await bob.Until(() => bob.Classic!.NextStatus is not null, "counting down");
        bob.Cut();
        await ann.Until(() => ann.Classic.GameStatus == GameStatus.MATCH_INIT, "on her way");
        // Ann alone reports that her scene has loaded. The match has to begin for her, although
        // Bob's seat is kept and he is away.
        ann.Send(RoomSendCommands.GAME_INIT, new KeyValues());
        await ann.Until(() => !rooms.Accounts.Started.IsEmpty, "playing");
        Assert.Equal([TestAccounts.IdOf("Ann")], rooms.Accounts.Started.Single().PlayerIds);

        bob = await rooms.SignInAsync("Bob");
        bob.Join(ann.Classic.Code, again: true);
        // The single entry so far didn't name Bob, so one that does must come from his return.
        await bob.Until(() => rooms.Accounts.Started.Any(match => match.PlayerIds.Contains(TestAccounts.IdOf("Bob"))), "playing too");
    }

    [Fact]
    public async Task A_friend_who_comes_in_the_last_seconds_of_the_countdown_plays()
    {
        await using var rooms = new TestRooms(speed: 3, prepare: WithShortMatches);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        ann.HostGame(GameMode.HIDE_N_SEEK);
        await ann.Until(() => ann.Classic is not null, "hosting");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        // Here the status itself has been reached. The other tests of the countdown act earlier,
        // when the next status is only announced.
        await ann.Until(() => ann.Classic!.GameStatus == GameStatus.STARTING_MATCH, "about to begin");
        bob.Join(ann.Classic!.Code);
        await bob.Until(() => bob.Classic?.GameStatus == GameStatus.IN_PROGRESS, "there when it begins");
        // Spectators aren't among the Players, so Bob plays if he finds himself there.
        Assert.Contains(bob.Classic!.Players, player => player.IsMe);
    }

    [Fact]
    public async Task A_player_can_call_one_vote_to_kick_per_match()
    {
        await using var rooms = new TestRooms(speed: 20, prepare: WithShortMatches);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ann.HostGame(GameMode.HIDE_N_SEEK);
        for (int match = 1; match <= 2; match++)
        {
            await ann.Until(() => ann.Classic?.GameStatus == GameStatus.LOBBY, "in the lobby");
            ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
            await ann.Until(() => ann.Classic!.GameStatus == GameStatus.IN_PROGRESS, "playing");
            KeyValues against = new KeyValues().PutUtf("pid", ann.Classic!.Players.First(player => !player.IsMe).Id);
            for (int call = 0; call < 2; call++) ann.Send(RoomSendCommands.VOTE_KICK, against);
            ann.Send(RoomSendCommands.REPLAY, new KeyValues());
            await ann.Until(() => ann.Classic.GameStatus == GameStatus.LOBBY, "back in the lobby");
            // Heard covers both matches, so the total must be 1 after the first and 2 after the
            // second, although Ann has sent four calls by then. The lobby comes after both calls
            // of a match, so they have been handled.
            Assert.Equal(match, ann.Heard.Count(command => command == RoomHandleCommands.VOTE_KICK_STARTED));
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task The_last_three_players_can_vote_to_kick_only_if_roles_are_open(bool areRolesOpen)
    {
        await using var rooms = new TestRooms(
            speed: 20, prepare: world => world.Modes[GameMode.HIDE_N_SEEK] = ModeEntry.Classic("hide", room => new ShortMatch(room, areRolesOpen)));
        ScriptedPlayer ann = await rooms.SignInAsync("Ann");
        ann.HostGame(GameMode.HIDE_N_SEEK);
        await ann.Until(() => ann.Classic is not null, "hosting");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await ann.Until(() => ann.Classic!.GameStatus == GameStatus.IN_PROGRESS, "playing");
        await rooms.Server.VisitRoomsAsync(room =>
        {
            // Leaves only the first three seats alive. Ann, who opened the room, and Players[1],
            // whom she accuses, have to be among them.
            foreach (ClassicSeat dead in ((ClassicRoom)room).Seats.Skip(3)) dead.IsAlive = false;
        });
        ann.Send(RoomSendCommands.VOTE_KICK, new KeyValues().PutUtf("pid", ann.Classic!.Players[1].Id));
        ann.Send(RoomSendCommands.CHAT, new KeyValues().PutUtf("msg", "out"));
        // When her chat message comes back, the room has handled her vote, too.
        await ann.Until(() => ann.Heard.Contains(RoomHandleCommands.NEW_CHAT_MESSAGE), "heard");
        Assert.Equal(areRolesOpen, ann.Heard.Contains(RoomHandleCommands.VOTE_KICK_STARTED));
    }

    /// <summary>
    /// Follows one match under the rules of BobIsHidden. Its steps must stay in order: Bob moves
    /// unseen, Ann returns and still doesn't see him, Cat finds him, he is cut off, and Dan ends
    /// the match by leaving.
    /// </summary>
    [Fact]
    public async Task The_rules_of_a_mode_decide_what_each_player_sees_and_who_has_quit()
    {
        await using var rooms = new TestRooms(
            speed: 5, prepare: world => world.Modes[GameMode.HIDE_N_SEEK] = ModeEntry.Classic("hide", room => new BobIsHidden(room)));
        ScriptedPlayer[] players = await Task.WhenAll(new[] { "Ann", "Bob", "Cat", "Dan" }.Select(rooms.SignInAsync));
        var ann = players[0];
        var bob = players[1];
        var cat = players[2];
        var dan = players[3];
        ann.HostGame((GameMode)99);
        await ann.Until(() => ann.JoinError == ErrorCode.CODE_NOT_FOUND, "refused an unknown mode");
        ann.HostGame(GameMode.HIDE_N_SEEK);
        await ann.Until(() => ann.Classic is not null, "hosting");
        foreach (ScriptedPlayer friend in players[1..]) friend.Join(ann.Classic!.Code);
        await ann.Until(() => ann.Classic!.Players.Count == 4, "with friends");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await UntilPlaying(players);

        bob.Send(RoomSendCommands.UPDATE_POSITION, new Position(3, 3, ventId: "", hiddenAtId: "", Direction.LEFT, (int)PlayerState.Walk).ToSFS());
        // Shows lets players see their own seat, so Bob is told his position while he is hidden.
        // By now the room has handled his move, before Cat makes hers. When Ann sees Cat but not
        // Bob, it isn't because his message is late.
        await bob.Until(() => XOf("Bob", bob) == 3, "told where he is himself");
        cat.Send(RoomSendCommands.UPDATE_POSITION, new Position(4, 4, ventId: "", hiddenAtId: "", Direction.LEFT, (int)PlayerState.Idle).ToSFS());
        await ann.Until(() => XOf("Cat", ann) == 4, "seeing Cat");
        ann.Cut();
        ScriptedPlayer rejoined = await rooms.SignInAsync("Ann");
        rejoined.Join(ann.Classic!.Code, again: true);
        await rejoined.Until(() => XOf("Cat", rejoined) == 4 && rejoined.Heard.Contains(RoomHandleCommands.PLAYER_MATCH_START_STATS), "back in her match");
        // The first client still holds what Ann saw before she was cut off, and the second holds
        // what the room sent on her return. Neither may know where Bob is.
        Assert.Null(XOf("Bob", ann));
        Assert.Null(XOf("Bob", rejoined));
        // BobIsHidden handles this command, and from then on shows Bob to everybody. Bob doesn't
        // move again, so the room itself has to send his last position, with the x of 3.
        cat.Send("found", new KeyValues());
        await rejoined.Until(() => XOf("Bob", rejoined) == 3, "seeing Bob, who stands still");
        // Bob last said that he was walking. The Idle that Ann must see next comes from the room,
        // not from him.
        bob.Cut();
        await rejoined.Until(
            () => rejoined.Classic!.FindPlayer(TestAccounts.IdOf("Bob")) is { AboutToBeDisconnected: true, Position.AnimationState: (byte)PlayerState.Idle },
            "told that Bob is cut off and walks no more");

        // Makes BobIsHidden report the end of the match for the players, including Bob, who is cut
        // off.
        dan.LeaveRoom();
        await rejoined.Until(() => rejoined.Heard.Contains(RoomHandleCommands.PLAYER_MATCH_END_STATS), "told the result");
        rejoined.Cut();
        foreach (string name in new[] { "Bob", "Ann" })
        {
            // Bob was away when the match ended, while Ann was told the result on the connection
            // that she has just lost. Both must receive it after they rejoin.
            ScriptedPlayer late = await rooms.SignInAsync(name);
            late.Join(ann.Classic!.Code, again: true);
            await late.Until(() => late.Heard.Contains(RoomHandleCommands.PLAYER_MATCH_END_STATS), "told it when he is back");
        }
        Assert.Equal(players.Length, rooms.Accounts.Ended.Count);
        // The array still holds Ann's first client, which was cut off. Outcomes are looked up by
        // name, so the one for her later connection is found.
        Assert.Equal([ann], players.Where(player => OutcomeOf(player).Result == MatchResult.Win));
        // Bob was cut off as well when the match ended, but that doesn't count as quitting. Dan
        // left of his own accord.
        Assert.Equal([dan], players.Where(player => OutcomeOf(player).Quit));

        // Single throws if a player has no outcome or more than one, so this also checks that
        // nobody is reported twice.
        MatchOutcome OutcomeOf(ScriptedPlayer player) => rooms.Accounts.Ended.Single(outcome => outcome.PlayerId == TestAccounts.IdOf(player.Name));

        // Null if the reader has no room, doesn't know the player, or has received no position of
        // theirs. The test takes null as the sign that somebody is hidden.
        static float? XOf(string name, ScriptedPlayer reader) => reader.Classic?.FindPlayer(TestAccounts.IdOf(name))?.Position?.GetPosX();
    }

    /// <summary>Replaces the rules of Hide &amp; Seek with a <see cref="ShortMatch"/>.</summary>
    static void WithShortMatches(RoomWorld world) =>
        world.Modes[GameMode.HIDE_N_SEEK] = ModeEntry.Classic("hide", room => new ShortMatch(room));

    /// <summary>
    /// Ends when the last of the players sees the match running. A player who has no room yet
    /// counts as not playing, since null doesn't equal the status.
    /// </summary>
    static Task UntilPlaying(ScriptedPlayer[] players) =>
        Task.WhenAll(players.Select(player => player.Until(() => player.Classic?.GameStatus == GameStatus.IN_PROGRESS, "playing")));

    /// <summary>A match in which the others don't see Bob until he is found. Once somebody leaves, it is over for everybody, and Ann has won.</summary>
    sealed class BobIsHidden(ClassicRoom room) : ClassicMatch(room)
    {
        /// <summary>
        /// Set by the first "found", and not reset. Another match gets a new object from the
        /// factory, and so begins with Bob hidden.
        /// </summary>
        bool mIsFound;

        /// <summary>
        /// Names no next status and no time, so the match goes on until somebody leaves. The report
        /// begun here is the one that Left ends for each player.
        /// </summary>
        public override void Begin()
        {
            Room.SetStatus(GameStatus.IN_PROGRESS);
            Report.Begin();
        }

        /// <summary>
        /// Decides for each pair of reader and seat. Before Bob is found, Ann doesn't see Bob, but
        /// Bob sees himself, and Ann sees Cat.
        /// </summary>
        public override bool Shows(ClassicSeat reader, ClassicSeat seat) => mIsFound || seat.Account.Name != "Bob" || reader == seat;

        /// <summary>
        /// Accepts "found" from any player and doesn't read the data, so the test can send an empty
        /// object.
        /// </summary>
        public override bool Receive(ClassicSeat sender, string command, KeyValues data)
        {
            if (command != "found") return false;
            mIsFound = true;
            return true;
        }

        public override void Left(ClassicSeat seat)
        {
            // Goes through a copy, so the loop stays valid even if the end of a player's match
            // changes the list.
            foreach (ClassicSeat player in Room.Players.ToList())
                Report.End(player, player.Account.Name == "Ann" ? MatchResult.Win : MatchResult.Loss, new Dictionary<string, int>(), secondsAlive: 1);
        }
    }

    /// <summary>A simple match that ends after a while.</summary>
    sealed class ShortMatch(ClassicRoom room, bool areRolesOpen = false) : ClassicMatch(room)
    {
        /// <summary>Seconds that the match lasts.</summary>
        const int kSeconds = 120;

        /// <summary>
        /// Closed unless a test asks for open roles, which decides whether the last three players
        /// can call a vote.
        /// </summary>
        public override bool AreRolesOpen => areRolesOpen;

        /// <summary>
        /// Uses the same number of seconds twice: for the time after which players are told that
        /// GAME_END follows, and for the call that finishes the match. If the two differed, the
        /// countdown that players see wouldn't fit the real end.
        /// </summary>
        public override void Begin()
        {
            Room.SetStatus(GameStatus.IN_PROGRESS, GameStatus.GAME_END, kSeconds);
            Room.Later.After(kSeconds, Finish);
        }

        /// <summary>Knocks out players whose task fails.</summary>
        public override bool Receive(ClassicSeat sender, string command, KeyValues data)
        {
            // The first such command is enough, and its data isn't read. This lets a test take a
            // voter out of the game without ending their connection.
            if (command == RoomSendCommands.FAIL_TASK) sender.IsAlive = false;
            return false;
        }
    }
}
