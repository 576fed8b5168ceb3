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
/// <param name="Runs">Speed while the doll sings, as a share of the fastest one.</param>
/// <param name="Carves">Seconds that the biscuit takes.</param>
/// <param name="Taps">Taps per second at the rope.</param>
/// <param name="Misses">Largest distance of a marble from its flag.</param>
/// <param name="Waits">Seconds to wait before a step on a pane that nobody has tried.</param>
sealed record Skill(double Runs, double Carves, double Taps, double Misses, double Waits)
{
    public static readonly Skill Good = new(0.8, 33, 7, 2, 3), Idle = new(0, 0, 0, 0, 0);
}

/// <summary>A player among the bots of the island, who sends what a client would.</summary>
sealed class IslandGuest
{
    const float kLineWidth = 0.3f;
    const double kSecondsBetweenLooks = 0.25;

    static readonly MapLayout sIsland = Map(nameof(GameMap.SQUID_ISLAND)), sDoll = Map("main_RLGL_Game_UI"), sMarbles = Map("MarbleGamemanager");

    readonly IslandMatch mMatch;
    readonly ClassicRoom mRoom;
    readonly Skill mSkill;
    readonly Contestant mMe;
    readonly Random mChance = new(1);
    IEnumerator<double>? mPlan;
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
            mPlan = (mMatch.IsRoaming ? Work() : Play()).GetEnumerator();
            mNext = Now;
        }
        if (Now >= mNext && mPlan.MoveNext()) mNext = Now + TimeSpan.FromSeconds(mPlan.Current);
    }

    IEnumerable<double> Play() => mMatch.Kind switch
    {
        SquidGameType.RED_LIGHT_GREEN_LIGHT => Run(),
        SquidGameType.HONEYCOMB => Carve(),
        SquidGameType.TUG_OF_WAR => Pull(),
        SquidGameType.MARBLES => Throw(),
        _ => Cross(),
    };

    /// <summary>Plays one mini-game after the other, about as fast as a practised player, and then presses the buzzer.</summary>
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
        yield return WalkTo("-1");
        while (true)
        {
            Send(RoomSendCommands.EMERGENCY_MEETING, "");
            yield return 1;
        }
    }

    double WalkTo(string id)
    {
        Vector2 from = mMe.Place, to = sIsland.Usables.First(usable => usable.TaskId == id).Box.Middle;
        mMe.Stand(to, Pose.Stands);
        return 1.3 * Vector2.Distance(from, to) / mMatch.WalkSpeed;
    }

    IEnumerable<double> Run()
    {
        DateTimeOffset began = Now;
        KeyValues[] song = Look().GetObject(Game.SQUID_DATA)!.GetObjects(SquidGameData.DOLL_DATA)!;
        float line = mMatch.StageOf(mMatch.Kind).X + sDoll.Objects.First(thing => thing.Name == "EndLine").At.X - kLineWidth;
        float step = 2 * mMatch.Rounds.Doll.Step * (float)(mSkill.Runs * RoomLoop.Step.TotalSeconds);
        while (mMe.Place.X < line)
        {
            double passed = (Now - began).TotalMilliseconds;
            KeyValues part = song.Last(part => part.GetLong(ResponseKeys.DOLL_SEQUENCE_TIME) <= passed);
            if (part.GetByte(ResponseKeys.DOLL_SEQUENCE_STATUS) == (byte)DollStatus.SINGING) mMe.Stand(mMe.Place + new Vector2(step, 0), Pose.Walks);
            yield return 0;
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
                new KeyValues(1).PutDouble(PlayerBattleRoyaleData.TAP_RATE, mSkill.Taps));
            yield return 1;
        }
    }

    IEnumerable<double> Throw()
    {
        float start = sMarbles.Marble!.Start.X - sMarbles.Objects.First(thing => thing.Name == "Throw").At.X;
        while (true)
        {
            yield return kSecondsBetweenLooks;
            KeyValues duel = Look().GetObjects(Game.TEAMS)!.First(team => team.GetText(Team.ID) == mMe.Team);
            KeyValues round = duel.GetObjects(Team.ROUNDS)![duel.GetInt(Team.CURRENT_ROUND)];
            if (round.GetObjects(RoundData.TURNS)!.LastOrDefault() is not { } turn || turn.GetText(TurnData.PLAYER_ID) != mMe.Id
                || turn.GetByte(TurnData.TURN_STATE) != (byte)TurnState.START) continue;
            yield return mMatch.Rounds.Marbles.Walk;
            double target = round.GetDouble(RoundData.TARGET_DISTANCE) + (2 * mChance.NextDouble() - 1) * mSkill.Misses;
            mMatch.Receive(mMe.Seat, RoomSendCommands.THROW_MARBLE,
                new KeyValues(2).PutDouble(TurnData.FORCE, sMarbles.Marble.ForceFor((float)target - start, 75)).PutDouble(TurnData.ANGLE, 75));
        }
    }

    /// <summary>Follows the panes that others have tried, and tries one after a while if nobody else does.</summary>
    IEnumerable<double> Cross()
    {
        const double kReturnSeconds = 1.5;
        string[] panes = Panes();
        for (int row = 0; row < panes.Length; row++)
        {
            panes = Panes();
            for (double waited = 0; panes[row] == "?" && waited < mSkill.Waits; waited += kSecondsBetweenLooks)
            {
                yield return kSecondsBetweenLooks;
                panes = Panes();
            }
            int pane = panes[row] switch { "?" => mChance.Next(2), "T" => 0, _ => 1 };
            mMatch.Receive(mMe.Seat, RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA, new KeyValues(1).PutObject(RequestKeys.CUSTOM_DATA,
                new PlayerCustomData { IsMoving = true, CellIndex = row, TileIndex = pane }.ToSFS()));
            yield return mMatch.Rounds.Glass.Jump + 0.1;
            if (Panes()[row] == (pane == 0 ? "T" : "B")) continue;
            row = -1;
            yield return mMatch.Rounds.Glass.Climbs + kReturnSeconds;
        }
        Send(RoomSendCommands.COMPLETE_TASK, "sr.gb");
    }

    string[] Panes() => Look().GetObject(Game.SQUID_DATA)!.GetTexts(SquidGameData.BRIDGE_DATA)!;

    KeyValues Look()
    {
        KeyValues state = new();
        mMatch.Describe(mMe.Seat, state);
        return state;
    }

    void Send(string command, string task) => mMatch.Receive(mMe.Seat, command, new KeyValues(1).PutUtf(RequestKeys.TASK_ID, task));

    static MapLayout Map(string name) => MapLayout.Load(GameFolders.Maps, name);
}
