/*
 * Plays scripted matches of three modes step by step and journals them. `Begin` from the base
 * class comes first, since it creates the staged room, names the players and opens the journal
 * that the other helpers need. After that, a deed usually waits with `Until` for the rule that
 * permits it, puts the players in reach and sends the command a client would send. Deeds wrapped
 * in `Step` get an entry of their own, while `PutAt` and `Run` outside a step just prepare the
 * next one. `mJournal.Close` ends every test.
 */
using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Hide;
using Server.Rooms.Deduction.Prison;

namespace Server.Tests.Rooms;

/// <summary>
/// Compares matches with hidden roles in the mansion and the prison with the recorded ones: how each step changes the players' state, and what they receive.
/// Players do only what the test says.
/// </summary>
public sealed class HiddenRolesJournalTests : HiddenRolesStory
{
    /// <summary>
    /// Plays two rounds of pipes, sabotage, murder and meeting, then a bell without votes, a maze
    /// and the last kill. The order uses up the cast: Cat and Eve are murdered, Ben is voted for in
    /// the second round, Fay fails in the maze, and Guy has to live until the end to be the last
    /// victim.
    /// </summary>
    [Theory]
    [InlineData("mansion", GameMap.MANSION, "S3", "SF3")]
    [InlineData("mansion-prison", GameMap.PRISON, "JBS3", "JBSF3")]
    public void Each_step_of_Devil_Hunt_has_the_recorded_effects(string journal, GameMap map, string lights, string repair)
    {
        var match = (MysteryMatch)Begin(journal, GameMode.MURDER_MYSTERY, map, () => mStaged.Match is MysteryMatch { IsOpen: true });
        // The first round ends with skipped votes, because Ben is still needed in the second one
        // to accuse Guy and mend the lights. Ann and Don have parts in both rounds, so neither can
        // be a victim here.
        foreach (var (victim, vote) in new[] { ("Cat", Meeting.kSkip), ("Eve", The("Ben").Id) })
        {
            MapVent vent = match.Map.Vents[3];
            PutAt("Dev", vent.At);
            Step("Dev slips into a pipe", () => Move("Dev", Inside(vent)));
            Pass(5);
            // Each entry of To begins with the id of another vent.
            int nextId = vent.To[0][0];
            // `To` holds ids, not indexes into `Vents`, so the neighbour has to be looked up by
            // its id.
            MapVent next = match.Map.Vents.First(other => other.Id == nextId);
            Step("he crawls on to the next lid", () => Move("Dev", Inside(next)));
            Pass(1);
            Step("he is out again", () => Move("Dev", Outside(next)));
            Step("Ann looks at the map of the house", () =>
            {
                PutAt("Ann", InFrontOf(match.Tasks.Things.First(thing => thing.Kind == "ADMIN")));
                Run(1);
            });
            Work("Ann");
            // A player can start only one vote in a match, so Ben starts the second.
            SpareGuy(victim == "Cat" ? ["Ann", "Ben"] : ["Ben", "Ann"]);
            Step("Dev puts out the lights", () =>
            {
                // In the second round the lights can't go out again until the match permits
                // another sabotage, hence the wait before the command.
                mStaged.Until(() => match.Sabotages.MayBegin);
                Send("Dev", RoomSendCommands.START_TASK, lights);
            });
            Step("Ann rings the bell in the dark", Ring);
            Step("Ben mends them", () =>
            {
                // `repair` is the id of the mending task, which differs from the sabotage id in
                // `lights`: "S3" is mended with "SF3" in the mansion, "JBS3" with "JBSF3" in the
                // prison.
                PutAt("Ben", InFrontOf(match.Tasks.PlacesOf(repair).First()));
                Send("Ben", RoomSendCommands.START_TASK, repair);
                Run(12);
                Send("Ben", RoomSendCommands.COMPLETE_TASK, repair);
            });
            Step($"Dev kills {victim} before Don's eyes", () =>
            {
                // Waits before moving anybody, so that the kill follows at once when the three
                // stand together.
                mStaged.Until(() => match.CanKill(The("Dev"), The(victim)));
                Vector2 kitchen = match.Map.Rooms.First(room => room.Name == "KITCHEN").Icons;
                // One shared point puts the victim within Dev's reach and makes Don a witness. Don
                // isn't moved afterwards, so he can report the body from there.
                foreach (string name in (string[])["Dev", victim, "Don"]) PutAt(name, kitchen);
                Send("Dev", RoomSendCommands.KILL, The(victim).Id);
            });
            Pass(4);
            Step("the living and the dead talk", mClients.Talk);
            Step("Don reports it", () => Send("Don", RoomSendCommands.REPORT, The(victim).Id));
            Step("they talk at the table", () =>
            {
                mStaged.Until(() => mStaged.Room.Status == GameStatus.MEETING_DISCUSSION);
                mClients.Talk();
            });
            Step("all vote", () =>
            {
                mStaged.Until(() => mStaged.Room.Status == GameStatus.MEETING_VOTING);
                // Votes are sent from a copy of the list, so a change to the living during the
                // voting can't disturb the loop. Everybody gives the same vote, which in the
                // second round includes Ben voting for himself.
                foreach (Suspect voter in match.Living.ToList()) Send(voter.Name, RoomSendCommands.VOTE, vote);
            });
            Step("the votes are told", () => mStaged.Until(() => mStaged.Room.Status == GameStatus.MEETING_EJECTION));
            Step("they are back in the house", () => mStaged.Until(() => match.IsOpen));
            // Measures a living player, a devil and the player just killed, so that differences
            // between their speeds show up in the journal.
            RecordSpeeds("Ann", "Dev", victim);
        }
        Step("Ann rings the bell", Ring);
        // No vote is sent, so the meeting has to run out by itself before the match is open again.
        Step("nobody votes", () => mStaged.Until(() => match.IsOpen));
        Step("Dot sends them into the maze", () =>
        {
            mStaged.Until(() => match.Maze.MayBegin);
            Send("Dot", RoomSendCommands.START_MAZE);
            mStaged.Until(() => match.Maze.HasStarted);
        });
        // Fay stays in the maze, and is ejected.
        foreach (Suspect racer in match.Living.Where(racer => racer.Name != "Fay").ToList()) Step($"{racer.Name} is through", () => Finish(racer));
        Step("the maze is over", () => mStaged.Until(() => !match.Maze.IsRunning));
        Step("Dot kills Guy, and they are too few", () =>
        {
            mStaged.Until(() => match.CanKill(The("Dot"), The("Guy")));
            PutAt("Dot", The("Guy").Place);
            Send("Dot", RoomSendCommands.KILL, The("Guy").Id);
            mStaged.Until(() => match.HasEnded);
        });
        mJournal.Close();

        // A player in a pipe is described by the vent's id together with the state `VentIn`.
        // `Outside` keeps the same spot but drops the id, which is how the player climbs out.
        static Position Inside(MapVent vent) =>
            new(vent.At.X, vent.At.Y, ventId: $"{vent.Id}", hiddenAtId: null, Direction.LEFT, (int)PlayerState.VentIn);

        static Position Outside(MapVent vent) => new(vent.At.X, vent.At.Y, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Idle);
    }

