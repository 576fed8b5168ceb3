using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using static Server.Tests.Rooms.ClassicScripts;
using Task = System.Threading.Tasks.Task;

namespace Server.Tests.Rooms;

public class DevilHuntTests
{
    static readonly MapLayout Mansion = MapLayout.Load(Path.Combine(GameFolders.Content, "maps"), "MANSION");

    [Fact]
    public async Task A_murderer_is_known_only_to_witnesses_until_a_meeting_ejects_the_devil()
    {
        await using var rooms = new TestRooms(speed: 10, prepare: world => TestRooms.FillOnlyTo(world, "mystery", players: 5));
        ScriptedPlayer[] players = await Gather(rooms, GameMode.MURDER_MYSTERY, "Ann", "Bob", "Cat", "Dan", "Eve");
        ScriptedPlayer devil = players.Single(p => Me(p).IsDevil);
        ScriptedPlayer[] others = [.. players.Where(p => p != devil)];
        var victim = others[0];
        var witness = others[1];
        var away = others[2];
        var fourth = others[3];
        // The innocents know neither the devil nor the tasks of others.
        foreach (ScriptedPlayer player in others)
        {
            Assert.DoesNotContain(player.Classic!.Players, other => other.IsDevil);
            Assert.DoesNotContain(player.Classic.Players, other => other.Tasks?.Count > 0 && !other.IsMe);
        }

        ScriptedPlayer guest = await rooms.SignInAsync("Fay");
        guest.Join(devil.Classic!.Code, JoinAs.SPECTATOR_ONLY);
        await guest.Until(() => guest.Classic?.Players.Count == 5, "watching");

        // Two players go to the library, from where they can't see the hall.
        await Walk(away, new Vector2(18, 9));
        await Walk(fourth, new Vector2(16, 8));
        Vector2 placeOfVictim = PlaceOf(Me(victim));
        foreach (ScriptedPlayer near in new[] { devil, witness }) await Walk(near, placeOfVictim);
        await devil.Until(() => Me(devil).TimeLeftForTimerType(TimerType.KILL_COOLDOWN) is null or 0, "ready to kill");
        // Two players are too far away to be killed, and the witness is no devil.
        foreach (ScriptedPlayer distant in new[] { away, fourth }) Send(devil, RoomSendCommands.KILL, TestAccounts.IdOf(distant.Name));
        Send(witness, RoomSendCommands.KILL, TestAccounts.IdOf(victim.Name));
        Send(devil, RoomSendCommands.KILL, TestAccounts.IdOf(victim.Name));
        await UntilAll(p => Of(p, victim).IsDead, "told of the death");
        Assert.All(players, p => Assert.Equal(1, p.Classic!.Players.Count(other => other.IsDead)));
        await guest.Until(() => Of(guest, victim).IsDead, "told of the death");
        Assert.Equal([victim, witness], others.Append(guest).Where(p => Of(p, devil).IsDevil));

        // Spectators could give away what they see, so they can't chat during the match.
        guest.Send(RoomSendCommands.CHAT, new KeyValues().PutUtf("msg", "It was " + devil.Name));

        // Only players near the body can report it.
        Send(away, RoomSendCommands.REPORT, TestAccounts.IdOf(victim.Name));
        Send(witness, RoomSendCommands.REPORT, TestAccounts.IdOf(victim.Name));
        await away.Until(() => away.Classic!.GameStatus == GameStatus.MEETING_DISCUSSION, "called to the table");
        Assert.Equal(TestAccounts.IdOf(witness.Name), away.Classic!.MeetingCalledBy);
        victim.Send(RoomSendCommands.CHAT, new KeyValues().PutUtf("msg", "boo"));
        witness.Send(RoomSendCommands.CHAT, new KeyValues().PutUtf("msg", "I saw it"));
        await UntilAll(p => HasReceived(p, "I saw it"), "hearing the witness");
        await victim.Until(() => HasReceived(victim, "boo"), "hearing himself");
        Assert.Equal([victim], players.Where(p => HasReceived(p, "boo")));
        Assert.DoesNotContain(players, p => p.Classic!.Chats!.Exists(c => c.PlayerId.Text == TestAccounts.IdOf("Fay")));

        await UntilAll(p => p.Classic!.GameStatus == GameStatus.MEETING_VOTING, "voting");
        List<string> doubts = [];
        rooms.Server.World.Disbelieved = doubts.Add;
        // On a slow connection, the report of a finished task may arrive after the meeting has begun.
        foreach (ScriptedPlayer p in others)
            p.Send(RoomSendCommands.COMPLETE_TASK, new KeyValues(capacity: 1).PutUtf(RequestKeys.TASK_ID, Me(p).Tasks!.First(t => t.Enabled).Id));
        // The dead victim's vote doesn't count. During the voting, players learn who has voted, but not for whom.
        foreach (ScriptedPlayer p in others) Send(p, RoomSendCommands.VOTE, TestAccounts.IdOf(devil.Name));
        await fourth.Until(() => fourth.Heard.Count(c => c == RoomHandleCommands.PLAYER_VOTED) == 3, "seeing who has voted");
        Assert.Empty(doubts);
        Assert.Equal("", Of(fourth, witness).VotedFor);
        Send(devil, RoomSendCommands.VOTE, "SKIP");
        await away.Until(() => away.Classic!.GameStatus == GameStatus.MEETING_EJECTION, "seeing him go");
        Assert.Equal(TestAccounts.IdOf(devil.Name), away.Classic!.Ejected);
        Assert.True(Of(away, devil).IsDevil);
        Assert.Equal(0, away.Classic.DevilsLeft);
        Assert.Equal([3, 1], away.Classic.VotingResults!.Select(v => v.Count));
        await UntilAll(p => p.Classic!.GameStatus == GameStatus.GAME_END, "told the result");
        Assert.Equal(PlayerRole.PUMBLE, away.Classic.Winner);
        Assert.Equal(others.Select(p => TestAccounts.IdOf(p.Name)).Order(),
            rooms.Accounts.Ended.Where(o => o.Result == MatchResult.Win).Select(o => o.PlayerId).Order());

        // The next match knows nothing of this one.
        foreach (ScriptedPlayer p in players) p.Send(RoomSendCommands.REPLAY, new KeyValues());
        await Begin(players);
        foreach (ScriptedPlayer p in players)
        {
            Assert.Equal(5, p.Classic!.Players.Count(other => other.IsAlive));
            Assert.Equal(0, p.Classic.CompletedTaskCount);
            Assert.Empty(p.Classic.Chats ?? []);
            Assert.Null(p.Classic.Winner);
        }

        Task UntilAll(Predicate<ScriptedPlayer> isSo, string what) => Task.WhenAll(players.Select(p => p.Until(() => isSo(p), what)));

        static bool HasReceived(ScriptedPlayer player, string message) => player.Classic!.Chats?.Exists(chat => chat.Message == message) == true;
    }

