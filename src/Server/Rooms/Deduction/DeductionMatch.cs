using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>Base class for matches of the hidden-role modes: deals out roles and tasks, controls who may know which role, and reports the results.</summary>
public abstract class DeductionMatch : ClassicMatch
{
    /// <summary>Distance within which a ghost counts as standing beside its body. It may already have taken a step when its client reports.</summary>
    const float kBesideBody = 1;

    readonly List<Suspect> mSuspects = [];

    /// <summary>Waits until the clients have opened the scene; null before and after that.</summary>
    SceneWait? mScenes;
    GameHighlight mHighlight;

    /// <summary>The scheduled end of the time in which players see their roles; null until that time begins.</summary>
    Schedule.Entry? mReveal;

    /// <summary>When the game itself has begun, after the roles were shown; the default value before that.</summary>
    DateTimeOffset mPlayedSince;

    protected DeductionMatch(ClassicRoom room, DeductionRules rules, Func<MapLayout, MapLayout>? adaptMap = null) : base(room)
    {
        Rules = rules;
        Map = MapLayout.Load(Path.Combine(World.Content.Folder, "maps"), room.Plan.Map.ToString());
        if (adaptMap is not null) Map = adaptMap(Map);
        Book = new ChoreBook(World.Content, room.Plan.Map);
        Footing = new WalkCheck(Map);
        Eyes = new Eyesight(this);
        PositionFilter = new PositionFilter(this);
        Tasks = new PlayerTasks(this);
        Pets = new Companions(this);
    }

    public DeductionRules Rules { get; }
    public MapLayout Map { get; }
    public ChoreBook Book { get; }
    public Eyesight Eyes { get; }
    public PositionFilter PositionFilter { get; }
    public PlayerTasks Tasks { get; }
    public Companions Pets { get; }
    public WalkCheck Footing { get; }
    public DateTimeOffset Now => World.Now;
    public Random Chance => World.Chance;

    /// <summary>Everybody with whom the match began, including those who have died or left.</summary>
    public IReadOnlyList<Suspect> Suspects => mSuspects;
    public IEnumerable<Suspect> Living => mSuspects.Where(s => s.IsPlaying);

    /// <summary>The living devils.</summary>
    public IEnumerable<Suspect> Devils => Living.Where(s => s.IsDevil);

    /// <summary>The living players who aren't devils.</summary>
    public IEnumerable<Suspect> Pumbles => Living.Where(s => !s.IsDevil);
    public PlayerRole Winner { get; private set; }
    public bool HasEnded => Winner != PlayerRole.NONE;

    /// <summary>
    /// True from the end of the role reveal until the match is decided, except during meetings. It is still true while a meeting is announced.
    /// </summary>
    public bool IsRunning => Room.Status == GameStatus.IN_PROGRESS && !HasEnded;

    /// <summary>The maze; null in modes without one.</summary>
    public virtual MazeRace? Maze => null;

    public Suspect? Find(string? id) => mSuspects.Find(s => s.Id == id);

    /// <summary>Finds the player in a seat. Allocates nothing, since it is called for everybody with each step that a player takes.</summary>
    public Suspect? Find(ClassicSeat seat)
    {
        foreach (Suspect suspect in mSuspects)
            if (suspect.Seat == seat) return suspect;
        return null;
    }

    /// <summary>Begins the game itself, after the roles were shown.</summary>
    protected abstract void Play();

    /// <summary>Ends the match if it is decided.</summary>
    public abstract void CheckEnd();

    /// <summary>Whether the player is free to work on tasks.</summary>
    public virtual bool MayWork(Suspect who) => true;

    /// <summary>True if the task bar is sent to everybody after each task.</summary>
    public virtual bool IsTaskBarLive => Room.Settings.TaskBarUpdate == TaskbarUpdate.ALWAYS;

    /// <summary>Called after a player has begun a task.</summary>
    public virtual void OnTaskBegun(Suspect worker, Chore begun)
    {
    }

