using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>
/// A bridge of glass: of each pair of panes one holds. Only who has seen somebody stand or fall there knows which.
/// Whoever waits for that may come too late: not all may cross.
/// </summary>
public sealed class GlassRound : Round
{
    const int kTop = 0;

    /// <summary>His program may be this much ahead of the room.</summary>
    const double kEarly = 0.35;
    const float kNear = 2.2f;

    readonly bool[] mTopHolds;
    readonly bool[] mWhole;

    /// <summary>Somebody has stood there for all to see.</summary>
    readonly bool[] mIsProven;
    readonly Dictionary<Contestant, Crossing> mCrossings;
    readonly int mLeftBehind;

    public GlassRound(IRoundHost host, IEnumerable<Contestant> players) : base(host, players, SquidGameType.GLASS_BRIDGE)
    {
        int rows = Stage.Cells.Length;
        mTopHolds = [.. Enumerable.Range(0, rows).Select(_ => Chance.Next(2) == 0)];
        mWhole = [.. Enumerable.Repeat(true, 2 * rows)];
        mIsProven = new bool[rows];
        mCrossings = Players.ToDictionary(p => p, _ => new Crossing());
        int riddles = Math.Clamp(Players.Count - Rules.Spared, Rules.Least, rows - 1);
        mLeftBehind = Math.Min((int)Math.Round(Players.Count * Rules.LeftBehind), Players.Count - 1);
        // nobody is out with his first step
        var riddled = Enumerable.Range(1, rows - 1).OrderBy(_ => Chance.Next()).Take(riddles).ToHashSet();
        foreach (int row in Enumerable.Range(0, rows))
            if (!riddled.Contains(row)) mWhole[PaneOf(row, !mTopHolds[row])] = false;
    }

    /// <summary>Of each pair: whether the upper pane holds. Never for a program.</summary>
    public IReadOnlyList<bool> TopHolds => mTopHolds;

    /// <summary>The last one stays behind, however many have fallen.</summary>
    public override int Places => IsRace ? Math.Max(1, Math.Min(Players.Count - mLeftBehind, Players.Count(p => p.IsIn) - 1)) : Host.Places;

    /// <summary>Where falling puts nobody out, who waits loses enough.</summary>
    bool IsRace => Host.Places < int.MaxValue;

    RoundRules.GlassRules Rules => Host.Rounds.Glass;
    ContestantRules.GlassRules Bots => Host.Bots.Glass;
    MapCell[] Cells => Stage.Cells;

    public override void PutAtStart()
    {
        Vector2[] places = Stage.Spawns["SpawnPos"];
        foreach (var (index, who) in Players.Index()) who.Stand(InWorld(places[index % places.Length]), Pose.Stands);
    }

    public override void Begin()
    {
        base.Begin();
        foreach (var (bot, crossing) in mCrossings)
            if (bot.IsBot) crossing.Next = Between(Bots.Starts) * Haste;
    }

    public override void Step()
    {
        foreach (var (who, crossing) in mCrossings)
        {
            // Two may come down at the same time, and the first are enough.
            if (IsOver) return;
            if (!who.IsIn || who.HasPassed) continue;
            if (crossing.Lands is { } lands && Passed >= lands) Land(who, crossing);
            else if (who.IsBot && crossing.Lands is null && Passed >= crossing.Next) Decide(who, crossing);
        }
    }

    public override bool Receive(Contestant sender, string command, KeyValues data)
    {
        // Which panes are broken the room has seen itself.
        if (command == RoomSendCommands.UPDATE_CUSTOM_DATA) return true;
        Crossing crossing = mCrossings[sender];
        // By his own clock he has landed already.
        if (command == RoomSendCommands.COMPLETE_TASK)
        {
            if (IsAboutToLand(crossing)) Land(sender, crossing);
            crossing.IsLeaving = crossing.Lands is not null && crossing.Cell + crossing.Coming.Count == Cells.Length - 1;
        }
        if (command != RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA
            || data.GetObject(RequestKeys.CUSTOM_DATA) is not { } custom) return base.Receive(sender, command, data);
        PlayerCustomData told = new PlayerCustomData().WithSFS(custom);
        if (told.CellIndex == crossing.Cell + 1 && IsAboutToLand(crossing)) Land(sender, crossing);
        if (!sender.IsIn) return true;
        if (told.CellIndex == crossing.Cell || sender.HasPassed) return false;
        if (told is not { IsMoving: true, TileIndex: 0 or 1 } || told.CellIndex != crossing.Cell + crossing.Coming.Count + 1
            || told.CellIndex >= Cells.Length) return true;
        if (crossing.Lands is not null)
        {
            // A slow line has brought two jumps at once: each takes its time.
            crossing.Coming.Enqueue(told.TileIndex);
            return true;
        }
        crossing.IsLate = false;
        Jump(sender, crossing, told.TileIndex);
        return false;
    }

    bool IsAboutToLand(Crossing crossing) => crossing.Lands is { } lands && Passed >= lands - kEarly;

    /// <summary>Who stands on a pane that holds does not fall.</summary>
    protected override void GiveUp(Contestant who)
    {
    }

    protected override bool HasDone(Contestant who) => mCrossings[who] is { Lands: null } crossing && crossing.Cell == Cells.Length - 1;

    public override bool LetsMove(Contestant who, Position to)
    {
        if (who.HasPassed) return to.GetPosX() >= Spot("mSpawnEndPoint").X - kNear && LetsWalk(who, to, Host.WalkSpeed);
        int cell = mCrossings[who].Cell;
        Vector2 here = cell < 0 ? Spot("mSpawnStratPoint") : InWorld(Cells[cell].At);
        return to.GetPosX() <= here.X + (cell < 0 ? 0.3f : kNear);
    }

