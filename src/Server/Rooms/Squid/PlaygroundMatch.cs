using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid;

/// <summary>
/// A series of children's games. Players who fail are eliminated and watch. The match ends after the last game, or earlier if at most one player is left.
/// </summary>
public sealed class PlaygroundMatch : ClassicMatch, IRoundHost
{
    readonly PlaygroundRules mRules;
    readonly List<Contestant> mPlayers = [];
    Round? mRound;
    int mGameIndex = -1;

    /// <summary>Number of rounds that have begun. It may be lower than the number of the present game, since the last two players skip some games.</summary>
    int mRoundsBegun;
    SceneWait? mScenes;
    DateTimeOffset mBeganAt;
    bool mIsEnding;

    public PlaygroundMatch(ClassicRoom room) : base(room)
    {
        mRules = room.Numbers<PlaygroundRules>();
        Rounds = World.Content.Rules.Read<RoundRules>();
        Bots = World.Content.Rules.Read<ContestantRules>().Bots;
    }

    public RoundRules Rounds { get; }
    public ContestantRules.BotRules Bots { get; init; }
    public IReadOnlyList<Contestant> Players => mPlayers;
    public IEnumerable<Contestant> Remaining => mPlayers.Where(p => p.IsIn);
    public float WalkSpeed => mRules.Walk.Speed * Room.Settings.PlayerSpeed;
    public int Places => mRules.Order[mGameIndex].Stay;
    public bool IsHurried => MayHurry && Remaining.All(p => p.IsBot || p.HasPassed);
    public SquidGameType Kind => mRound?.Kind ?? SquidGameType.NONE;
    public bool HasEnded { get; private set; }

    /// <summary>False if the settings let bots take their usual time even when no player is playing any more.</summary>
    bool MayHurry => Bots.Hurry < 1;

    /// <summary>True if only bots are still in and the players just watch, so that the pauses are shorter.</summary>
    bool IsOnlyWatched => MayHurry && Remaining.All(p => p.IsBot);
    bool IsRunning => Room.Status == GameStatus.IN_PROGRESS && !mIsEnding;

    /// <summary>Always the origin, since each round has a scene of its own.</summary>
    public Vector2 StageOf(SquidGameType round) => default;

    /// <summary>Always null, since the match has no sides.</summary>
    public string? SideOf(Contestant who) => null;

    public Contestant? Find(ClassicSeat seat) => mPlayers.Find(p => p.Seat == seat);

    public override void Begin()
    {
        mPlayers.AddRange(Room.Players.Select(seat => new Contestant(seat)));
        foreach (Contestant player in mPlayers) player.Seat.IsAlive = true;
        // The match begins with the first game, unless another one is set for testing.
        int first = mRules.Order.FindIndex(game => game.Round == $"{World.FirstGame}");
        NextRound(Math.Max(0, first));
    }

    public override void Step()
    {
        bool isWaitOver = mScenes is not null && !mScenes.WaitOneStep();
        if (isWaitOver) ShowWhoIsIn();
        if (!IsRunning || mRound is null) return;
        mRound.Step();
        bool isOver = mRound.IsOver;
        // If the players finish the round in the same step in which its time runs out, they were still in time.
        bool isTimeUp = !isOver && Room.Timers.Left(TimerType.STATUS_CHANGE_IN, World.Now) <= 0;
        if (!isOver && !isTimeUp) return;
        mIsEnding = true;
        double failuresTime = mRound.End(isTimeUp);
        After(failuresTime, ShowCutScene);
    }