    /// <summary>Called after a player has finished a task.</summary>
    public virtual void OnTaskDone(Suspect worker, Chore done)
    {
    }

    /// <summary>Name of the statistic that is set for players who have won by sabotage.</summary>
    protected abstract string WinStatistic { get; }

    public override void Begin()
    {
        Cast();
        foreach (Suspect suspect in mSuspects)
        {
            suspect.Seat.IsAlive = true;
            suspect.CallsLeft = Room.Settings.EmergencyCalls;
            suspect.Chores.AddRange(Book.For(Chance, Room.Settings.ShortTasks, Room.Settings.LongTasks));
        }
        Pets.Begin();
        PutAtStart();
        mScenes = new SceneWait(Room, timeout: Rules.Status["load"]);
        Room.TellStart(GameStatus.MATCH_INIT);
    }

    public override void Step()
    {
        bool isWaitOver = mScenes is not null && !mScenes.WaitOneStep();
        if (isWaitOver) ShowRoles();
        if (!IsRunning) return;
        foreach (Suspect suspect in mSuspects) suspect.NotePlace();
        Tasks.Step();
    }

    public override bool Receive(ClassicSeat sender, string command, KeyValues data)
    {
        if (command == RoomSendCommands.GAME_INIT) mScenes?.Opened(sender);
        if (Find(sender) is not { } suspect) return false;
        // A pet can do a task in its owner's place, so it comes first.
        return Pets.Receive(suspect, command, data) || Tasks.Receive(suspect, command, data) || Receive(suspect, command, data);
    }

    /// <summary>Handles a command that is neither for a pet nor for a player's task. Returns true if nothing is left to do for the room.</summary>
    protected abstract bool Receive(Suspect sender, string command, KeyValues data);

    public override bool ReceiveMove(ClassicSeat sender, Position to)
    {
        if (Find(sender) is not { } suspect || HasEnded) return false;
        return RisesFromBody(suspect, to) || Footing.WalkTowards(sender, to, SpeedOf(suspect), passesWalls: suspect.IsGhost);
    }

    /// <summary>
    /// Whether a player who has just been killed reports a position beside the body. With a bad connection, players run on for some seconds before they
    /// learn of their death. Their client then takes them back to the body at once.
    /// </summary>
    bool RisesFromBody(Suspect suspect, Position to)
    {
        if (!suspect.IsGhost || suspect.Body is not { } body) return false;
        LobbyRules.LineRules line = Room.World.Line;
        bool hasJustDied = Now - suspect.Died < TimeSpan.FromSeconds(line.Jitter + line.Pause);
        return hasJustDied && Vector2.Distance(WalkCheck.PlaceOf(to), WalkCheck.PlaceOf(body)) < kBesideBody;
    }

    public override void LookRound() => PositionFilter.Look();

    public sealed override Position PlaceFor(ClassicSeat reader, ClassicSeat seat) =>
        PositionFilter.Hides(reader, seat) ? Position.Nowhere : PlaceAsKnown(reader, seat);

    /// <summary>
    /// The position of a player as it is sent to the reader, unless the player is too far away. If the player is hidden, for example in a vent, it may be a
    /// false one.
    /// </summary>
    public virtual Position PlaceAsKnown(ClassicSeat reader, ClassicSeat seat) => seat.Position!;

    /// <summary>Whether an arrow leads the reader to another player. The position is then sent however far away that player is.</summary>
    public virtual bool LeadsTo(Suspect reader, Suspect who) => false;

    /// <summary>Whether the game may soon move the player far away. The client then receives the positions of all players, however distant they are.</summary>
    public virtual bool IsBeingLed(Suspect who) => Maze?.Has(who) == true;

    /// <summary>Point from which the player sees.</summary>
    public virtual Vector2 ViewpointOf(Suspect who) => who.Place;

    public float SpeedOf(Suspect suspect)
    {
        float pace = suspect switch
        {
            { IsGhost: true } => Rules.Walk.Ghost,
            { IsDevil: true } => Rules.Walk.Hunter,
            _ => 1,
        };
        return Rules.Walk.Speed * Room.Settings.PlayerSpeed * pace * Pets.Haste(suspect);
    }

