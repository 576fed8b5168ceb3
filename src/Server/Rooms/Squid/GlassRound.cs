using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>
/// The round on a bridge of glass. Only one pane of each pair holds. Where both are still there and nobody has tried them, players have to guess which one.
/// On the playground, those who wait for others to try may come too late, since not everybody may cross.
/// </summary>
public sealed class GlassRound : Round
{
    const int kTop = 0, kBottom = 1;

    /// <summary>Seconds by which a client may be ahead of the room.</summary>
    const double kClientAhead = 0.35;
    /// <summary>Tolerance for positions on the bridge and at its end, in world units.</summary>
    const float kPositionTolerance = 2.2f;
    /// <summary>Tolerance for positions before the bridge, in world units.</summary>
    const float kStartTolerance = 0.3f;

    /// <summary>Whether the upper pane of each pair holds.</summary>
    readonly bool[] mTopHolds;
    /// <summary>Whether each pane is still there. The two panes of a row follow each other, the upper one first.</summary>
    readonly bool[] mIsWhole;

    /// <summary>For each pair of panes, whether a player has already stood safely on one of them.</summary>
    readonly bool[] mIsProven;
    readonly Dictionary<Contestant, Crossing> mCrossings;
    /// <summary>Smallest number of players who fail in a race: they fall, or the others take all places before them. Fixed at the start.</summary>
    readonly int mLeftBehind;

    public GlassRound(IRoundHost host, IEnumerable<Contestant> players) : base(host, players, SquidGameType.GLASS_BRIDGE)
    {
        int rows = Stage.Cells.Length;
        mTopHolds = [.. Enumerable.Range(0, rows).Select(_ => Chance.Next(2) == 0)];
        mIsWhole = [.. Enumerable.Repeat(true, 2 * rows)];
        mIsProven = new bool[rows];
        mCrossings = Players.ToDictionary(p => p, _ => new Crossing());
        mLeftBehind = Math.Min((int)Math.Round(Players.Count * Rules.LeftBehind), Players.Count - 1);
        // The more players there are, the more rows they have to guess.
        int unknownCount = Math.Clamp(Players.Count - Rules.Spared, Rules.Least, rows - 1);
        // The first row always shows which pane holds, so that nobody is out with their first step.
        var unknownRows = Enumerable.Range(1, rows - 1).OrderBy(_ => Chance.Next()).Take(unknownCount).ToHashSet();
        foreach (int row in Enumerable.Range(0, rows))
            if (!unknownRows.Contains(row)) mIsWhole[WeakPane(row)] = false;
    }

    /// <summary>Whether the upper pane of each pair holds. Clients get only what <see cref="Describe"/> adds.</summary>
    public IReadOnlyList<bool> TopHolds => mTopHolds;

    /// <summary>Number of players who may cross. In a race, it is lower than the number of players still in the round, but at least 1.</summary>
    public override int Places
    {
        get
        {
            if (!IsRace) return Host.Places;
            int places = Math.Min(Players.Count - mLeftBehind, Players.Count(p => p.IsIn) - 1);
            return Math.Max(1, places);
        }
    }