    public override bool Receive(ClassicSeat sender, string command, KeyValues data)
    {
        if (command == RoomSendCommands.GAME_INIT) mScenes?.Opened(sender);
        // The room handles these commands for all players.
        if (command is RoomSendCommands.UPDATE_POSITION or RoomSendCommands.CHAT) return false;
        if (Find(sender) is not { } player || mRound is null) return false;
        if (player.IsIn && IsRunning) return mRound.Receive(player, command, data);
        // Between rounds, and from players who are out, these messages have no effect.
        return command is RoomSendCommands.COMPLETE_TASK or RoomSendCommands.START_TASK or RoomSendCommands.FAIL_TASK or RoomSendCommands.KILL
            or RoomSendCommands.UPDATE_PLAYER_CUSTOM_DATA or RoomSendCommands.UPDATE_CUSTOM_DATA or RoomSendCommands.UPDATE_PLAYER_BATTLE_ROYALE_DATA
            or RoomSendCommands.THROW_MARBLE;
    }

    public override bool ReceiveMove(ClassicSeat sender, Position to)
    {
        if (Find(sender) is not { } player || mRound is null || HasEnded) return false;
        return player.IsIn ? mRound.ReceiveMove(player, to) : mRound.ReceiveGhostMove(player, to, WalkSpeed);
    }

    /// <summary>Living players get no messages from ghosts, who may know which panes of the glass bridge hold.</summary>
    public override bool Hears(ClassicSeat reader, bool isGhost) => !isGhost || reader.IsSpectator || !reader.IsAlive;

    public override bool MustAct(ClassicSeat seat) => seat.IsAlive && IsRunning && Find(seat) is { HasPassed: false };

    public override void Left(ClassicSeat seat)
    {
        if (Find(seat) is not { HasLeft: false } player) return;
        player.HasLeft = true;
        if (HasEnded) return;
        mRound?.Left(player);
        // Nobody is left to play against.
        if (seat.IsAlive && Remaining.Count() == 1) End();
    }

    public void Fail(Contestant who, KillReason reason, Contestant? by = null)
    {
        if (!who.IsIn || HasEnded) return;
        int place = Remaining.Count();
        who.GoOut(Kind, mRoundsBegun, World.Now);
        Report.End(who.Seat, MatchResult.Loss, StatisticsOf(who), SecondsAlive(who), place);
        // Players who fail without an opponent are reported as their own killers.
        Contestant killer = by ?? who;
        KeyValues about = ClassicRoom.AboutPlayer(killer.Seat).PutUtf(ResponseKeys.VICTIM_ID, who.Id)
            .PutLong(ResponseKeys.TIME_OUT, (long)(Rounds.Overlay * 1000)).PutByte(ResponseKeys.KILL_REASON, (byte)reason);
        Room.Tell(RoomHandleCommands.PLAYER_KILLED, about, ClassicRoom.PlayerChanges(DescribeFate(who, who.Seat.BeginRecord())));
    }

    /// <summary>Does nothing, since the round has already counted who has passed.</summary>
    public void Pass(Contestant who)
    {
    }

    public override void Describe(ClassicSeat reader, KeyValues game)
    {
        game.PutByte(Game.CURRENT_SQUIDGAME, (byte)Kind)
            .PutInt(Game.CURRENT_SQUIDGAME_ROUND, mRoundsBegun)
            .PutObjects(Game.SQUID_GAMEFLOW, mRules.Order.Select(DescribeGame));
        mRound?.Describe(game);
        if (HasEnded) DescribeEnd(game);
        else if (Room.Status is GameStatus.IN_PROGRESS_CUTSCENE or GameStatus.IN_PROGRESS_RESULT)
            game.PutTexts(Game.WINNERS, [.. mRound!.Staying.Select(p => p.Id)]);
    }

    KeyValues DescribeGame(PlaygroundRules.Game game) =>
        new KeyValues(capacity: 2).PutByte(SquidGameConfig.TYPE, (byte)TypeOf(game)).PutInt(SquidGameConfig.TOTAL_WINNERS, PlacesIn(game));

    public override void Describe(ClassicSeat reader, ClassicSeat seat, KeyValues player)
    {
        if (Find(seat) is { } known) DescribeFate(known, player);
    }