    /// <summary>Lets two players vote to kick Guy, and all others vote against it.</summary>
    void SpareGuy(string[] accusers)
    {
        Step($"{accusers[0]} and {accusers[1]} want Guy to go", () => Vote(accusers, The("Guy").Id));
        // Taken from the living at this moment: in the second round Cat is dead and isn't asked.
        // Guy himself doesn't vote.
        string[] others = [.. mStaged.Match.Living.Select(other => other.Name).Except([.. accusers, "Guy"])];
        Step("the others don't", () => Vote(others, Player.SKIP));

        void Vote(IEnumerable<string> names, string whom)
        {
            // Votes to kick go through the room with the player's visitor, unlike the commands of
            // `Send`, which go straight to the match.
            foreach (string name in names)
                mStaged.Room.Receive(The(name).Seat.Visitor!, RoomSendCommands.VOTE_KICK, new KeyValues(capacity: 1).PutUtf(RequestKeys.PLAYER_ID, whom));
        }
    }

    /// <summary>
    /// Breaks and mends every kind in turn. The next `Break` waits until a sabotage may begin
    /// again, so the script moves on when the match allows it. The last sabotage is left alone, and
    /// the test then waits for the match to end.
    /// </summary>
    [Theory]
    [InlineData(GameMap.MANSION)]
    [InlineData(GameMap.PRISON)]
    public void Every_sabotage_can_be_repaired_or_wins_the_match_for_the_devils(GameMap map)
    {
        // Gives each map a journal of its own, such as "sabotages-mansion".
        string journal = $"sabotages-{map}".ToLowerInvariant();
        var match = (MysteryMatch)Begin(journal, GameMode.MURDER_MYSTERY, map, () => mStaged.Match is MysteryMatch { IsOpen: true });
        string[] kinds = [.. match.Sabotages.Kinds];
        // After all kinds, the second one comes again, to see whether it can be repaired twice.
        foreach (string kind in kinds.Append(kinds[1]))
        {
            Break(kind);
            Pass(10);
            TaskRoomData[] spots = [.. match.Sabotages.SpotsOf(kind)];
            // `Zip` stops at the shorter list: with one spot Ann goes alone, with two Ben takes
            // the second.
            foreach (var (mender, spot) in new[] { "Ann", "Ben" }.Zip(spots))
            {
                Step($"{mender} goes there", () =>
                {
                    PutAt(mender, InFrontOf(spot));
                    // Some sabotages end when two players hold two spots at the same time. The others are repaired like a task.
                    if (match.Sabotages.NeedsTwo) match.Change(The(mender), custom => custom.TouchDownLocation = spot.LocationId!);
                    else Send(mender, RoomSendCommands.START_TASK, spot.TaskId);
                    Run(8);
                    Send(mender, RoomSendCommands.COMPLETE_TASK, spot.TaskId);
                });
            }
            // Both let go only after the loop over the spots. Ann therefore still holds hers while
            // Ben touches his, which a sabotage for two needs, and no touch is carried over into
            // the next one.
            foreach (string mender in (string[])["Ann", "Ben"]) match.Change(The(mender), custom => custom.TouchDownLocation = "");
        }
        Break(kinds[0]);
        Step("nobody comes", () => mStaged.Until(() => match.HasEnded));
        mJournal.Close();

        void Break(string kind) => Step($"Dev breaks {kind}", () =>
        {
            mStaged.Until(() => match.Sabotages.MayBegin);
            Send("Dev", RoomSendCommands.START_TASK, kind);
        });
    }