    /// <summary>Distance by which a running player may be ahead of the position that the server knows. It is added to the reach of everybody.</summary>
    public float ReachTolerance => Rules.Reach.Delay * MathF.Max(1, Room.Settings.PlayerSpeed);

    /// <summary>Whether a player can reach another one without a wall in between. Clients show others with a delay, so recent positions count, too.</summary>
    protected bool IsAtHand(Suspect who, Suspect whom, float reach) => whom.SeenAt.Any(
        place => Vector2.Distance(who.Place, place) <= reach + ReachTolerance && Map.Obstacles.CanSee(who.Place, place));

    /// <summary>Starts the countdown until a devil can kill again, if the mode has one. A pet's power can delay this until the power ends.</summary>
    public virtual void RestAfterKill(Suspect killer)
    {
    }

    /// <summary>Only living players are evicted if they do nothing. Ghosts may just watch.</summary>
    public override bool MustAct(ClassicSeat seat) => seat.IsAlive && IsRunning;

    /// <summary>Resets the player's pet and the repair spot that they held, since a restarted client knows nothing of either.</summary>
    public override void CameBack(ClassicSeat seat)
    {
        base.CameBack(seat);
        if (seat.CustomData is null || Find(seat) is not { } suspect) return;
        Pets.CallBack(suspect);
        Change(suspect, custom =>
        {
            custom.IsPetDoingTask = false;
            custom.TouchDownLocation = "";
        });
    }

    public override void Left(ClassicSeat seat)
    {
        if (Find(seat) is not { HasLeft: false } suspect) return;
        // A ghost who leaves hasn't given up: the match counts as played.
        if (suspect.IsGhost && !HasEnded) Report.End(seat, MatchResult.Loss, StatisticsOf(suspect), SecondsAlive(suspect));
        suspect.HasLeft = true;
        if (HasEnded) return;
        bool hasGameBegun = mPlayedSince != default;
        if (!hasGameBegun) LeftBeforeGame(suspect);
        Tasks.TellBar();
        CheckEnd();
    }

    public override void Describe(ClassicSeat reader, KeyValues game)
    {
        Tasks.WithBar(game);
        if (HasEnded) DescribeEnd(game);
    }

    public override void Describe(ClassicSeat reader, ClassicSeat seat, KeyValues player)
    {
        if (Find(seat) is not { } suspect) return;
        player.PutByte(Player.ROLE, (byte)RoleFor(reader, suspect)).PutBool(Player.IS_DEAD, !seat.IsAlive)
            .PutByte(Player.DEAD_REASON, (byte)suspect.DeadReason).PutBool(Player.PET_POWER, Pets.MayKnow(reader, suspect) && Pets.IsActive(suspect));
        if (suspect.Body is { } body) player.PutObject(Player.DEAD_AT, body.ToSFS());
        bool mayKnowProgress = reader == seat || (AreRolesOpen && Room.Settings.TaskBarUpdate == TaskbarUpdate.ALWAYS);
        if (mayKnowProgress) player.PutBool(Player.ALL_TASKS_DONE, suspect.HasDoneAllTasks);
        if (reader != seat) return;
        player.PutObjects(Player.TASKS, suspect.Chores.Select(c => c.Describe()))
            .PutInt(Player.EMERGENCY_MEETINGS_LEFT, suspect.CallsLeft).PutBool(Player.IS_AUTO_COMPLETE_TASK, suspect.HasAutomaticTasks)
            .PutUtf(Player.AUTO_COMPLETE_TASK_ID, suspect.AutomaticTask?.Id ?? "").PutUtf(Player.VOTED_FOR, suspect.Vote);
    }