    [Fact]
    public async Task A_hunt_begins_without_waiting_for_a_friend_with_a_minimised_game()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        ann.HostGame(GameMode.MURDER_MYSTERY);
        await ann.Until(() => ann.Classic is not null, "hosting");
        bob.Join(ann.Classic!.Code);
        await bob.Until(() => bob.Classic is not null, "with her");
        bob.Send(RoomSendCommands.ACTIVE_STATUS, new KeyValues(capacity: 1).PutBool(RequestKeys.ACTIVE_STATUS, false));
        await ann.Until(() => Of(ann, bob) is { AboutToBeDisconnected: true }, "told that he looks elsewhere");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await ann.Until(() => ann.Classic.GameStatus == GameStatus.MATCH_INIT, "loading");
        ann.Send(RoomSendCommands.GAME_INIT, new KeyValues());
        await rooms.Within(seconds: 60, ann, () => ann.Classic.GameStatus == GameStatus.IN_PROGRESS, "playing");
    }

    /// <summary>
    /// Leaving while the roles are shown counts as leaving a match, so that players who dislike their role can't leave for free. The others receive the same
    /// messages, whatever the player's role was.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Leaving_while_the_roles_are_shown_counts_as_quitting_and_reveals_no_role(bool isDevil)
    {
        await using var rooms = new TestRooms(speed: 5);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        ann.HostGame(GameMode.MURDER_MYSTERY);
        await ann.Until(() => ann.Classic is not null, "hosting");
        bob.Join(ann.Classic!.Code);
        await bob.Until(() => bob.Classic is not null, "with her");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        foreach (ScriptedPlayer player in new[] { ann, bob }) await player.Until(() => player.Classic!.GameStatus == GameStatus.MATCH_INIT, "loading");
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (MysteryMatch)((ClassicRoom)room).Match!;
            // The roles are shown until Ann has left.
            match.Rules.Status["MATCH_INIT"] = 600;
            // If Ann doesn't have the role that this test needs, she swaps roles with a bot.
            Suspect suspect = match.Suspects.First(s => s.Name == "Ann");
            if (suspect.IsDevil == isDevil) return;
            Suspect bot = match.Suspects.First(s => s.IsBot && s.IsDevil == isDevil);
            var (newDevil, formerDevil) = isDevil ? (suspect, bot) : (bot, suspect);
            newDevil.TakeRoleOf(formerDevil);
        });
        foreach (ScriptedPlayer player in new[] { ann, bob }) player.Send(RoomSendCommands.GAME_INIT, new KeyValues());
        await bob.Until(() => bob.Classic!.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) > 0, "told who he is");
        ann.LeaveRoom();
        await bob.Until(() => !rooms.Accounts.Ended.IsEmpty, "done with it");
        Assert.True(rooms.Accounts.Ended.Single().Quit);
        await bob.Until(() => bob.Heard.Contains(RoomHandleCommands.GAME_FULLSTATE), "told everything anew");
    }

    [Fact]
    public async Task The_body_of_a_victim_who_leaves_stays()
    {
        await using var rooms = new TestRooms(speed: 10, prepare: world => TestRooms.FillOnlyTo(world, "mystery", players: 5));
        ScriptedPlayer[] players = await Gather(rooms, GameMode.MURDER_MYSTERY, "Ann", "Bob", "Cat", "Dan", "Eve");
        ScriptedPlayer devil = players.Single(p => Me(p).IsDevil);
        ScriptedPlayer[] others = [.. players.Where(p => p != devil)];
        var victim = others[0];
        var finder = others[1];
        Vector2 placeOfVictim = PlaceOf(Me(victim));
        foreach (ScriptedPlayer near in new[] { devil, finder }) await Walk(near, placeOfVictim);
        await devil.Until(() => Me(devil).TimeLeftForTimerType(TimerType.KILL_COOLDOWN) is null or 0, "ready to kill");
        Send(devil, RoomSendCommands.KILL, TestAccounts.IdOf(victim.Name));
        await victim.Until(() => Me(victim).IsDead, "dead");
        victim.LeaveRoom();
        await finder.Until(() => finder.Classic!.LeftPlayers?.Exists(p => p.DeadAt is not null) == true, "told where the body lies");

        Send(finder, RoomSendCommands.REPORT, TestAccounts.IdOf(victim.Name));
        await finder.Until(() => finder.Classic!.GameStatus == GameStatus.MEETING_VOTING, "voting");
        foreach (ScriptedPlayer p in others[1..]) Send(p, RoomSendCommands.VOTE, "SKIP");
        await finder.Until(() => finder.Heard.Count(c => c == RoomHandleCommands.PLAYER_VOTED) == 3, "seeing who has voted");

        // The others don't wait for the vote of a player who has minimised the game.
        devil.Send(RoomSendCommands.ACTIVE_STATUS, new KeyValues(capacity: 1).PutBool(RequestKeys.ACTIVE_STATUS, false));
        float secondsLeft = await UntilStatusEnds(finder, GameStatus.MEETING_VOTING, "told the votes");
        Assert.True(secondsLeft > 10, $"{secondsLeft} seconds were left");
        await finder.Until(() => finder.Classic!.GameStatus == GameStatus.IN_PROGRESS, "back in the house");
        Assert.DoesNotContain(finder.Classic!.LeftPlayers!, p => p.DeadAt is not null);
    }

    [Fact]
    public async Task Tasks_vents_and_sabotages_work_only_for_the_right_role_and_at_their_place()
    {
        await using var rooms = new TestRooms(speed: 10, prepare: world => TestRooms.FillOnlyTo(world, "mystery", players: 4));
        ScriptedPlayer[] players = await Gather(rooms, GameMode.MURDER_MYSTERY, "Ann", "Bob", "Cat", "Dan");
        ScriptedPlayer devil = players.Single(p => Me(p).IsDevil);
        ScriptedPlayer[] others = [.. players.Where(p => p != devil)];
        var worker = others[0];
        var idler = others[1];
        var leaver = others[2];
        int allTasks = worker.Classic!.TotalTaskCount;

        // A task counts only at its place and not too soon after its start. A devil's tasks never count.
        Protocol.Rooms.Classic.Task task = Me(worker).Tasks!.First(t => t.Enabled);
        Do(worker, task.Id);
        await Walk(worker, InFrontOf(task.Id));
        Do(worker, task.Id);
        // Between meetings, only ghosts may chat.
        worker.Send(RoomSendCommands.CHAT, new KeyValues().PutUtf("msg", "not now"));
        string faked = Me(devil).Tasks!.First(t => t.Enabled).Id;
        await Walk(devil, InFrontOf(faked));
        Do(devil, faked);
        await rooms.Seconds(5);
        worker.Send(RoomSendCommands.COMPLETE_TASK, About(task.Id));
        devil.Send(RoomSendCommands.COMPLETE_TASK, About(faked));
        await idler.Until(() => idler.Classic!.CompletedTaskCount == 1, "seeing the bar move");
        Assert.Empty(idler.Classic!.Chats ?? []);
        await worker.Until(() => Me(worker).Tasks!.Find(t => t.Id == task.Id)!.IsDone, "done with it");

        // Only devils can use vents, and can move only between connected ones. Players who didn't see the devil climb in get the last position outside.
        await Climb(idler, vent: 6);
        await rooms.Seconds(1);
        idler.Listen();
        Assert.Equal("", Me(idler).Position!.VentId);
        // In the hall, the idler can't see vent 4, but still receives the positions of players near it.
        await Walk(idler, Mansion.Walk.Nearest(new Vector2(8, -2), within: 3)!.Value);
        await Climb(devil, vent: 4);
        await devil.Until(() => Me(devil).Position!.VentId == "4", "in the vent");
        await idler.Until(() => Vector2.Distance(PlaceOf(Of(idler, devil)), PlaceOfVent(4)) < 2, "told where he was last");
        // Vent 4 leads to vent 11, but not to vent 1.
        foreach (int next in new[] { 1, 11 }) devil.Send(RoomSendCommands.UPDATE_POSITION, In(next).ToSFS());
        await devil.Until(() => Me(devil).Position!.VentId == "11", "in the next vent");
        idler.Listen();
        Assert.Equal("", Of(idler, devil).Position!.VentId);
        Assert.True(Vector2.Distance(PlaceOf(Of(idler, devil)), PlaceOfVent(4)) < 2);

        // The unfinished tasks of a player who leaves no longer count. A player who reconnects finds everything as it was.
        leaver.LeaveRoom();
        await idler.Until(() => idler.Classic!.TotalTaskCount < allTasks, "with less to do");
        worker.Cut();
        ScriptedPlayer reconnected = await rooms.SignInAsync(worker.Name);
        reconnected.Join(idler.Classic!.Code, again: true);
        await reconnected.Until(() => reconnected.Classic is not null, "back");
        Assert.Equal(PlayerRole.PUMBLE, Me(reconnected).PlayerRole);
        Assert.True(Me(reconnected).Tasks!.Find(t => t.Id == task.Id)!.IsDone);
        Assert.Equal(1, reconnected.Classic!.CompletedTaskCount);
        Assert.Equal(LeaveGameReason.CLIENT_REQUESTED_LEAVE, Of(reconnected, leaver).LeftReason);

        // Only devils can cause a sabotage, and one player alone can't repair hell's gate.
        const string kHellsGate = "S1", kRepairOfHellsGate = "SF1", kFireplace = "S3";
        idler.Send(RoomSendCommands.START_TASK, About(kFireplace));
        await devil.Until(() => devil.Classic!.TimeLeftForTimerType(TimerType.SABOTAGE_COOLDOWN) is null or 0, "ready for mischief");
        devil.Send(RoomSendCommands.START_TASK, About(kHellsGate));
        await idler.Until(() => idler.Classic!.Sabotages!.Exists(s => s.IsDone), "alarmed");
        idler.Send(RoomSendCommands.COMPLETE_TASK, About(kRepairOfHellsGate));
        await devil.Until(() => devil.Classic!.Winner == PlayerRole.DEVIL, "victorious");
        Assert.Equal(kHellsGate, idler.Classic!.Sabotages!.Single(s => s.IsDone).Id);
        Assert.Equal(1, OutcomeOf(devil).Statistics["sbtwin"]);
        Assert.True(OutcomeOf(leaver).Quit);

        // The room becomes a lobby again as soon as all connected players want another match. Disconnected players lose their seats then.
        reconnected.Send(RoomSendCommands.REPLAY, new KeyValues());
        await devil.Until(() => Of(devil, reconnected).WantsToReplay, "told who wants another match");
        reconnected.Cut();
        await devil.Until(() => Of(devil, reconnected).AboutToBeDisconnected, "told that he is away");
        foreach (ScriptedPlayer p in new[] { devil, idler }) p.Send(RoomSendCommands.REPLAY, new KeyValues());
        float secondsLeft = await UntilStatusEnds(devil, GameStatus.GAME_END, "back in the lobby");
        Assert.True(secondsLeft > 3, $"{secondsLeft} seconds were left");
        Assert.DoesNotContain(devil.Classic!.Players, p => p.Id == TestAccounts.IdOf(reconnected.Name));

        // Players who left this match aren't listed in the next one.
        ScriptedPlayer[] hostFirst = devil.Classic!.Host!.IsMe ? [devil, idler] : [idler, devil];
        await Begin(hostFirst);
        Assert.Empty(devil.Classic!.LeftPlayers ?? []);

        MatchOutcome OutcomeOf(ScriptedPlayer player) => rooms.Accounts.Ended.Single(outcome => outcome.PlayerId == TestAccounts.IdOf(player.Name));

        static KeyValues About(string task) => new KeyValues(capacity: 1).PutUtf("tid", task);

        static void Do(ScriptedPlayer player, string task)
        {
            player.Send(RoomSendCommands.START_TASK, About(task));
            player.Send(RoomSendCommands.COMPLETE_TASK, About(task));
        }

        static Vector2 InFrontOf(string task)
        {
            MapBox box = Mansion.Usables.First(u => u.TaskId == task).Box;
            return Mansion.Walk.Nearest(new Vector2(box.Middle.X, box.Y - 0.6f), within: 3)!.Value;
        }

        static async Task Climb(ScriptedPlayer player, int vent)
        {
            await Walk(player, Mansion.Walk.Nearest(PlaceOfVent(vent), within: 2)!.Value);
            player.Send(RoomSendCommands.UPDATE_POSITION, In(vent).ToSFS());
        }

        // The vents are numbered from 1.
        static Vector2 PlaceOfVent(int vent) => Mansion.Vents[vent - 1].At;

        static Position In(int vent)
        {
            const float kMouthDepth = 0.35f; // from the middle of a vent down to a figure in it
            Vector2 at = PlaceOfVent(vent);
            string id = vent.ToString(System.Globalization.CultureInfo.InvariantCulture);
            return new Position(at.X, at.Y - kMouthDepth, ventId: id, hiddenAtId: null, Direction.LEFT, (int)PlayerState.VentIn);
        }
    }

    [Fact]
    public async Task Clients_do_not_receive_positions_of_players_who_are_far_away()
    {
        await using var rooms = new TestRooms(speed: 10, prepare: world => TestRooms.FillOnlyTo(world, "mystery", players: 4));
        ScriptedPlayer[] players = await Gather(rooms, GameMode.MURDER_MYSTERY, "Ann", "Bob", "Cat", "Dan");
        ScriptedPlayer[] pumbles = [.. players.Where(p => !Me(p).IsDevil)];
        var away = pumbles[0];
        var reader = pumbles[1];
        ScriptedPlayer guest = await rooms.SignInAsync("Fay");
        guest.Join(reader.Classic!.Code, JoinAs.SPECTATOR_ONLY);
        await guest.Until(() => guest.Classic?.Players.Count == 4, "watching");
        Assert.NotEqual(Position.Nowhere, Of(reader, away).Position);

        await Walk(away, new Vector2(18, 9));
        await reader.Until(() => Position.Nowhere.Equals(Of(reader, away).Position), "without a trace of him");
        await guest.Until(() => Knows(guest), "seeing him in the library");
        reader.Cut();
        reader = await rooms.SignInAsync(reader.Name);
        reader.Join(guest.Classic!.Code, again: true);
        await reader.Until(() => reader.Classic is not null, "back");
        Assert.Equal(Position.Nowhere, Of(reader, away).Position);

        // Even if a player stands still, others receive the position as soon as they come near the player or the doll's house.
        await Walk(reader, new Vector2(8, -2));
        await reader.Until(() => Knows(reader), "near him");
        MapBox house = Mansion.Usables.First(thing => thing.Kind == "ADMIN").Box;
        await Walk(reader, Mansion.Walk.Nearest(new Vector2(-20, -7), within: 3)!.Value);
        await reader.Until(() => Position.Nowhere.Equals(Of(reader, away).Position), "far from him");
        await Walk(reader, Mansion.Walk.Nearest(new Vector2(house.Middle.X, house.Y - 0.6f), within: 3)!.Value);
        await reader.Until(() => Knows(reader), "seeing the whole house");

        bool Knows(ScriptedPlayer player) => Me(away).Position!.Equals(Of(player, away).Position);
    }

    [Fact]
    public async Task A_player_whose_step_is_refused_receives_the_old_position()
    {
        await using var rooms = new TestRooms(speed: 10, prepare: TestRooms.WithGoodLines);
        ScriptedPlayer ann = (await Gather(rooms, GameMode.MURDER_MYSTERY, "Ann", "Bob"))[0];
        Position before = Me(ann).Position!;
        var tooFar = new Position(before.GetPosX() + 20, before.GetPosY(), ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Walk);
        ann.Send(RoomSendCommands.UPDATE_POSITION, tooFar.ToSFS());
        // The server may answer with the same position as before, but each position that arrives is a new object.
        await ann.Until(() => !ReferenceEquals(before, Me(ann).Position), "answered");
        // The server may have moved her as far as she can have walked by now.
        Assert.InRange(Me(ann).Position!.GetPosX() - before.GetPosX(), 0, 10);
    }

    [Fact]
    public async Task No_message_to_a_pumbles_client_reveals_an_undiscovered_devil()
    {
        for (int seed = 1; ; seed++)
        {
            await using var rooms = new TestRooms(speed: 40, seed);
            ScriptedPlayer ann = await rooms.SignInAsync("Ann");
            var leaks = new List<string>();
            ann.BeforeMessage = (command, data) => leaks.AddRange(Revealed(ann, command, data));
            ann.QuickPlay(GameMode.MURDER_MYSTERY);
            await ann.Until(() => ann.Classic?.GameStatus == GameStatus.MATCH_INIT, "loading");
            if (Me(ann).IsDevil) continue;
            ann.Send(RoomSendCommands.GAME_INIT, new KeyValues());
            await ann.Until(() => ann.Classic!.GameStatus == GameStatus.GAME_END, "at the end", seconds: 120);
            // At the end, everybody knows both devils.
            Assert.Equal(2, ann.Classic!.PlayersInclGameEnd!.Count(p => p.IsDevil));
            Assert.Empty(leaks);
            // If the match has ended before anybody was killed, another one is played.
            if (ann.Heard.Contains(RoomHandleCommands.PLAYER_KILLED)) return;
        }
    }

    /// <summary>Waits until the room no longer has this status. Returns how many seconds it could still have lasted.</summary>
    static async Task<float> UntilStatusEnds(ScriptedPlayer player, GameStatus status, string what)
    {
        float secondsLeft = 0;
        await player.Until(() =>
        {
            if (player.Classic!.GameStatus != status) return true;
            // The time is noted at each look, since the next status has a countdown of its own.
            secondsLeft = player.Classic.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? secondsLeft;
            return false;
        }, what);
        return secondsLeft;
    }

    /// <summary>Lists what a message reveals that the reader mustn't know yet.</summary>
    static IEnumerable<string> Revealed(ScriptedPlayer reader, string command, KeyValues data)
    {
        if (data.GetObject("game") is not { } game || reader.Classic is null || Me(reader) is not { } me) yield break;
        if (game.GetByte(Game.GAME_STATUS) == (byte)GameStatus.GAME_END) yield break;
        foreach (KeyValues player in game.GetObjects(Game.PLAYERS) ?? [])
        {
            Player? other = reader.Classic.PlayersInclGameEnd!.Find(p => p.SfsPlayerId == player.GetByte(Player.SFS_PLAYER_ID));
            if (other is null || other.IsMe) continue;
            bool isEjected = game.GetText(Game.EJECTED) == other.Id;
            bool isEliminatedInMaze = game.GetObject(Game.MAZE_STATE)?.GetText(MazeState.PLAYER_ID) == other.Id;
            bool isShownToGhosts = me.IsDead && command != RoomHandleCommands.GAME_POSITIONS_UPDATED;
            bool isKnown = other.IsDevil || isEjected || isEliminatedInMaze || isShownToGhosts || AreNear(me, other);
            bool isShownAsDevil = player.GetByte(Player.ROLE) == (byte)PlayerRole.DEVIL;
            if (isShownAsDevil && !isKnown) yield return command + " tells that a devil is one";
            bool isShownInVent = player.GetObject(Player.POSITION)?.GetText(Position.VENT_ID) is { Length: > 0 };
            if (isShownInVent && !isKnown) yield return command + " tells who is in a vent";
            if (player.Has(Player.TASKS) || player.Has(Player.TIMERS)) yield return command + " tells what another has to do";
        }
        if (command != RoomHandleCommands.PLAYER_KILLED) yield break;
        // The message also shows the killer to readers who may know that this player is a devil.
        string? killer = data.GetObject("evd")!.GetText("pid");
        bool isOnlyVictimShown = game.GetObjects(Game.PLAYERS) is { Length: 1 };
        if (killer?.Length > 0 && isOnlyVictimShown) yield return "names the killer " + killer;
    }

    static Vector2 PlaceOf(Player player) => new(player.Position!.GetPosX(), player.Position.GetPosY());

    /// <summary>Whether two players are so near that at least one of them may see the other.</summary>
    static bool AreNear(Player one, Player other)
    {
        if (one.Position is not { } at || other.Position is not { } there) return false;
        return Vector2.Distance(new(at.GetPosX(), at.GetPosY()), new(there.GetPosX(), there.GetPosY())) < 12;
    }

    static void Send(ScriptedPlayer player, string command, string whom) => player.Send(command, new KeyValues(capacity: 1).PutUtf("pid", whom));

    static Task Walk(ScriptedPlayer player, Vector2 to) => ClassicScripts.Walk(player, Mansion, to);
}