    /// <summary>Nobody is told more than all have seen: a program would know the way.</summary>
    public override void Describe(KeyValues game) => game
        .PutObject(Game.SQUID_DATA, new KeyValues(1).PutTexts(SquidGameData.BRIDGE_DATA,
            [.. mTopHolds.Select((holds, row) => !IsKnown(row) ? "?" : holds ? "T" : "B")]))
        .PutObject(Game.CUSTOM_DATA, new KeyValues(1).PutBools(GameCustomData.CELL_STATUS, [.. mWhole]));

    static int PaneOf(int row, bool isTop) => 2 * row + (isTop ? kTop : 1);

    void Jump(Contestant who, Crossing crossing, int pane)
    {
        crossing.Cell++;
        crossing.Pane = pane;
        crossing.Lands = Passed + Rules.Jump;
        who.Stand(InWorld(pane == kTop ? Cells[crossing.Cell].Top : Cells[crossing.Cell].Bottom), Pose.Jumps);
    }

    void Land(Contestant who, Crossing crossing)
    {
        int row = crossing.Cell, pane = 2 * row + crossing.Pane;
        bool holds = (crossing.Pane == kTop) == mTopHolds[row];
        bool isNews = !IsKnown(row);
        crossing.Lands = null;
        if (holds) mIsProven[row] = true;
        else mWhole[pane] = false;
        if (isNews || !holds)
        {
            var seen = new KeyValues(2);
            Describe(seen);
            Room.Tell(RoomHandleCommands.CUSTOM_DATA_UPDATED, null, seen);
        }
        // The program of somebody whose line broke in his jump does not say that he is down.
        if (who.IsBot || crossing.IsLate || who.Seat.IsAway) Tell(who, new PlayerCustomData { CellIndex = row, TileIndex = crossing.Pane });
        if (!holds)
        {
            Host.Fail(who, KillReason.BYSELF);
            // Where falling does not put one out he begins anew.
            (crossing.Cell, crossing.Next, crossing.IsOnBridge) = (-1, Passed + Rules.Climbs, false);
            crossing.Coming.Clear();
            crossing.IsLeaving = false;
            return;
        }
        if (crossing.Coming.TryDequeue(out int next))
        {
            crossing.IsLate = true;
            Tell(who, new PlayerCustomData { IsMoving = true, CellIndex = row + 1, TileIndex = next });
            Jump(who, crossing, next);
            return;
        }
        if (who.IsBot) who.Stand(who.Place, Pose.Stands);
        if (row < Cells.Length - 1)
        {
            if (who.IsBot) crossing.Next = Passed + Think(crossing, row + 1) * Haste;
        }
        else if (who.IsBot)
        {
            who.Stand(Spot("mSpawnEndPoint") + new Vector2(0, (float)Between([-0.7, 0.7])), Pose.Cheers);
            Pass(who);
        }
        else if (crossing.IsLeaving) Pass(who);
    }

    /// <summary>How long a bot looks at the next pair: the way of others is taken soon, the first step into the unknown takes courage.</summary>
    double Think(Crossing crossing, int row)
    {
        crossing.Knows = IsKnown(row) && Chance.NextDouble() < Bots.Remembers;
        return Between(crossing.Knows ? Bots.Follows : Bots.Waits);
    }

    bool IsKnown(int row) => mIsProven[row] || !mWhole[PaneOf(row, !mTopHolds[row])];

    void Decide(Contestant bot, Crossing crossing)
    {
        int row = crossing.Cell + 1;
        if (!crossing.IsOnBridge)
        {
            crossing.IsOnBridge = true;
            if (bot.Seat.CustomData is not null) Tell(bot, new PlayerCustomData());
            bot.Stand(Spot("mSpawnStratPoint") + new Vector2(0, (float)Between([-1, 1])), Pose.Stands);
            crossing.Next = Passed + Think(crossing, row) * Haste;
            return;
        }
        // Somebody may have shown the way while he was thinking.
        bool knows = crossing.Knows || (IsKnown(row) && Chance.NextDouble() < Bots.Remembers);
        if (!knows && mCrossings.Any(other => other.Key.IsIn && other.Value.Lands is not null && other.Value.Cell == row))
        {
            // Somebody is about to find out.
            crossing.Next = Passed + Rules.Jump;
            return;
        }
        bool isTop = knows ? mTopHolds[row] : mWhole[PaneOf(row, true)] && (!mWhole[PaneOf(row, false)] || Chance.Next(2) == 0);
        Tell(bot, new PlayerCustomData { IsMoving = true, CellIndex = row, TileIndex = isTop ? kTop : 1 });
        Jump(bot, crossing, isTop ? kTop : 1);
    }

    /// <summary>How far somebody is.</summary>
    sealed class Crossing
    {
        /// <summary>The row on which he stands or lands, −1 before the bridge.</summary>
        public int Cell { get; set; } = -1;
        public int Pane { get; set; }

        /// <summary>When he comes down.</summary>
        public double? Lands { get; set; }

        /// <summary>The panes of his next jumps, which his program told while he was still in the air.</summary>
        public Queue<int> Coming { get; } = new();

        /// <summary>This jump was one of them, and the room tells the others of it.</summary>
        public bool IsLate { get; set; }

        /// <summary>He walks off the bridge as soon as the last pane has held.</summary>
        public bool IsLeaving { get; set; }

        /// <summary>Not before then does he jump.</summary>
        public double Next { get; set; }
        public bool IsOnBridge { get; set; }
        public bool Knows { get; set; }
    }
}