    /// <summary>
    /// Both rounds use the same hiding place, so it has to be empty before the next player enters.
    /// Ben is forced out in the first round and leaves by himself in the second. Cat and Don are
    /// caught in turn, since a caught player can't serve as the victim twice.
    /// </summary>
    [Theory]
    [InlineData("hiding", GameMap.MANSION)]
    [InlineData("hiding-prison", GameMap.PRISON)]
    public void Each_step_of_Hide_and_Seek_has_the_recorded_effects(string journal, GameMap map)
    {
        var match = (HideMatch)Begin(journal, GameMode.HIDE_N_SEEK, map, () => mStaged.Match.IsRunning);
        HidingPlace place = match.Places.All[0];
        RecordSpeeds("Ann", "Dev");
        Step("the seekers have counted", () => mStaged.Until(() => !match.Devils.Any(match.Rests)));
        for (int round = 1; round <= 2; round++)
        {
            Work("Ann");
            Step("Ben hides far from Dev", () =>
            {
                // Sends Dev back to his start, because the previous round left him at the exit of
                // this very place.
                PutAt("Dev", match.StartOf(The("Dev")));
                PutAt("Ben", place.Exit);
                Move("Ben", AnimationType.HIDDEN_IN);
            });
            if (round == 1) Step("he has to get out", () => mStaged.Until(() => place.Occupant is null));
            else Step("he gets out by himself", () => Move("Ben", AnimationType.HIDDEN_OUT));
            Step("he may hide again", () => mStaged.Until(() => match.Places.MayHide(The("Ben"))));
            string found = round == 1 ? "Cat" : "Don";
            Step($"{found} hides", () =>
            {
                PutAt(found, place.Exit);
                Move(found, AnimationType.HIDDEN_IN);
            });
            Step("Dev looks in", () =>
            {
                PutAt("Dev", place.Exit);
                Move("Dev", AnimationType.SEARCHING);
            });
            Step("and catches whom he finds", () => Send("Dev", RoomSendCommands.KILL, The(found).Id));
            Pass(8);
            RecordSpeeds("Ann", "Dev", found);
        }
        Step("the time is up", () => mStaged.Until(() => match.HasEnded));
        mJournal.Close();

        // Hides the base class's `Move` within this test: hiding, leaving and searching are
        // reported as animations, not positions. `VentId` carries the id of the hiding place.
        void Move(string name, AnimationType type) => match.Receive(The(name).Seat, RoomSendCommands.RELAY_ANIMATION,
            new AnimationData { Type = type, PlayerId = new(The(name).Id), VentId = place.Id }.ToSFS());
    }

