using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid.Island;

/// <summary>
/// A match between two squads on an island. The squad that has done its tasks and presses the buzzer first chooses a children's game, and the squad that
/// wins the game gets a crown. Nobody is eliminated, and more than half of the crowns win the match.
/// </summary>
public sealed class IslandMatch : ClassicMatch, IRoundHost
{
    /// <summary>Seconds after the end of a vote in which the last votes may still arrive.</summary>
    const double kLastVoteDelay = 0.5;

    /// <summary>Seconds by which a crown from the buzzer is shown longer if it decides the match.</summary>
    const double kExtraCrownTime = 1;

    /// <summary>Seconds before the end of a vote from which on bots no longer wait for the players of their squad.</summary>
    const double kLastChanceToVote = 2;

    /// <summary>Shortest time until a bot checks again whether the players of its squad have voted, in seconds. The longest is a second more.</summary>
    const double kVoteCheckDelay = 0.4;

    readonly List<Contestant> mPlayers = [];
    readonly List<(SquidGameType Round, PlayerRole WonBy)> mPlayed = [];
    readonly Dictionary<Contestant, int> mTasksDone = [];
    Roaming mRoaming = null!;
    Contestant? mCaller;
    IslandVote? mVote;
    Round? mRound;
    int mRoundNumber;
    SquidGameType mChosen;
    IslandSquad? mRoundWinner;
    SceneWait? mScenes;
    DateTimeOffset mBeganAt;

    /// <summary>True from the end of a round until the next one begins. The room's status is still IN_PROGRESS while the last failures are shown.</summary>
    bool mIsEnding;

    public IslandMatch(ClassicRoom room) : base(room)
    {
        Rules = room.Numbers<IslandRules>();
        Islanders = room.Numbers<IslanderRules>().Bots;
        Rounds = World.Content.Rules.Read<RoundRules>();
        ContestantRules.BotRules bots = World.Content.Rules.Read<ContestantRules>().Bots;
        Bots = bots with { Doll = Islanders.Doll, Candy = Islanders.Candy, Rope = Islanders.Rope };
    }

    public IslandRules Rules { get; }

    /// <summary>How bots play on the island, between the rounds.</summary>
    public IslanderRules.BotRules Islanders { get; }
    public RoundRules Rounds { get; }

    /// <summary>How bots play the rounds: as on the playground, except for three rounds in which the island has numbers of its own.</summary>
    public ContestantRules.BotRules Bots { get; init; }
    public IReadOnlyList<IslandSquad> Squads { get; private set; } = [];
    public IEnumerable<Contestant> Present => mPlayers.Where(p => !p.HasLeft);
    public IslandSquad? Winner { get; private set; }
    public bool HasEnded => Winner is not null;
    public SquidGameType Kind => mRound?.Kind ?? SquidGameType.NONE;

    /// <summary>The rounds so far, with the winners of their crowns. For a crown that the buzzer brought, the round is NONE.</summary>
    public IReadOnlyList<(SquidGameType Round, PlayerRole WonBy)> Played => mPlayed;
    public bool IsRoaming { get; private set; }

    IEnumerable<SquidGameType> AllRounds => Rounds.Kinds.Keys.Select(Enum.Parse<SquidGameType>);

    /// <summary>Walking speed on the island, in world units per second.</summary>
    public float WalkSpeed => Rules.Walk.Speed * Room.Settings.PlayerSpeed;

    /// <summary>Number of players who may pass. There is no limit, since a round ends when enough players of one squad have passed.</summary>
    public int Places => int.MaxValue;
    public bool IsHurried => Present.All(p => p.IsBot);

    bool IsPlayingRound => Room.Status == GameStatus.IN_PROGRESS && !mIsEnding;

    /// <summary>True while the next round is chosen. If the buzzer has decided the match, there is no vote.</summary>
    bool IsVoting => Room.Status == GameStatus.MEETING_VOTING && Room.NextStatus != GameStatus.GAME_END;
    int CrownsToWin => Rules.Crowns / 2 + 1;