    /// <summary>
    /// Describes a player who has left: the body, which others can still find, and the role if roles are open, so that clients still show the player in the
    /// correct team.
    /// </summary>
    public override void DescribeLeft(ClassicSeat seat, KeyValues player)
    {
        if (Find(seat) is not { } suspect) return;
        if (AreRolesOpen) player.PutByte(Player.ROLE, (byte)(suspect.IsDevil ? PlayerRole.DEVIL : PlayerRole.PUMBLE));
        if (suspect.Body is not { } body) return;
        player.PutBool(Player.IS_DEAD, true).PutByte(Player.DEAD_REASON, (byte)suspect.DeadReason).PutObject(Player.DEAD_AT, body.ToSFS());
    }

    /// <summary>The player's role, as far as the reader knows it: a devil counts as a pumble for everybody who doesn't know better.</summary>
    public PlayerRole RoleFor(ClassicSeat reader, Suspect suspect)
    {
        if (!suspect.IsDevil) return PlayerRole.PUMBLE;
        if (HasEnded || AreRolesOpen || suspect.IsUnmasked || reader == suspect.Seat) return PlayerRole.DEVIL;
        bool knows = Find(reader) is { } other && (other.IsDevil || suspect.KnownAsDevilTo.Contains(other));
        return knows ? PlayerRole.DEVIL : PlayerRole.PUMBLE;
    }

    /// <summary>Number of remaining devils, as far as everybody may know it. A devil who was ejected without revealing the role still counts.</summary>
    public int DevilsAsKnown => mSuspects.Count(s => s.IsDevil && !s.HasLeft && (s.Seat.IsAlive || !s.IsUnmasked));

    /// <summary>Moves everybody to their spawn points.</summary>
    protected void PutAtStart()
    {
        foreach (Suspect suspect in mSuspects.Where(s => !s.HasLeft))
        {
            Put(suspect, StartOf(suspect));
            // Tells the bots that the player hasn't walked here.
            suspect.NoteBrought();
        }
    }

    /// <summary>The map with all obstacles that are in this player's way.</summary>
    public virtual MapLayout MapFor(Suspect who) => Maze?.Has(who) == true ? Maze.CurrentMap : Map;

    public virtual Vector2 StartOf(Suspect suspect) => Spot("listPlayerSpawn", suspect);

    /// <summary>The player's spawn point in one of the map's lists.</summary>
    protected Vector2 Spot(string list, Suspect suspect)
    {
        Vector2[] places = Map.Spawns[list];
        return places[suspect.Seat.Spawn % places.Length];
    }

    /// <summary>Moves a player to another place at once, without a walk.</summary>
    public void Put(Suspect suspect, Vector2 place)
    {
        Direction towardsMiddle = place.X < 0 ? Direction.RIGHT : Direction.LEFT;
        suspect.Seat.MoveTo(new Position(place.X, place.Y, ventId: null, hiddenAtId: null, towardsMiddle, (int)PlayerState.Idle));
        suspect.ForgetPlaces();
        suspect.Seat.Walker.Restart();
    }

    /// <summary>Moves a player like <see cref="Put"/>. In modes with a maze, a bot then plans anew from there.</summary>
    public virtual void Lead(Suspect who, Vector2 place) => Put(who, place);

    /// <summary>Changes a player's custom data, as their client otherwise does, and sends it to everybody.</summary>
    public void Change(Suspect who, Action<PlayerCustomData> change)
    {
        PlayerCustomData custom = who.Seat.ReadCustomData();
        change(custom);
        Room.TellCustomData(who.Seat, custom);
    }

    /// <summary>Marks a player as dead, and saves what they have achieved so far.</summary>
    protected void Eliminate(Suspect who, DeadReason reason)
    {
        who.Die(reason, Now);
        Report.SaveEliminated(who.Seat, StatisticsOf(who), SecondsAlive(who));
    }

