using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Squid;
using Server.Rooms.Squid.Island;

namespace Server.Tests.Rooms;

/// <summary>How well somebody plays on the island.</summary>
/// <param name="Runs">Speed while the doll sings, as a share of the highest possible one.</param>
/// <param name="Carves">Seconds that the biscuit takes.</param>
/// <param name="Taps">Taps per second at the rope.</param>
/// <param name="Misses">Largest distance by which a marble misses its flag.</param>
/// <param name="Waits">Seconds to wait before a step on a pane that nobody has tried.</param>
sealed record Skill(double Runs, double Carves, double Taps, double Misses, double Waits)
{
    public static readonly Skill Good = new(Runs: 0.8, Carves: 33, Taps: 7, Misses: 2, Waits: 3);
    public static readonly Skill Idle = new(Runs: 0, Carves: 0, Taps: 0, Misses: 0, Waits: 0);
}

/// <summary>A player among the bots of the island, who sends what a client would.</summary>
sealed class IslandGuest
{
    /// <summary>Distance to the finish line within which the room counts a player as having reached it.</summary>
    const float kFinishTolerance = 0.3f;

    const double kSecondsBetweenLooks = 0.25;

    static readonly MapLayout sIsland = Map(nameof(GameMap.SQUID_ISLAND)), sDoll = Map("main_RLGL_Game_UI"), sMarbles = Map("MarbleGamemanager");

    readonly IslandMatch mMatch;
    readonly ClassicRoom mRoom;
    readonly Skill mSkill;
    readonly Contestant mMe;
    readonly Random mChance = new(1);

    /// <summary>The player's actions in order. Each returns the seconds until the next one.</summary>
    IEnumerator<double>? mPlan;

    /// <summary>When the next step of the plan is due.</summary>
    DateTimeOffset mNext;

    public IslandGuest(IslandMatch match, ClassicRoom room, Skill skill)
    {
        mMatch = match;
        mRoom = room;
        mSkill = skill;
        mMe = match.Present.First();
        mMe.Seat.IsBot = false;
    }

    public IslandSquad Squad => mMatch.SquadOf(mMe);
    DateTimeOffset Now => mRoom.World.Now;
    bool IsPlaying => mMatch.IsRoaming || mRoom.Status == GameStatus.IN_PROGRESS;

    public void Step()
    {
        if (mSkill == Skill.Idle) return;
        if (!IsPlaying)
        {
            mPlan = null;
            return;
        }
        if (mPlan is null)
        {
            IEnumerable<double> plan = mMatch.IsRoaming ? Work() : Play();
            mPlan = plan.GetEnumerator();
            mNext = Now;
        }
        if (Now < mNext) return;
        if (mPlan.MoveNext()) mNext = Now + TimeSpan.FromSeconds(mPlan.Current);
    }

    IEnumerable<double> Play() => mMatch.Kind switch
    {
        SquidGameType.RED_LIGHT_GREEN_LIGHT => Run(),
        SquidGameType.HONEYCOMB => Carve(),
        SquidGameType.TUG_OF_WAR => Pull(),
        SquidGameType.MARBLES => Throw(),
        _ => Cross(),
    };

    /// <summary>Plays one mini-game after the other, about as fast as a practised player, and then presses the buzzer until it works.</summary>
    IEnumerable<double> Work()
    {
        const double kPlaySeconds = 18, kReadSeconds = 2;
        while (Squad.Tasks.Find(task => task is { IsGame: true, IsDone: false }) is { } task)
        {
            yield return kReadSeconds + WalkTo(task.Id);
            Send(RoomSendCommands.START_TASK, task.Id);
            yield return kPlaySeconds;
            Send(RoomSendCommands.COMPLETE_TASK, task.Id);
        }
        yield return WalkTo(TaskRoomData.kBell);
        while (true)
        {
            Send(RoomSendCommands.EMERGENCY_MEETING, "");
            yield return 1;
        }
    }

    /// <summary>Moves the player to a task at once, and returns the seconds that the walk would have taken.</summary>
    double WalkTo(string id)
    {
        // Ways on the island are longer than the straight line by about this factor.
        const double kDetour = 1.3;
        Vector2 from = mMe.Place;
        Vector2 to = sIsland.Usables.First(usable => usable.TaskId == id).Box.Middle;
        mMe.Stand(to, Pose.Stands);
        return kDetour * Vector2.Distance(from, to) / mMatch.WalkSpeed;
    }