    /// <summary>
    /// Locks up three robbers and gets them out by two ways, twice: Ann releases Ben and Don, while
    /// Cat relies on the race. Ann stays free throughout to do the releasing.
    /// </summary>
    [Fact]
    public void Each_step_of_Jailbreak_has_the_recorded_effects()
    {
        var match = (CopsMatch)Begin("prison", GameMode.COPS_N_ROBBERS, GameMap.PRISON, () => mStaged.Match.IsRunning);
        Vector2 yard = match.Map.Spawns["mCentreObject"][0];
        for (int round = 1; round <= 2; round++)
        {
            Work("Ann");
            foreach (string robber in (string[])["Ben", "Cat", "Don"])
            {
                Step($"Dev locks {robber} up", () =>
                {
                    // A capture puts both sides out of reach for a moment, so Dev has to be ready
                    // again as well as the next robber.
                    mStaged.Until(() => IsReady("Dev") && IsReady(robber));
                    foreach (string name in (string[])["Dev", robber]) PutAt(name, yard);
                    Send("Dev", RoomSendCommands.CAPTURE, The(robber).Id);
                });
                Pass(3);
            }
            PutAt("Dev", match.StartOf(The("Dev")));
            RecordSpeeds("Ann", "Ben", "Dev");
            Step("Ann lets Ben out", () =>
            {
                mStaged.Until(() => IsReady("Ben"));
                PutAt("Ann", The("Ben").Place);
                Send("Ann", RoomSendCommands.RELEASE, The("Ben").Id);
            });
            Step("Cat steps onto the trapdoor and off again", () =>
            {
                // Matters most in the second round, when the maze has already been used and has to
                // become available again.
                mStaged.Until(() => match.Maze.Status == MazeStatus.AVAILABLE);
                PutAt("Cat", match.Map.MazeDoor!.Box.Middle);
                Send("Cat", RoomSendCommands.START_MAZE);
                // Leaving at once takes Cat off the trapdoor, so the race below starts from two
                // fresh entries.
                Send("Cat", RoomSendCommands.LEAVE_MAZE);
            });
            Step("both step onto it", () =>
            {
                foreach (string racer in (string[])["Cat", "Don"])
                {
                    PutAt(racer, match.Map.MazeDoor!.Box.Middle);
                    Send(racer, RoomSendCommands.START_MAZE);
                }
            });
            Step("they race", () => mStaged.Until(() => match.Maze.HasStarted));
            Step("Cat is the first", () => Finish(The("Cat")));
            // Don doesn't finish, so the race has to end without him. Ann then releases him in the
            // next step.
            Step("the race is over", () => mStaged.Until(() => !match.Maze.IsRunning));
            Step("Ann lets Don out, too", () =>
            {
                mStaged.Until(() => IsReady("Don"));
                PutAt("Ann", The("Don").Place);
                Send("Ann", RoomSendCommands.RELEASE, The("Don").Id);
            });
        }
        Step("the prison is locked down", () => mStaged.Until(() => match.HasEnded));
        mJournal.Close();

        // False for a moment after the player has captured somebody, or was captured or freed.
        bool IsReady(string name) => match.Of(The(name)).OutOfReachUntil == default;
    }
}
