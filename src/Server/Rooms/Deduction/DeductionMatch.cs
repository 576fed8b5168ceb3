using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>What the hidden-role modes share: who plays which part and who may know of it, the tasks, the end and the pay.</summary>
public abstract class DeductionMatch : ClassicMatch
{
    readonly List<Suspect> mSuspects = [];
    SceneWait? mScenes;
    GameHighlight mHighlight;
    Schedule.Entry? mReveal;
    DateTimeOffset mPlayedSince;

    protected DeductionMatch(ClassicRoom room, DeductionRules rules, Func<MapLayout, MapLayout>? furnish = null) : base(room)
    {
        Rules = rules;
        Map = MapLayout.Load(Path.Combine(World.Content.Folder, "maps"), room.Plan.Map.ToString());
        if (furnish is not null) Map = furnish(Map);
        Book = new ChoreBook(World.Content, room.Plan.Map);
        Footing = new Footing(Map);
        Eyes = new Eyesight(this);
        Horizon = new Horizon(this);
        Errands = new Errands(this);
        Pets = new Companions(this);
    }

    public new ClassicRoom Room => base.Room;
    public DeductionRules Rules { get; }
    public MapLayout Map { get; }
    public ChoreBook Book { get; }
    public Eyesight Eyes { get; }
    public Horizon Horizon { get; }
    public Errands Errands { get; }
    public Companions Pets { get; }
    public Footing Footing { get; }
    public DateTimeOffset Now => World.Now;
    public Random Chance => World.Chance;

    /// <summary>All who began, also those who have died or left.</summary>
    public IReadOnlyList<Suspect> Suspects => mSuspects;
    public IEnumerable<Suspect> Living => mSuspects.Where(s => s.IsPlaying);
    public IEnumerable<Suspect> Devils => Living.Where(s => s.IsDevil);
    public IEnumerable<Suspect> Pumbles => Living.Where(s => !s.IsDevil);
    public PlayerRole Winner { get; private set; }
    public bool HasEnded => Winner != PlayerRole.NONE;
    public bool IsRunning => Room.Status == GameStatus.IN_PROGRESS && !HasEnded;

    /// <summary>Where the map has one.</summary>
    public virtual MazeRace? Maze => null;

    public Suspect? Find(string? id) => mSuspects.Find(s => s.Id == id);

    /// <summary>Asked for everybody with each step that anybody takes: this leaves no garbage.</summary>
    public Suspect? Find(ClassicSeat seat)
    {
        foreach (Suspect suspect in mSuspects)
            if (suspect.Seat == seat) return suspect;
        return null;
    }

    /// <summary>The scenes are open and the roles are shown: now it begins.</summary>
    protected abstract void Play();

    /// <summary>Is it decided? Asked whenever somebody dies, leaves or ends a task.</summary>
    public abstract void CheckEnd();

    /// <summary>Whether somebody has his hands free for a task.</summary>
    public virtual bool MayWork(Suspect who) => true;

    /// <summary>Everybody hears at once how far the tasks are.</summary>
    public virtual bool CountsAloud => Room.Settings.TaskBarUpdate == TaskbarUpdate.ALWAYS;

    /// <summary>Somebody has just set to work.</summary>
    public virtual void SawStart(Suspect worker, Chore begun)
    {
    }