    public Vector2 StageOf(SquidGameType round) => mRoaming.Map.Stages.First(stage => stage.Name == Rounds.Kinds[$"{round}"].Stage).At;

    public string? SideOf(Contestant who) => SquadOf(who).Side;

    public Contestant? Find(ClassicSeat seat) => mPlayers.Find(p => p.Seat == seat);

    public IslandSquad SquadOf(Contestant who) => Squads.First(s => s.Members.Contains(who));

    public int TasksDoneBy(Contestant who) => mTasksDone.GetValueOrDefault(who);

    public override void Begin()
    {
        mPlayers.AddRange(Room.Players.Select(seat => new Contestant(seat)));
        foreach (Contestant player in mPlayers) player.Seat.IsAlive = true;
        DealOutSquads();
        mRoaming = new Roaming(this);
        mRoaming.ShareOutPlaces();
        mRoaming.Deal();
        mScenes = new SceneWait(Room, Rules.Status["load"]);
        Room.TellStart(GameStatus.IN_ISLAND_INT, GameStatus.IN_ISLAND);
    }

    /// <summary>Divides everybody at random: first the players and then the bots, so that both squads have about equally many players.</summary>
    void DealOutSquads()
    {
        List<Contestant> pumbles = [], guards = [];
        bool isPumblesTurn = World.Chance.Next(2) == 0;
        foreach (Contestant player in mPlayers.OrderBy(p => p.IsBot).ThenBy(_ => World.Chance.Next()))
        {
            List<Contestant> squad = isPumblesTurn ? pumbles : guards;
            squad.Add(player);
            isPumblesTurn = !isPumblesTurn;
        }
        Squads = [new IslandSquad(PlayerRole.PUMBLE, pumbles), new IslandSquad(PlayerRole.DEVIL, guards)];
    }

    public override void Step()
    {
        bool isWaitOver = mScenes is not null && !mScenes.WaitOneStep();
        if (isWaitOver) ShowArrival();
        if (IsRoaming)
        {
            mRoaming.Step();
            // A bot may just have pressed the buzzer.
            if (IsRoaming && Room.Timers.Left(TimerType.STATUS_CHANGE_IN, World.Now) <= 0) BuzzByTime();
        }
        if (IsPlayingRound && mRound is not null) StepRound(mRound);
    }

    void StepRound(Round round)
    {
        round.Step();
        IslandSquad? earlyWinner = Best(NeededIn(round.Kind));
        bool isOver = round.IsOver;
        // If the players finish the round in the same step in which its time runs out, they were still in time.
        bool isTimeUp = !isOver && Room.Timers.Left(TimerType.STATUS_CHANGE_IN, World.Now) <= 0;
        if (earlyWinner is not null)
        {
            mIsEnding = true;
            mRoundWinner = earlyWinner;
            // The other players don't fail, so there are no failures to show first.
            After(seconds: 0, ShowCutScene);
        }
        else if (isOver || isTimeUp)
        {
            mIsEnding = true;
            // Ending the round decides whether those who are still playing pass, so the best squad is only known afterwards.
            double failuresTime = round.End(isTimeUp);
            mRoundWinner = Best(needed: 0)!;
            After(failuresTime, ShowCutScene);
        }
    }

    public override bool Receive(ClassicSeat sender, string command, KeyValues data)
    {
        if (command == RoomSendCommands.GAME_INIT) mScenes?.Opened(sender);
        // The room handles these messages itself.
        if (command is RoomSendCommands.UPDATE_POSITION or RoomSendCommands.CHAT) return false;
        if (Find(sender) is not { HasLeft: false } player) return false;
        if (IsRoaming && mRoaming.Receive(player, command, data)) return true;
        if (command == RoomSendCommands.VOTE)
        {
            Vote(player, (SquidGameType)data.GetByte(Player.VOTED_FOR_GAME));
            return true;
        }
        if (IsPlayingRound) return mRound!.Receive(player, command, data);
        // Between rounds, these messages have no effect.
        return command is RoomSendCommands.COMPLETE_TASK or RoomSendCommands.START_TASK or RoomSendCommands.FAIL_TASK or RoomSendCommands.KILL
            or RoomSendCommands.UPDATE_CUSTOM_DATA or RoomSendCommands.UPDATE_PLAYER_BATTLE_ROYALE_DATA or RoomSendCommands.THROW_MARBLE
            or RoomSendCommands.COLLECT_ITEM or RoomSendCommands.EMERGENCY_MEETING;
    }