    protected void End(PlayerRole winner, bool bySabotage = false)
    {
        if (HasEnded) return;
        Winner = winner;
        mHighlight = Highlight();
        foreach (Suspect suspect in mSuspects.Where(s => !s.HasLeft))
        {
            bool hasWon = IsOnWinningSide(suspect);
            Dictionary<string, int> statistics = StatisticsOf(suspect);
            if (bySabotage && hasWon) statistics[WinStatistic] = 1;
            Report.End(suspect.Seat, hasWon ? MatchResult.Win : MatchResult.Loss, statistics, SecondsAlive(suspect));
            suspect.Seat.Status = PlayerInGameStatus.IN_GAME_END;
            suspect.Timers.Clear();
        }
        double length = Rules.Status["GAME_END"];
        Room.Timers.Clear();
        Room.SetStatus(GameStatus.GAME_END, next: GameStatus.LOBBY, length, EndFor);
        FinishAfter(length);
    }

    /// <summary>The changes to the room's record that the reader gets at the end: how it ended for each player, and who has won.</summary>
    KeyValues EndFor(ClassicSeat reader)
    {
        KeyValues game = ClassicRoom.PlayerChanges([.. mSuspects.Where(s => !s.HasLeft).Select(Ending)]);
        game.PutObjects(Game.LEFT_PLAYERS, mSuspects.Where(s => s.HasLeft).Select(Ending));
        DescribeEnd(game);
        return game;

        KeyValues Ending(Suspect s) => s.Seat.BeginRecord()
            .PutByte(Player.IN_GAME_STATUS, (byte)s.Seat.Status).PutByte(Player.ROLE, (byte)RoleFor(reader, s))
            .PutBool(Player.IS_DEAD, !s.Seat.IsAlive).PutByte(Player.DEAD_REASON, (byte)s.DeadReason);
    }

    void DescribeEnd(KeyValues game) => game.PutByte(Game.WINNER, (byte)Winner).PutByte(Game.HIGHLIGHT, (byte)mHighlight)
        .PutTexts(Game.WINNERS, mSuspects.Where(s => !s.HasLeft && IsOnWinningSide(s)).Select(s => s.Id));

    bool IsOnWinningSide(Suspect suspect) => suspect.IsDevil == (Winner == PlayerRole.DEVIL);

    /// <summary>How close the pumbles were to winning, from 0 to 1.</summary>
    protected virtual double PumbleProgress => Tasks.Done / (double)Math.Max(1, Tasks.All);

    /// <summary>How clear the victory was.</summary>
    GameHighlight Highlight()
    {
        DeductionRules.HighlightRules rules = Rules.Highlights;
        int winnersOutOfPlay = mSuspects.Count(s => IsOnWinningSide(s) && IsLost(s));
        if (Winner == PlayerRole.PUMBLE)
        {
            if (winnersOutOfPlay <= rules.Flawless) return GameHighlight.PUMBLE_FLAWLESS;
            if (winnersOutOfPlay <= rules.Easy) return GameHighlight.PUMBLE_EASY;
            return winnersOutOfPlay <= rules.Challenging ? GameHighlight.PUMBLE_CHALLENGING : GameHighlight.PUMBLE_CLOSECALL;
        }
        if (winnersOutOfPlay == 0 && PumbleProgress < 0.5) return GameHighlight.DEVIL_BRUTUAL;
        if (winnersOutOfPlay == 0 && PumbleProgress <= 0.75) return GameHighlight.DEVIL_EASY;
        return Devils.Count() > 1 ? GameHighlight.DEVIL_CHALLENGING : GameHighlight.DEVIL_TOUGH;
    }

    /// <summary>Whether the player was out of play when the match ended: dead, gone or, in Jailbreak, captured.</summary>
    protected virtual bool IsLost(Suspect who) => !who.IsPlaying;

    protected virtual Dictionary<string, int> StatisticsOf(Suspect suspect) => new()
    {
        [MatchStats.KILLS] = suspect.Kills,
        [MatchStats.TASKS] = suspect.ChoresDone,
        [MatchStats.DEATHS] = suspect.Seat.IsAlive ? 0 : 1,
        [MatchStats.ROLE] = (int)(suspect.IsDevil ? PlayerRole.DEVIL : PlayerRole.PUMBLE),
    };

    double SecondsAlive(Suspect suspect) => Math.Max(0, ((suspect.Died ?? Now) - mPlayedSince).TotalSeconds);