    /// <summary>
    /// True if only a limited number of players can cross, as on the playground. There is no limit on the island, where players who let others go first
    /// already lose time.
    /// </summary>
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
            if (bot.IsBot) crossing.DecidesAt = Between(Bots.Starts) * BotTimeFactor;
    }

    public override void Step()
    {
        foreach (var (who, crossing) in mCrossings)
        {
            // If several players land in the same step, the first one may already end the round.
            if (IsOver) return;
            if (!who.IsIn || who.HasPassed) continue;
            if (crossing.LandsAt is { } landsAt && Elapsed >= landsAt) Land(who, crossing);
            else if (who.IsBot && crossing.LandsAt is null && Elapsed >= crossing.DecidesAt) Decide(who, crossing);
        }
    }

    public override bool Receive(Contestant sender, string command, KeyValues data)
    {
        // The room itself knows which panes are broken.
        if (command == RoomSendCommands.UPDATE_CUSTOM_DATA) return true;
        Crossing crossing = mCrossings[sender];
        if (command == RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA && data.GetObject(RequestKeys.CUSTOM_DATA) is { } custom)
            return ReceiveReport(sender, crossing, new PlayerCustomData().WithSFS(custom));
        if (command == RoomSendCommands.COMPLETE_TASK)
        {
            // By the client's clock, the player has landed already.
            if (IsAboutToLand(crossing)) Land(sender, crossing);
            // A player who is still in the air on the way to the last pane passes when they land there.
            int rowAfterJumps = crossing.Row + crossing.QueuedPanes.Count;
            crossing.IsLeaving = crossing.LandsAt is not null && rowAfterJumps == Cells.Length - 1;
        }
        return base.Receive(sender, command, data);
    }

    /// <summary>Handles a player's report that they jump or have landed. Returns true if the others must not get it.</summary>
    bool ReceiveReport(Contestant sender, Crossing crossing, PlayerCustomData reported)
    {
        // A player who begins the next jump has landed already, by the client's clock.
        if (reported.CellIndex == crossing.Row + 1 && IsAboutToLand(crossing)) Land(sender, crossing);
        if (!sender.IsIn) return true;
        bool staysInRow = reported.CellIndex == crossing.Row;
        if (staysInRow || sender.HasPassed) return false;
        int nextRow = crossing.Row + crossing.QueuedPanes.Count + 1;
        bool isNextJump = reported is { IsMoving: true, TileIndex: kTop or kBottom } && reported.CellIndex == nextRow && nextRow < Cells.Length;
        if (!isNextJump) return true;
        if (crossing.LandsAt is not null)
        {
            // A slow connection has delivered two jumps at once. Each takes its full time.
            crossing.QueuedPanes.Enqueue(reported.TileIndex);
            return true;
        }
        crossing.HadToWait = false;
        Jump(sender, crossing, reported.TileIndex);
        return false;
    }

    bool IsAboutToLand(Crossing crossing) => crossing.LandsAt is { } landsAt && Elapsed >= landsAt - kClientAhead;

    /// <summary>Does nothing, since the room itself knows who has fallen.</summary>
    protected override void GiveUp(Contestant who)
    {
    }

    protected override bool HasDone(Contestant who) => mCrossings[who] is { LandsAt: null } crossing && crossing.Row == Cells.Length - 1;

    public override bool ReceiveMove(Contestant who, Position to)
    {
        if (who.HasPassed) return to.GetPosX() >= Spot("mSpawnEndPoint").X - kPositionTolerance && WalkTowards(who, to, Host.WalkSpeed);
        int row = mCrossings[who].Row;
        if (row < 0) return to.GetPosX() <= Spot("mSpawnStratPoint").X + kStartTolerance;
        return to.GetPosX() <= InWorld(Cells[row].At).X + kPositionTolerance;
    }

    /// <summary>Adds only what everybody has seen, since a client that knew more would know the way.</summary>
    public override void Describe(KeyValues game)
    {
        string[] rows = [.. Enumerable.Range(0, mTopHolds.Length).Select(DescribeRow)];
        game.PutObject(Game.SQUID_DATA, new KeyValues(capacity: 1).PutTexts(SquidGameData.BRIDGE_DATA, rows))
            .PutObject(Game.CUSTOM_DATA, new KeyValues(capacity: 1).PutBools(GameCustomData.CELL_STATUS, [.. mIsWhole]));
    }

    string DescribeRow(int row)
    {
        if (!IsKnown(row)) return "?";
        return mTopHolds[row] ? "T" : "B";
    }

    /// <summary>Index of a pane in <see cref="mIsWhole"/>.</summary>
    static int PaneOf(int row, bool isTop) => 2 * row + (isTop ? kTop : kBottom);

    /// <summary>Index in <see cref="mIsWhole"/> of the row's pane that doesn't hold.</summary>
    int WeakPane(int row) => PaneOf(row, isTop: !mTopHolds[row]);

    void Jump(Contestant who, Crossing crossing, int pane)
    {
        crossing.Row++;
        crossing.Pane = pane;
        crossing.LandsAt = Elapsed + Rules.Jump;
        MapCell cell = Cells[crossing.Row];
        who.Stand(InWorld(pane == kTop ? cell.Top : cell.Bottom), Pose.Jumps);
    }

    void Land(Contestant who, Crossing crossing)
    {
        int row = crossing.Row;
        bool isTop = crossing.Pane == kTop;
        bool holds = isTop == mTopHolds[row];
        bool isNews = !IsKnown(row);
        crossing.LandsAt = null;
        if (holds) mIsProven[row] = true;
        else mIsWhole[PaneOf(row, isTop)] = false;
        if (isNews || !holds)
        {
            var seen = new KeyValues(capacity: 2);
            Describe(seen);
            Room.Tell(RoomHandleCommands.CUSTOM_DATA_UPDATED, about: null, seen);
        }
        // Clients report their own landings. After a jump that had to wait, that report may have come before the jump began here, and was ignored.
        bool isReportedByClient = !who.IsBot && !who.Seat.IsAway && !crossing.HadToWait;
        if (!isReportedByClient) Tell(who, new PlayerCustomData { CellIndex = row, TileIndex = crossing.Pane });
        bool isAtEnd = row == Cells.Length - 1;
        if (!holds)
        {
            Fall(who, crossing);
        }
        else if (crossing.QueuedPanes.TryDequeue(out int next))
        {
            crossing.HadToWait = true;
            Tell(who, new PlayerCustomData { IsMoving = true, CellIndex = row + 1, TileIndex = next });
            Jump(who, crossing, next);
        }
        else if (who.IsBot)
        {
            who.Stand(who.Place, Pose.Stands);
            if (isAtEnd) LeaveBridge(who);
            else StartThinking(crossing);
        }
        else if (isAtEnd && crossing.IsLeaving)
        {
            Pass(who);
        }
    }

    void Fall(Contestant who, Crossing crossing)
    {
        EliminateOnPlayground(who, KillReason.BYSELF);
        // On the island, the player starts again.
        crossing.Row = -1;
        crossing.DecidesAt = Elapsed + Rules.Climbs;
        crossing.IsAtBridge = false;
        crossing.QueuedPanes.Clear();
        crossing.IsLeaving = false;
    }

    /// <summary>Moves a bot from the last pane to the end of the bridge, and lets it pass.</summary>
    void LeaveBridge(Contestant bot)
    {
        bot.Stand(Spot("mSpawnEndPoint") + new Vector2(0, (float)Between([-0.7, 0.7])), Pose.Cheers);
        Pass(bot);
    }

    /// <summary>Lets a bot look at the next pair of panes for a while. Decides now whether the bot knows which one holds.</summary>
    void StartThinking(Crossing crossing)
    {
        int nextRow = crossing.Row + 1;
        crossing.Knows = IsKnown(nextRow) && Chance.NextDouble() < Bots.Remembers;
        double seconds = Between(crossing.Knows ? Bots.Follows : Bots.Waits);
        crossing.DecidesAt = Elapsed + seconds * BotTimeFactor;
    }

    bool IsKnown(int row) => mIsProven[row] || !mIsWhole[WeakPane(row)];

    void Decide(Contestant bot, Crossing crossing)
    {
        int row = crossing.Row + 1;
        if (!crossing.IsAtBridge)
        {
            crossing.IsAtBridge = true;
            // After a fall, clients must learn that the bot is no longer on the bridge.
            if (bot.Seat.CustomData is not null) Tell(bot, new PlayerCustomData());
            bot.Stand(Spot("mSpawnStratPoint") + new Vector2(0, (float)Between([-1, 1])), Pose.Stands);
            StartThinking(crossing);
            return;
        }
        bool knows = crossing.Knows;
        // Somebody may have shown the way while the bot was thinking.
        if (!knows && IsKnown(row)) knows = Chance.NextDouble() < Bots.Remembers;
        bool isSomebodyJumping = mCrossings.Any(other => other.Key.IsIn && other.Value.LandsAt is not null && other.Value.Row == row);
        if (!knows && isSomebodyJumping)
        {
            // The bot waits to see what happens.
            crossing.DecidesAt = Elapsed + Rules.Jump;
            return;
        }
        int pane = ChooseTop(row, knows) ? kTop : kBottom;
        Tell(bot, new PlayerCustomData { IsMoving = true, CellIndex = row, TileIndex = pane });
        Jump(bot, crossing, pane);
    }

    /// <summary>Whether a bot jumps onto the upper pane. Chance decides if the bot doesn't know which pane holds and both are there.</summary>
    bool ChooseTop(int row, bool knows)
    {
        if (knows) return mTopHolds[row];
        if (!mIsWhole[PaneOf(row, isTop: true)]) return false;
        if (!mIsWhole[PaneOf(row, isTop: false)]) return true;
        return Chance.Next(2) == 0;
    }

    /// <summary>A player's progress on the bridge.</summary>
    sealed class Crossing
    {
        /// <summary>Index of the row on which the player stands or will land; -1 before the bridge.</summary>
        public int Row { get; set; } = -1;

        /// <summary>The pane in that row: <see cref="kTop"/> or <see cref="kBottom"/>.</summary>
        public int Pane { get; set; }

        /// <summary>When the player lands, in seconds of the round; null if they aren't in the air.</summary>
        public double? LandsAt { get; set; }

        /// <summary>The panes of the next jumps, which the client has reported while the player was still in the air.</summary>
        public Queue<int> QueuedPanes { get; } = new();

        /// <summary>True if the current jump had to wait in <see cref="QueuedPanes"/>. The room then reports the jump and its landing to the others.</summary>
        public bool HadToWait { get; set; }

        /// <summary>True if the player passes as soon as they land safely on the last pane.</summary>
        public bool IsLeaving { get; set; }

        /// <summary>When a bot decides about its next jump, in seconds of the round.</summary>
        public double DecidesAt { get; set; }

        /// <summary>True if the bot has stepped up to the bridge.</summary>
        public bool IsAtBridge { get; set; }

        /// <summary>True if the bot knows which pane of the next pair holds.</summary>
        public bool Knows { get; set; }
    }
}