    public override bool ReceiveMove(ClassicSeat sender, Position to)
    {
        if (Find(sender) is not { HasLeft: false } player) return false;
        if (IsRoaming) return mRoaming.ReceiveMove(sender, to);
        return IsPlayingRound && mRound!.ReceiveMove(player, to);
    }

    public override bool AreRolesOpen => true;

    public override bool MustAct(ClassicSeat seat) => IsRoaming || (IsPlayingRound && Find(seat) is { HasPassed: false, HasFailed: false });

    public override void Left(ClassicSeat seat)
    {
        if (Find(seat) is not { HasLeft: false } player) return;
        player.HasLeft = true;
        if (HasEnded) return;
        bool isRoundOn = Room.Status is GameStatus.MATCH_INIT or GameStatus.READY_TO_GO or GameStatus.IN_PROGRESS;
        if (isRoundOn) mRound?.Left(player);
        // Nobody is left to play against.
        if (Squads.FirstOrDefault(s => !s.Present.Any()) is { } empty) End(Squads.First(s => s != empty));
        else CloseCompleteVote();
    }

    public override void CutOff(ClassicSeat seat) => CloseCompleteVote();

    /// <summary>
    /// Ends the vote if it is complete. Called after each vote, and when a player leaves or is disconnected, since the others may have waited only for them.
    /// </summary>
    void CloseCompleteVote()
    {
        if (IsVoting && mVote is { IsComplete: true } vote) After(Rules.Vote.AllIn, () => CloseVote(vote));
    }

    /// <summary>Counts a task that the player has done for their squad.</summary>
    public void CountTask(Contestant who) => mTasksDone[who] = TasksDoneBy(who) + 1;

    /// <summary>
    /// Ends the time on the island, and lets the squad of the player who pressed the buzzer choose the next round. In a match for more than three crowns, the
    /// squad also gets a crown.
    /// </summary>
    public void Buzz(Contestant by)
    {
        IsRoaming = false;
        mCaller = by;
        IslandSquad squad = SquadOf(by);
        double seconds = Rules.Status["buzzer"];
        KeyValues about = ClassicRoom.AboutPlayer(by.Seat).PutLong(ResponseKeys.TIME_OUT, (long)(seconds * 1000));
        KeyValues game = new KeyValues(capacity: 2)
            .PutUtf(Game.MEETING_BY, by.Id)
            .PutObject(Game.SQUID_ISLAND_DATA, new KeyValues(capacity: 1).PutByte(SquidIslandData.VOTEBY, (byte)squad.Role));
        Room.Tell(RoomHandleCommands.PLAYER_EMERGENCY, about, game);
        After(seconds, () => BeginVote(squad));
    }

    /// <summary>If the player can't pass the present round any more, shows that to everybody. Nobody is eliminated here.</summary>
    public void Fail(Contestant who, KillReason reason, Contestant? by = null)
    {
        if (!IsPlayingRound || !who.HasFailed) return;
        PlayerCustomData custom = who.Seat.ReadCustomData();
        if (custom.IsEliminatedCurrentGame) return;
        custom.IsEliminatedCurrentGame = true;
        Room.TellCustomData(who.Seat, custom);
    }

    /// <summary>Does nothing: <see cref="Step"/> counts the players who have passed.</summary>
    public void Pass(Contestant who)
    {
    }