    /// <summary>
    /// Draws the devils at random, but takes players without a working connection only if no others are left. A minimised game doesn't matter:
    /// otherwise players could avoid the role, and everybody who saw them go away would know that they aren't devils.
    /// </summary>
    void Cast()
    {
        List<ClassicSeat> seats = [.. Room.Players];
        List<DeductionRules.DevilRow> rows = Rules.Players.Devils;
        // The last row also holds for more players.
        int devilCount = (rows.Find(row => seats.Count <= row.UpTo) ?? rows[^1]).Devils;
        HashSet<ClassicSeat> chosen = [.. seats.OrderByDescending(IsConnected).ThenBy(_ => Chance.Next()).Take(devilCount)];
        mSuspects.AddRange(seats.Select(seat => new Suspect(seat, isDevil: chosen.Contains(seat))));
    }

    static bool IsConnected(ClassicSeat seat) => seat.IsBot || seat.Visitor is { IsSilent: false };

    /// <summary>
    /// Called when a player has left before the game begins. Gives their role to somebody else if they were a devil. Without bots, shows the roles again in any
    /// case, so that nobody can tell whether a devil is gone.
    /// </summary>
    void LeftBeforeGame(Suspect leaver)
    {
        // Checked before the role changes hands, since a bot that takes it over is no longer a pumble.
        bool canBotTakeOver = Pumbles.Any(s => s.IsBot);
        Recast(leaver);
        bool wereRolesShown = mReveal is not null;
        // If no bot could take over, a player may have a new role, and needs time to see it.
        if (!canBotTakeOver && wereRolesShown) Reveal();
    }

    /// <summary>
    /// Called when players are gone before the game begins. For each devil among them, a pumble takes over the role: preferably a bot, since players may have
    /// seen already that they are pumbles. In any case, everybody gets the whole state again, so that nobody can tell whether a devil is gone.
    /// </summary>
    void Recast(params Suspect[] gone)
    {
        foreach (Suspect devil in gone.Where(s => s.IsDevil))
        {
            // There must still be a pumble afterwards.
            if (Pumbles.Count() < 2) break;
            Suspect successor = Pumbles
                .OrderByDescending(s => IsConnected(s.Seat))
                .ThenByDescending(s => s.IsBot)
                .ThenBy(_ => Chance.Next())
                .First();
            successor.TakeRoleOf(devil);
        }
        // Devils may have spawn points of their own.
        PutAtStart();
        // Sent after the message that a player has left.
        Room.Later.After(0, Room.TellWhole);
    }

    void ShowRoles()
    {
        mScenes = null;
        // From here on the match counts, so that players who dislike their role can't leave for free.
        Report.Begin(reveal: Rules.Status["MATCH_INIT"]);
        Reveal();
    }

    /// <summary>Gives players time to see their roles, and then begins the game. If that time is already running, it starts again.</summary>
    void Reveal()
    {
        double length = Rules.Status["MATCH_INIT"];
        mReveal?.Cancel();
        Room.StartTimer(TimerType.STATUS_CHANGE_IN, length);
        mReveal = Room.Later.MoveOnAfter(length, StartPlaying);
    }

    /// <summary>
    /// Begins the game after the roles were shown. If all devils are disconnected, gives their role to other players instead, and shows the new roles.
    /// </summary>
    void StartPlaying()
    {
        if (HasEnded) return;
        // The roles change only if no devil is connected. Otherwise, a devil who reconnects as a pumble would still know the one who had stayed.
        bool areDevilsDisconnected = Devils.Any() && Devils.All(s => !IsConnected(s.Seat));
        if (areDevilsDisconnected && Pumbles.Count() > 1 && Pumbles.Any(s => IsConnected(s.Seat)))
        {
            Recast([.. Devils]);
            // The game begins only after the new roles were shown, too.
            Reveal();
            return;
        }
        // Until now, players had nothing to do, so they don't count as idle.
        foreach (ClassicSeat seat in Room.Seats) seat.LastSign = Now;
        mPlayedSince = Now;
        Play();
        CheckEnd();
    }
}