    IEnumerable<double> Run()
    {
        DateTimeOffset began = Now;
        KeyValues[] song = Look().GetObject(Game.SQUID_DATA)!.GetObjects(SquidGameData.DOLL_DATA)!;
        float line = mMatch.StageOf(mMatch.Kind).X + sDoll.Objects.First(thing => thing.Name == "EndLine").At.X - kFinishTolerance;
        // Each tap makes a step that takes a second and slows down evenly. So a player who keeps tapping runs at twice the average speed of a step.
        float highestSpeed = 2 * mMatch.Rounds.Doll.Step;
        float distancePerRoomStep = highestSpeed * (float)(mSkill.Runs * RoomLoop.Step.TotalSeconds);
        while (mMe.Place.X < line)
        {
            double passed = (Now - began).TotalMilliseconds;
            KeyValues part = song.Last(part => part.GetLong(ResponseKeys.DOLL_SEQUENCE_TIME) <= passed);
            bool isSinging = part.GetByte(ResponseKeys.DOLL_SEQUENCE_STATUS) == (byte)DollStatus.SINGING;
            if (isSinging) mMe.Stand(mMe.Place + new Vector2(distancePerRoomStep, 0), Pose.Walks);
            yield return 0; // until the room's next step
        }
        Send(RoomSendCommands.COMPLETE_TASK, "sr.rg");
    }

    IEnumerable<double> Carve()
    {
        yield return mSkill.Carves;
        Send(RoomSendCommands.COMPLETE_TASK, "sr.hc");
    }

    IEnumerable<double> Pull()
    {
        while (true)
        {
            mMatch.Receive(mMe.Seat, RoomSendCommands.UPDATE_PLAYER_BATTLE_ROYALE_DATA,
                new KeyValues(capacity: 1).PutDouble(PlayerBattleRoyaleData.TAP_RATE, mSkill.Taps));
            yield return 1;
        }
    }

    IEnumerable<double> Throw()
    {
        const double kAngle = 75;
        float startDistance = sMarbles.Marble!.Start.X - sMarbles.Objects.First(thing => thing.Name == "Throw").At.X;
        while (true)
        {
            yield return kSecondsBetweenLooks;
            KeyValues duel = Look().GetObjects(Game.TEAMS)!.First(team => team.GetText(Team.ID) == mMe.Team);
            KeyValues round = duel.GetObjects(Team.ROUNDS)![duel.GetInt(Team.CURRENT_ROUND)];
            KeyValues? turn = round.GetObjects(RoundData.TURNS)!.LastOrDefault();
            bool isMyTurn = turn is not null && turn.GetText(TurnData.PLAYER_ID) == mMe.Id
                && turn.GetByte(TurnData.TURN_STATE) == (byte)TurnState.START;
            if (!isMyTurn) continue;
            // After this time, the player can aim.
            yield return mMatch.Rounds.Marbles.Walk;
            double miss = (2 * mChance.NextDouble() - 1) * mSkill.Misses;
            double target = round.GetDouble(RoundData.TARGET_DISTANCE) + miss;
            float rollDistance = (float)target - startDistance;
            double force = sMarbles.Marble.ForceFor(rollDistance, kAngle);
            mMatch.Receive(mMe.Seat, RoomSendCommands.THROW_MARBLE,
                new KeyValues(capacity: 2).PutDouble(TurnData.FORCE, force).PutDouble(TurnData.ANGLE, kAngle));
        }
    }

    /// <summary>Follows the panes that others have tried, and tries one after a while if nobody else does.</summary>
    IEnumerable<double> Cross()
    {
        const double kReturnSeconds = 1.5;
        const int kTop = 0, kBottom = 1;
        string[] panes = Panes();
        int row = 0;
        while (row < panes.Length)
        {
            panes = Panes();
            for (double waited = 0; panes[row] == "?" && waited < mSkill.Waits; waited += kSecondsBetweenLooks)
            {
                yield return kSecondsBetweenLooks;
                panes = Panes();
            }
            int pane = panes[row] switch { "?" => mChance.Next(2), "T" => kTop, _ => kBottom };
            var jump = new PlayerCustomData { IsMoving = true, CellIndex = row, TileIndex = pane };
            mMatch.Receive(mMe.Seat, RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA, new KeyValues(capacity: 1).PutObject(RequestKeys.CUSTOM_DATA, jump.ToSFS()));
            // A little longer than the jump, so that the room has decided whether the pane holds.
            yield return mMatch.Rounds.Glass.Jump + 0.1;
            string chosen = pane == kTop ? "T" : "B";
            if (Panes()[row] == chosen)
            {
                row++;
                continue;
            }
            // The pane has broken, so the player begins again at the first row.
            row = 0;
            yield return mMatch.Rounds.Glass.Climbs + kReturnSeconds;
        }
        Send(RoomSendCommands.COMPLETE_TASK, "sr.gb");
    }

    /// <summary>Returns which pane of each row holds: "T" for the top one, "B" for the bottom one, "?" if the players can't know it yet.</summary>
    string[] Panes() => Look().GetObject(Game.SQUID_DATA)!.GetTexts(SquidGameData.BRIDGE_DATA)!;

    /// <summary>Returns what the player's client knows about the round.</summary>
    KeyValues Look()
    {
        KeyValues state = new();
        mMatch.Describe(mMe.Seat, state);
        return state;
    }

    /// <param name="task">Id of a task on the island, or of a game such as "sr.hc" for the biscuit; empty if the command is about none.</param>
    void Send(string command, string task) => mMatch.Receive(mMe.Seat, command, new KeyValues(capacity: 1).PutUtf(RequestKeys.TASK_ID, task));

    static MapLayout Map(string name) => MapLayout.Load(GameFolders.Maps, name);
}