    public override void Describe(ClassicSeat reader, KeyValues game)
    {
        PlayerRole chooser = mCaller is null ? PlayerRole.NONE : SquadOf(mCaller).Role;
        var island = new KeyValues(capacity: 8).PutInt(SquidIslandData.MAX_ROUNDS, Rules.Crowns)
            .PutObjects(SquidIslandData.PLAYED_GAMES, DescribePlayed()).PutByte(SquidIslandData.VOTEBY, (byte)chooser);
        if (mVote is { } vote) island.PutObjects(SquidIslandData.GAMES_FOR_VOTE, vote.Describe(isOver: Room.Status != GameStatus.MEETING_VOTING));
        mRoaming.Describe(island);
        if (mCaller is not null) game.PutUtf(Game.MEETING_BY, mCaller.Id);
        game.PutObject(Game.SQUID_ISLAND_DATA, island).PutObjects(Game.SQUID_GAMEFLOW, AllRounds.Select(DescribeRound));
        if (mRound is { } running)
        {
            game.PutByte(Game.CURRENT_SQUIDGAME, (byte)running.Kind).PutInt(Game.CURRENT_SQUIDGAME_ROUND, mRoundNumber);
            running.Describe(game);
        }
        else if (Room.Status == GameStatus.MEETING_VOTING_RESULTS) game.PutByte(Game.CURRENT_SQUIDGAME, (byte)mChosen);
        if (HasEnded) DescribeEnd(game);
        else if (Room.Status is GameStatus.IN_PROGRESS_CUTSCENE or GameStatus.IN_PROGRESS_RESULT) game.PutTexts(Game.WINNERS, IdsOf(mRoundWinner!));
    }

    KeyValues DescribeRound(SquidGameType round) =>
        new KeyValues(capacity: 2).PutByte(SquidGameConfig.TYPE, (byte)round).PutInt(SquidGameConfig.SQUAD_WINS, NeededIn(round));

    public override void Describe(ClassicSeat reader, ClassicSeat seat, KeyValues player)
    {
        if (Find(seat) is { } known) Describe(known, player);
    }

    KeyValues Describe(Contestant who, KeyValues player)
    {
        player.PutByte(Player.ROLE, (byte)SquadOf(who).Role).PutBool(Player.IS_DEAD, false).PutUtf(Player.TEAM, who.Team)
            .PutObject(Player.BATTLE_ROYALE_DATA, new KeyValues(capacity: 1).PutByte(PlayerBattleRoyaleData.HONEYCOMB_SHAPE_SELECTED, (byte)who.Shape));
        if (mRound is { } round) player.PutObjects(Player.TASKS, round.TasksOf(who));
        // The player's own id only shows that they have voted, not for what.
        if (mVote?.HasVoted(who) == true) player.PutUtf(Player.VOTED_FOR, who.Id);
        return player;
    }

    KeyValues[] DescribePlayed() => [.. mPlayed.Select(played => new KeyValues(capacity: 2)
        .PutByte(SquidIslandGameData.SRGAME, (byte)played.Round).PutByte(SquidIslandGameData.WONBY, (byte)played.WonBy))];

    static string[] IdsOf(IslandSquad squad) => [.. squad.Present.Select(p => p.Id)];

    void ShowArrival()
    {
        mScenes = null;
        Room.StartTimer(TimerType.STATUS_CHANGE_IN, Rules.Status["IN_ISLAND_INT"]);
        After(Rules.Status["IN_ISLAND_INT"], () =>
        {
            mBeganAt = World.Now;
            Report.Begin();
            Roam();
        });
    }

    /// <summary>Starts the idle time of all players anew, since they had nothing to do until now.</summary>
    void ResetIdleTimes()
    {
        foreach (ClassicSeat seat in Room.Seats) seat.LastSign = World.Now;
    }

    void Roam()
    {
        ResetIdleTimes();
        IsRoaming = true;
        mRoaming.Begin();
        Room.SetStatus(GameStatus.IN_ISLAND, GameStatus.MEETING_VOTING, Rules.Status["IN_ISLAND"], DescribeWithPositions);
    }