    KeyValues DescribeFate(Contestant who, KeyValues player)
    {
        KeyValues progress = new KeyValues(capacity: 3)
            .PutByte(PlayerBattleRoyaleData.DEAD_MINIGAME, (byte)who.OutIn)
            .PutInt(PlayerBattleRoyaleData.DEAD_ROUND, who.OutInRound)
            .PutByte(PlayerBattleRoyaleData.HONEYCOMB_SHAPE_SELECTED, (byte)who.Shape);
        player.PutByte(Player.ROLE, (byte)PlayerRole.PUMBLE).PutBool(Player.IS_DEAD, !who.Seat.IsAlive).PutUtf(Player.TEAM, who.Team)
            .PutByte(Player.DEAD_REASON, (byte)(who.Seat.IsAlive ? DeadReason.NONE : DeadReason.KILLED))
            .PutObject(Player.BATTLE_ROYALE_DATA, progress);
        if (who.Body is { } body) player.PutObject(Player.DEAD_AT, body.ToSFS());
        if (mRound is { } round && who.IsIn) player.PutObjects(Player.TASKS, round.TasksOf(who));
        return player;
    }

    int PlacesIn(PlaygroundRules.Game game)
    {
        // The present round may have a limit of its own.
        bool isNow = mRound is not null && game == mRules.Order[mGameIndex];
        return isNow ? mRound!.Places : game.Stay;
    }

    static SquidGameType TypeOf(PlaygroundRules.Game game) => Enum.Parse<SquidGameType>(game.Round);

    string[] Winners() => [.. Remaining.Select(p => p.Id)];

    /// <summary>Begins a round, for which clients load another scene.</summary>
    void NextRound(int gameIndex)
    {
        mGameIndex = gameIndex;
        mRoundsBegun++;
        mIsEnding = false;
        mRound = RoundReferees.For(TypeOf(mRules.Order[gameIndex]), this, Remaining);
        foreach (Contestant ghost in mPlayers.Where(p => !p.IsIn)) ghost.Stand(at: default, Pose.Floats);
        mRound.PutAtStart();
        mScenes = new SceneWait(Room, mRules.Status["load"]);
        bool isFirstRound = mRoundsBegun == 1;
        if (isFirstRound) Room.TellStart(GameStatus.MATCH_INIT, GameStatus.READY_TO_GO);
        else Room.SetStatus(GameStatus.MATCH_INIT, GameStatus.READY_TO_GO, seconds: 0, DescribeRound);
    }

    KeyValues DescribeRound(ClassicSeat reader)
    {
        KeyValues[] players = [.. mPlayers.Where(p => !p.HasLeft).Select(DescribePlayer)];
        KeyValues game = ClassicRoom.PlayerChanges(players);
        Describe(reader, game);
        // Clients delete these values of the last round before they read the new ones.
        return game.PutTexts(Game.DEL_KEYS, [Game.WINNERS, Game.TEAMS, Game.CUSTOM_DATA]);

        KeyValues DescribePlayer(Contestant who) => DescribeFate(who, who.Seat.BeginRecord())
            .PutObject(Player.POSITION, who.Seat.Position!.ToSFS())
            .PutObject(Player.CUSTOM_DATA, who.Seat.CustomData ?? new PlayerCustomData().ToSFS());
    }

    void ShowWhoIsIn()
    {
        mScenes = null;
        double reveal = Length("MATCH_INIT");
        Room.StartTimer(TimerType.STATUS_CHANGE_IN, reveal);
        After(reveal, GetReady);
    }

    void GetReady()
    {
        double seconds = Length("READY_TO_GO");
        if (!IsOnlyWatched) seconds += mRound!.ExtraPreparation;
        Room.SetStatus(GameStatus.READY_TO_GO, GameStatus.IN_PROGRESS, seconds);
        After(seconds, Play);
    }