    /// <summary>Somebody's task moved the bar.</summary>
    public virtual void SawWork(Suspect worker, Chore done)
    {
    }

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
        mScenes = new SceneWait(Room, Rules.Status["load"]);
        Room.TellStart(GameStatus.MATCH_INIT);
    }

    public override void Step()
    {
        if (mScenes?.KeepWaiting() == false) ShowRoles();
        if (!IsRunning) return;
        foreach (Suspect suspect in mSuspects) suspect.NotePlace();
        Errands.Step();
    }

    public override bool Receive(ClassicSeat sender, string command, KeyValues data)
    {
        if (command == RoomSendCommands.GAME_INIT) mScenes?.Opened(sender);
        if (Find(sender) is not { } suspect) return false;
        return Pets.Receive(suspect, command, data) || Errands.Receive(suspect, command, data) || Receive(suspect, command, data);
    }

    protected abstract bool Receive(Suspect sender, string command, KeyValues data);

    public override bool LetsMove(ClassicSeat sender, Position to) =>
        Find(sender) is { } suspect && !HasEnded && Footing.Allows(sender, to, SpeedOf(suspect), passesWalls: suspect.IsGhost);

    public override void LookRound() => Horizon.Look();

    public sealed override Position PlaceFor(ClassicSeat reader, ClassicSeat seat) =>
        Horizon.Hides(reader, seat) ? Position.Nowhere : PlaceAsKnown(reader, seat);

    /// <summary>Where one player takes another to be whom he may be told of.</summary>
    public virtual Position PlaceAsKnown(ClassicSeat reader, ClassicSeat seat) => seat.Position!;

    /// <summary>An arrow shows him the way there, however far it is.</summary>
    public virtual bool LeadsTo(Suspect reader, Suspect who) => false;

    /// <summary>He may stand somewhere else in a moment, without walking there.</summary>
    public virtual bool IsBeingLed(Suspect who) => Maze?.Has(who) == true;

    /// <summary>Where he opens his eyes next.</summary>
    public virtual Vector2 LooksFrom(Suspect who) => who.Place;

    public float SpeedOf(Suspect suspect) =>
        Rules.Walk.Speed * Room.Settings.PlayerSpeed * (suspect.IsGhost ? Rules.Walk.Ghost : suspect.IsDevil ? Rules.Walk.Hunter : 1) * Pets.Haste(suspect);

    /// <summary>So far whoever runs may be ahead of where the room has him: it adds to whatever he can reach.</summary>
    public float Ahead => Rules.Reach.Delay * MathF.Max(1, Room.Settings.PlayerSpeed);

    /// <summary>As the one who reaches out sees it, and no wall stands between them.</summary>
    protected bool IsAtHand(Suspect who, Suspect whom, float reach) => whom.SeenAt.Any(
        place => Vector2.Distance(who.Place, place) <= reach + Ahead && Map.Obstacles.CanSee(who.Place, place));

    /// <summary>After whatever spared him the rest.</summary>
    public virtual void RestAfterKill(Suspect killer)
    {
    }

    /// <summary>A ghost may just watch.</summary>
    public override bool MustAct(ClassicSeat seat) => seat.IsAlive && IsRunning;

    /// <summary>His program may be a new one, which does not know where his hand lay and what his pet was at.</summary>
    public override void CameBack(ClassicSeat seat)
    {
        base.CameBack(seat);
        if (seat.CustomData is null || Find(seat) is not { } suspect) return;
        Pets.CallBack(suspect);
        Change(suspect, custom => (custom.IsPetDoingTask, custom.TouchDownLocation) = (false, ""));
    }

    public override void Left(ClassicSeat seat)
    {
        if (Find(seat) is not { HasLeft: false } suspect) return;
        // Who has died has played his part.
        if (suspect.IsGhost && !HasEnded) Report.End(seat, MatchResult.Loss, StatisticsOf(suspect), SecondsAlive(suspect));
        suspect.HasLeft = true;
        if (HasEnded) return;
        if (mPlayedSince == default) Recast(suspect);
        Errands.TellBar();
        CheckEnd();
    }

    public override void Describe(ClassicSeat reader, KeyValues game)
    {
        Errands.WithBar(game);
        if (HasEnded) DescribeEnd(game);
    }

    public override void Describe(ClassicSeat reader, ClassicSeat seat, KeyValues player)
    {
        if (Find(seat) is not { } suspect) return;
        player.PutByte(Player.ROLE, (byte)RoleFor(reader, suspect)).PutBool(Player.IS_DEAD, !seat.IsAlive)
            .PutByte(Player.DEAD_REASON, (byte)suspect.DeadReason).PutBool(Player.PET_POWER, Pets.MayKnow(reader, suspect) && Pets.IsActive(suspect));
        if (suspect.Body is { } body) player.PutObject(Player.DEAD_AT, body.ToSFS());
        if (reader == seat || (AreRolesOpen && Room.Settings.TaskBarUpdate == TaskbarUpdate.ALWAYS)) player.PutBool(Player.ALL_TASKS_DONE, suspect.IsThrough);
        if (reader != seat) return;
        player.PutObjects(Player.TASKS, suspect.Chores.Select(c => c.Describe()))
            .PutInt(Player.EMERGENCY_MEETINGS_LEFT, suspect.CallsLeft).PutBool(Player.IS_AUTO_COMPLETE_TASK, suspect.LetsChoresDoThemselves)
            .PutUtf(Player.AUTO_COMPLETE_TASK_ID, suspect.DoingItself?.Id ?? "").PutUtf(Player.VOTED_FOR, suspect.Vote);
    }

    /// <summary>His body stays where he was killed, for others to find, and where roles are open his head stays among those of his side.</summary>
    public override void DescribeLeft(ClassicSeat seat, KeyValues player)
    {
        if (Find(seat) is not { } suspect) return;
        if (AreRolesOpen) player.PutByte(Player.ROLE, (byte)RoleFor(seat, suspect));
        if (suspect.Body is not { } body) return;
        player.PutBool(Player.IS_DEAD, true).PutByte(Player.DEAD_REASON, (byte)suspect.DeadReason).PutObject(Player.DEAD_AT, body.ToSFS());
    }

    /// <summary>A devil is a pumble like all others to whoever has not seen through him.</summary>
    public PlayerRole RoleFor(ClassicSeat reader, Suspect suspect)
    {
        if (!suspect.IsDevil) return PlayerRole.PUMBLE;
        bool knows = HasEnded || AreRolesOpen || suspect.IsUnmasked || reader == suspect.Seat
            || (Find(reader) is { } other && (other.IsDevil || suspect.SeenThroughBy.Contains(other)));
        return knows ? PlayerRole.DEVIL : PlayerRole.PUMBLE;
    }

    /// <summary>As everybody may know it: an ejection that tells no role leaves the number open.</summary>
    public int DevilsAsKnown => mSuspects.Count(s => s.IsDevil && !(s.HasLeft || (!s.Seat.IsAlive && s.IsUnmasked)));

    /// <summary>Everybody back to the place where he began.</summary>
    protected void PutAtStart()
    {
        foreach (Suspect suspect in mSuspects.Where(s => !s.HasLeft))
        {
            Put(suspect, StartOf(suspect));
            suspect.NoteBrought();
        }
    }

    /// <summary>The map with everything that is in his way.</summary>
    public virtual MapLayout WaysOf(Suspect who) => Maze?.Has(who) == true ? Maze.Ways : Map;

    public virtual Vector2 StartOf(Suspect suspect) => Spot("listPlayerSpawn", suspect);

    protected Vector2 Spot(string list, Suspect suspect) => Map.Spawns[list] is var places ? places[suspect.Seat.Spawn % places.Length] : default;

    /// <summary>Somewhere else, without walking there.</summary>
    public void Put(Suspect suspect, Vector2 place)
    {
        suspect.Seat.MoveTo(new Position(place.X, place.Y, null, null, place.X < 0 ? Direction.RIGHT : Direction.LEFT, (int)PlayerState.Idle));
        suspect.ForgetPlaces();
        suspect.Seat.Walker.WasPut();
    }

    /// <summary>The same; bots go on from there.</summary>
    public virtual void Lead(Suspect who, Vector2 place) => Put(who, place);

    /// <summary>Changes what a player of the server's tells about himself.</summary>
    public void Change(Suspect bot, Action<PlayerCustomData> change)
    {
        PlayerCustomData custom = bot.Seat.ReadCustomData();
        change(custom);
        Room.TellCustomData(bot.Seat, custom);
    }

    protected void PutOut(Suspect who, DeadReason reason)
    {
        who.Die(reason, Now);
        Report.PutOut(who.Seat, StatisticsOf(who), SecondsAlive(who));
    }

    protected void End(PlayerRole winner, bool bySabotage = false)
    {
        if (HasEnded) return;
        Winner = winner;
        mHighlight = Highlight();
        foreach (Suspect suspect in mSuspects.Where(s => !s.HasLeft))
        {
            bool hasWon = suspect.IsDevil == (winner == PlayerRole.DEVIL);
            Dictionary<string, int> statistics = StatisticsOf(suspect);
            if (bySabotage && hasWon) statistics[WinStatistic] = 1;
            Report.End(suspect.Seat, hasWon ? MatchResult.Win : MatchResult.Loss, statistics, SecondsAlive(suspect));
            suspect.Seat.Status = PlayerInGameStatus.IN_GAME_END;
            suspect.Timers.Clear();
        }
        double length = Rules.Status["GAME_END"];
        Room.Timers.Clear();
        Room.SetStatus(GameStatus.GAME_END, GameStatus.LOBBY, length, reader =>
        {
            KeyValues game = ClassicRoom.Changed([.. mSuspects.Where(s => !s.HasLeft).Select(Ending)]);
            game.PutObjects(Game.LEFT_PLAYERS, mSuspects.Where(s => s.HasLeft).Select(Ending));
            DescribeEnd(game);
            return game;

            KeyValues Ending(Suspect s) => s.Seat.Names().PutByte(Player.IN_GAME_STATUS, (byte)s.Seat.Status).PutByte(Player.ROLE, (byte)RoleFor(reader, s))
                .PutBool(Player.IS_DEAD, !s.Seat.IsAlive).PutByte(Player.DEAD_REASON, (byte)s.DeadReason);
        });
        FinishAfter(length);
    }

    void DescribeEnd(KeyValues game) => game.PutByte(Game.WINNER, (byte)Winner).PutByte(Game.HIGHLIGHT, (byte)mHighlight)
        .PutTexts(Game.WINNERS, mSuspects.Where(s => !s.HasLeft && s.IsDevil == (Winner == PlayerRole.DEVIL)).Select(s => s.Id));

    /// <summary>How near the pumbles were to winning when they lost.</summary>
    protected virtual double PumblesCame => Errands.Done / (double)Math.Max(1, Errands.All);

    /// <summary>The fewer pumbles were lost, the easier theirs; the fewer devils and the nearer the pumbles came, the harder the other one.</summary>
    GameHighlight Highlight()
    {
        DeductionRules.HighlightRules rules = Rules.Highlights;
        int lost = mSuspects.Count(s => s.IsDevil == (Winner == PlayerRole.DEVIL) && IsLost(s));
        if (Winner == PlayerRole.PUMBLE)
            return lost <= rules.Flawless ? GameHighlight.PUMBLE_FLAWLESS : lost <= rules.Easy ? GameHighlight.PUMBLE_EASY
                : lost <= rules.Challenging ? GameHighlight.PUMBLE_CHALLENGING : GameHighlight.PUMBLE_CLOSECALL;
        if (lost == 0 && PumblesCame < 0.5) return GameHighlight.DEVIL_BRUTUAL;
        if (lost == 0 && PumblesCame <= 0.75) return GameHighlight.DEVIL_EASY;
        return Devils.Count() > 1 ? GameHighlight.DEVIL_CHALLENGING : GameHighlight.DEVIL_TOUGH;
    }

    /// <summary>Whether his side had to do without him at the end.</summary>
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
    /// Chance decides who is a devil, but whose line has broken would hunt nobody. Who has only minimised his game may be one:
    /// else he could choose his part, and everybody who saw him flicker would know it.
    /// </summary>
    void Cast()
    {
        List<ClassicSeat> seats = [.. Room.Players];
        int devils = Rules.Players.Devils.First(row => seats.Count <= row.UpTo || row == Rules.Players.Devils[^1]).Devils;
        HashSet<ClassicSeat> chosen = [.. seats.OrderBy(s => !IsOnLine(s)).ThenBy(_ => Chance.Next()).Take(devils)];
        mSuspects.AddRange(seats.Select(seat => new Suspect(seat, chosen.Contains(seat))));
    }

    static bool IsOnLine(ClassicSeat seat) => seat.IsBot || seat.Visitor is { IsSilent: false };

    /// <summary>
    /// Somebody has gone before it began. If he was a devil another takes his part: a bot where there is one, who has not been shown that he is none.
    /// All hear the whole state anew whoever it was, and among people have time to read it, so that nobody can tell.
    /// </summary>
    void Recast(params Suspect[] gone)
    {
        bool isAmongPeople = !Pumbles.Any(s => s.IsBot);
        foreach (Suspect devil in gone.Where(s => s.IsDevil))
        {
            if (Pumbles.Count() < 2) break;
            Suspect heir = Pumbles.OrderBy(s => !IsOnLine(s.Seat)).ThenBy(s => !s.IsBot).ThenBy(_ => Chance.Next()).First();
            heir.StandInFor(devil);
        }
        PutAtStart();
        if (isAmongPeople && mReveal is not null) Reveal();
        Room.Later.After(0, Room.TellWhole);
    }

    void ShowRoles()
    {
        mScenes = null;
        // Whoever leaves because his part does not please him has left a match.
        Report.Begin(Rules.Status["MATCH_INIT"]);
        Reveal();
    }

    void Reveal()
    {
        double length = Rules.Status["MATCH_INIT"];
        mReveal?.Cancel();
        Room.StartTimer(TimerType.STATUS_CHANGE_IN, length);
        mReveal = Room.Later.MoveOnAfter(length, () =>
        {
            if (HasEnded) return;
            // Only when no devil is left: who comes back as a pumble must not know one.
            if (Devils.Any() && !Devils.Any(s => IsOnLine(s.Seat)) && Pumbles.Count() > 1 && Pumbles.Any(s => IsOnLine(s.Seat)))
            {
                Recast([.. Devils]);
                Reveal();
                return;
            }
            foreach (ClassicSeat seat in Room.Seats) seat.LastSign = Now;
            mPlayedSince = Now;
            Play();
            CheckEnd();
        });
    }
}