    /// <summary>Called when nobody has pressed the buzzer in time. Presses it for the squad that has done more tasks.</summary>
    void BuzzByTime()
    {
        IslandSquad squad = Squads.OrderByDescending(CountDone).ThenBy(_ => World.Chance.Next()).First();
        Buzz(squad.Present.First());

        static int CountDone(IslandSquad squad) => squad.Tasks.Count(task => task.IsDone);
    }

    void BeginVote(IslandSquad squad)
    {
        // Clients show the crown under the same condition.
        bool isForCrown = Rules.Crowns > 3;
        if (isForCrown) GiveCrown(squad, SquidGameType.NONE);
        bool isDecided = squad.Crowns >= CrownsToWin;
        mVote = new IslandVote(squad, [.. AllRounds.Except(mPlayed.Select(played => played.Round))]);
        double crownTime = isForCrown ? Rules.Vote.Crown : 0;
        double length = isDecided ? Rules.Vote.Crown + kExtraCrownTime : Rules.Status["MEETING_VOTING"] + crownTime;
        KeyValues island = new KeyValues(capacity: 3)
            .PutObjects(SquidIslandData.GAMES_FOR_VOTE, mVote.Describe(isOver: false))
            .PutByte(SquidIslandData.VOTEBY, (byte)squad.Role)
            .PutObjects(SquidIslandData.PLAYED_GAMES, DescribePlayed());
        KeyValues game = ClassicRoom.PlayerChanges([.. Present.Select(p => p.Seat.BeginRecord().PutTexts(Player.DEL_KEYS, [Player.VOTED_FOR]))]);
        game.PutObject(Game.SQUID_ISLAND_DATA, island);
        Room.SetStatus(GameStatus.MEETING_VOTING, isDecided ? GameStatus.GAME_END : GameStatus.MEETING_VOTING_RESULTS, length, game);
        if (isDecided)
        {
            After(length, () => End(squad));
            return;
        }
        IslandVote vote = mVote;
        foreach (Contestant bot in squad.Present.Where(p => p.IsBot)) LetVote(vote, bot, after: crownTime + World.Chance.Between(Islanders.Votes));
        After(length + kLastVoteDelay, () => CloseVote(vote));
    }

    /// <summary>Lets a bot vote. Bots wait for the players of their squad as long as they can, and mostly agree with them.</summary>
    void LetVote(IslandVote vote, Contestant bot, double after) => Room.Later.After(after, () =>
    {
        if (HasEnded || mVote != vote || Room.Status != GameStatus.MEETING_VOTING || bot.HasLeft) return;
        double secondsLeft = Room.Timers.Left(TimerType.STATUS_CHANGE_IN, World.Now);
        if (vote.WaitsForPlayers && secondsLeft > kLastChanceToVote)
        {
            LetVote(vote, bot, after: kVoteCheckDelay + World.Chance.NextDouble());
            return;
        }
        bool agrees = vote.PlayerVotes.Count > 0 && World.Chance.NextDouble() < Islanders.Agrees;
        IReadOnlyList<SquidGameType> choices = agrees ? vote.PlayerVotes : vote.Offered;
        Vote(bot, choices[World.Chance.Next(choices.Count)]);
    });

    void Vote(Contestant who, SquidGameType round)
    {
        if (!IsVoting || mVote is not { } vote) return;
        bool isCounted = vote.Take(who, round);
        if (!isCounted) return;
        // The others only learn that the player has voted. The value doesn't say for what.
        KeyValues changes = ClassicRoom.PlayerChanges(who.Seat.BeginRecord().PutUtf(Player.VOTED_FOR, who.Id));
        Room.Tell(RoomHandleCommands.PLAYER_VOTED, ClassicRoom.AboutPlayer(who.Seat), changes);
        CloseCompleteVote();
    }