    void Play()
    {
        // The time before the round doesn't count as idle.
        foreach (ClassicSeat seat in Room.Seats) seat.LastSign = World.Now;
        if (mBeganAt == default)
        {
            mBeganAt = World.Now;
            Report.Begin();
        }
        mRound!.Begin();
        Room.SetStatus(GameStatus.IN_PROGRESS, GameStatus.IN_PROGRESS_CUTSCENE, mRound.Seconds);
    }

    void ShowCutScene()
    {
        double length = mRound!.CutScene;
        Room.SetStatus(GameStatus.IN_PROGRESS_CUTSCENE, GameStatus.IN_PROGRESS_RESULT, length,
            new KeyValues(capacity: 5).PutTexts(Game.WINNERS, [.. mRound.Staying.Select(p => p.Id)]));
        mRound.PlayCutScene();
        After(length, ShowResult);
    }

    void ShowResult()
    {
        bool isLast = NextGame() < 0;
        double length = isLast && !IsOnlyWatched ? mRules.Status["last"] : Length("IN_PROGRESS_RESULT");
        Room.SetStatus(GameStatus.IN_PROGRESS_RESULT, isLast ? GameStatus.GAME_END : GameStatus.MATCH_INIT, length,
            new KeyValues(capacity: 5).PutTexts(Game.WINNERS, Winners()));
        After(length, () =>
        {
            // Somebody may have left in the meantime.
            int next = NextGame();
            if (next < 0) End();
            else NextRound(next);
        });
    }

    /// <summary>Index of the next game; -1 if the match is over. When two players are left, the last game decides between them.</summary>
    int NextGame()
    {
        int last = mRules.Order.Count - 1;
        int players = Remaining.Count();
        if (players <= 1 || mGameIndex >= last) return -1;
        return players == 2 ? last : mGameIndex + 1;
    }

    void End()
    {
        HasEnded = true;
        mScenes = null;
        foreach (Contestant winner in Remaining) Report.End(winner.Seat, MatchResult.Win, StatisticsOf(winner), SecondsAlive(winner), place: 1, isMvp: true);
        foreach (Contestant player in mPlayers.Where(p => !p.HasLeft)) player.Seat.Status = PlayerInGameStatus.IN_GAME_END;
        double length = Length("GAME_END");
        KeyValues game = ClassicRoom.PlayerChanges(
            [.. mPlayers.Where(p => !p.HasLeft).Select(p => p.Seat.BeginRecord().PutByte(Player.IN_GAME_STATUS, (byte)p.Seat.Status))]);
        DescribeEnd(game);
        // Clients would otherwise keep the winners of the last round.
        if (!Remaining.Any()) game.PutTexts(Game.DEL_KEYS, [Game.WINNERS]);
        Room.SetStatus(GameStatus.GAME_END, GameStatus.LOBBY, length, game);
        FinishAfter(length);
    }

    void DescribeEnd(KeyValues game)
    {
        bool isWon = Remaining.Any();
        // DEVIL tells clients that nobody has survived the games.
        game.PutByte(Game.WINNER, (byte)(isWon ? PlayerRole.PUMBLE : PlayerRole.DEVIL));
        if (isWon) game.PutTexts(Game.WINNERS, Winners());
    }

    static Dictionary<string, int> StatisticsOf(Contestant who) =>
        new() { [MatchStats.ROUNDS] = who.Passed, [MatchStats.TASKS] = who.Passed, [MatchStats.ROLE] = (int)PlayerRole.PUMBLE };

    double SecondsAlive(Contestant who)
    {
        if (mBeganAt == default) return 0;
        DateTimeOffset end = who.WentOut ?? World.Now;
        return Math.Max(0, (end - mBeganAt).TotalSeconds);
    }

    double Length(string status)
    {
        if (IsOnlyWatched && mRules.Watched.TryGetValue(status, out double shorter)) return shorter;
        return mRules.Status[status];
    }

    void After(double seconds, Action action) => Room.Later.MoveOnAfter(seconds, () =>
    {
        if (!HasEnded && Room.Match == this) action();
    });
}