    void CloseVote(IslandVote vote)
    {
        if (mVote != vote || Room.Status != GameStatus.MEETING_VOTING) return;
        // A round that is set for testing wins every vote in which it is offered.
        SquidGameType chosen = vote.Offered.Contains(World.FirstGame) ? World.FirstGame : vote.Choose(World.Chance);
        mChosen = chosen;
        double length = Rules.Status["MEETING_VOTING_RESULTS"];
        KeyValues game = new KeyValues(capacity: 5)
            .PutByte(Game.CURRENT_SQUIDGAME, (byte)chosen)
            .PutObject(Game.SQUID_ISLAND_DATA, new KeyValues(capacity: 1).PutObjects(SquidIslandData.GAMES_FOR_VOTE, vote.Describe(isOver: true)));
        Room.SetStatus(GameStatus.MEETING_VOTING_RESULTS, GameStatus.MATCH_INIT, length, game);
        After(length, () => BeginRound(chosen));
    }

    void BeginRound(SquidGameType kind)
    {
        mIsEnding = false;
        mRoundWinner = null;
        mRoundNumber++;
        mRound = RoundReferees.For(kind, this, Present);
        mRound.PutAtStart();
        double reveal = Rules.Status["MATCH_INIT"];
        // Clients delete the old values before they read the new ones.
        Room.SetStatus(GameStatus.MATCH_INIT, GameStatus.READY_TO_GO, reveal,
            reader => DescribeWithPositions(reader).PutTexts(Game.DEL_KEYS, [Game.WINNERS, Game.TEAMS, Game.CUSTOM_DATA]));
        After(reveal, GetReady);
    }

    void GetReady()
    {
        double seconds = Rules.Status["READY_TO_GO"] + mRound!.ExtraPreparation;
        Room.SetStatus(GameStatus.READY_TO_GO, GameStatus.IN_PROGRESS, seconds);
        After(seconds, Play);
    }

    void Play()
    {
        ResetIdleTimes();
        mRound!.Begin();
        Room.SetStatus(GameStatus.IN_PROGRESS, GameStatus.IN_PROGRESS_CUTSCENE, mRound.Seconds);
    }

    /// <summary>Everything that the reader may know, including everybody's position.</summary>
    KeyValues DescribeWithPositions(ClassicSeat reader)
    {
        KeyValues game = ClassicRoom.PlayerChanges([.. Present.Select(DescribePlayer)]);
        Describe(reader, game);
        return game;

        KeyValues DescribePlayer(Contestant who) => Describe(who, who.Seat.BeginRecord())
            .PutObject(Player.POSITION, who.Seat.Position!.ToSFS())
            .PutObject(Player.CUSTOM_DATA, who.Seat.CustomData ?? new PlayerCustomData().ToSFS());
    }

    /// <summary>
    /// Number of players who have to pass before their squad wins the round. In rounds that a squad plays together, or that the first player decides,
    /// it is one.
    /// </summary>
    int NeededIn(SquidGameType round)
    {
        if (!Rounds.Kinds[$"{round}"].IsCounted) return 1;
        int largestSquad = Squads.Max(s => s.Members.Count);
        return Math.Max(1, (int)Math.Ceiling(largestSquad * Rules.Winners));
    }

    /// <summary>The squad with the most players who have passed, if they are enough; otherwise null. In a tie, chance decides.</summary>
    IslandSquad? Best(int needed) => Squads
        .Where(s => ThroughOf(s) >= needed)
        .OrderByDescending(ThroughOf)
        .ThenBy(_ => World.Chance.Next())
        .FirstOrDefault();

    int ThroughOf(IslandSquad squad) => mRound!.Through.Count(squad.Members.Contains);

    void ShowCutScene()
    {
        double length = mRound!.CutScene;
        Room.SetStatus(GameStatus.IN_PROGRESS_CUTSCENE, GameStatus.IN_PROGRESS_RESULT, length,
            new KeyValues(capacity: 5).PutTexts(Game.WINNERS, IdsOf(mRoundWinner!)));
        mRound.PlayCutScene();
        After(length, ShowResult);
    }

    void ShowResult()
    {
        IslandSquad winner = mRoundWinner!;
        GiveCrown(winner, mRound!.Kind);
        bool isDecided = winner.Crowns >= CrownsToWin;
        double length = Rules.Status["IN_PROGRESS_RESULT"];
        KeyValues game = new KeyValues(capacity: 5)
            .PutTexts(Game.WINNERS, IdsOf(winner))
            .PutObject(Game.SQUID_ISLAND_DATA, new KeyValues(capacity: 1).PutObjects(SquidIslandData.PLAYED_GAMES, DescribePlayed()));
        Room.SetStatus(GameStatus.IN_PROGRESS_RESULT, isDecided ? GameStatus.GAME_END : GameStatus.IN_ISLAND, length, game);
        After(length, () =>
        {
            if (isDecided) End(winner);
            else BackToIsland();
        });
    }

    void BackToIsland()
    {
        mRound = null;
        mCaller = null;
        mVote = null;
        foreach (Contestant player in Present)
        {
            player.Seat.CustomData = null;
            player.Team = "";
        }
        mRoaming.Deal();
        IsRoaming = true;
        mRoaming.Begin();
        ResetIdleTimes();
        Room.SetStatus(GameStatus.IN_ISLAND, GameStatus.MEETING_VOTING, Rules.Status["IN_ISLAND"], reader =>
        {
            KeyValues game = DescribeWithPositions(reader);
            // Clients delete the old values, such as the tasks of the last time, before they read the new ones.
            game.GetObject(Game.SQUID_ISLAND_DATA)!.PutTexts(SquidIslandData.DEL_KEYS, [SquidIslandData.PUMBLE_TASKS, SquidIslandData.GUARD_TASKS]);
            return game.PutTexts(Game.DEL_KEYS, [Game.CURRENT_SQUIDGAME, Game.WINNERS, Game.TEAMS, Game.MEETING_BY]);
        });
    }

    void GiveCrown(IslandSquad squad, SquidGameType round)
    {
        squad.Crowns++;
        mPlayed.Add((round, squad.Role));
    }

    void End(IslandSquad winner)
    {
        if (HasEnded) return;
        Winner = winner;
        IsRoaming = false;
        mScenes = null;
        bool hasBegun = mBeganAt != default;
        double seconds = hasBegun ? (World.Now - mBeganAt).TotalSeconds : 0;
        foreach (Contestant player in Present)
        {
            MatchResult result = SquadOf(player) == winner ? MatchResult.Win : MatchResult.Loss;
            Report.End(player.Seat, result, StatisticsOf(player), seconds);
            player.Seat.Status = PlayerInGameStatus.IN_GAME_END;
        }
        KeyValues game = ClassicRoom.PlayerChanges([.. Present.Select(p => p.Seat.BeginRecord().PutByte(Player.IN_GAME_STATUS, (byte)p.Seat.Status))]);
        DescribeEnd(game);
        game.PutObject(Game.SQUID_ISLAND_DATA, new KeyValues(capacity: 1).PutObjects(SquidIslandData.PLAYED_GAMES, DescribePlayed()));
        double length = Rules.Status["GAME_END"];
        Room.SetStatus(GameStatus.GAME_END, GameStatus.LOBBY, length, game);
        FinishAfter(length);
    }

    void DescribeEnd(KeyValues game) => game.PutByte(Game.WINNER, (byte)Winner!.Role).PutTexts(Game.WINNERS, IdsOf(Winner));

    Dictionary<string, int> StatisticsOf(Contestant who) => new()
    {
        [MatchStats.TASKS] = TasksDoneBy(who),
        [MatchStats.ROLE] = (int)SquadOf(who).Role,
    };

    void After(double seconds, Action action) => Room.Later.MoveOnAfter(seconds, () =>
    {
        if (!HasEnded && Room.Match == this) action();
    });
}
