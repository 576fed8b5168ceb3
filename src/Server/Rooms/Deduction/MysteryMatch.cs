using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction;

/// <summary>The murder mystery: devils kill in secret, the others do tasks, and everybody votes at meetings, until one side has won.</summary>
public sealed class MysteryMatch : DeductionMatch
{
    internal readonly MysteryBots mBots;

    public MysteryMatch(ClassicRoom room) : base(room, room.Numbers<MysteryRules>())
    {
        Sabotages = new Sabotages(this);
        Vents = new Vents(this);
        Meeting = new Meeting(this);
        Maze = new MazeTrap(this);
        mBots = new MysteryBots(this);
    }

    public new MysteryRules Rules => (MysteryRules)base.Rules;
    public Sabotages Sabotages { get; }
    public Vents Vents { get; }
    public Meeting Meeting { get; }
    public override MazeTrap Maze { get; }

    /// <summary>True while players can walk about and act. False from the announcement of a meeting or a maze race until it is over.</summary>
    public bool IsOpen => IsRunning && !Meeting.IsOn && !Maze.IsRunning;

    /// <summary>True once the first meeting is over.</summary>
    public bool HasMet { get; private set; }

    protected override string WinStatistic => MatchStats.WON_BY_SABOTAGE;

    protected override void Play()
    {
        mBots.Begin();
        Maze.StartFirstCooldown();
        GoOn();
    }

    public override void Step()
    {
        base.Step();
        if (!IsRunning || Meeting.IsOn) return;
        Maze.Step();
        if (IsOpen)
        {
            Sabotages.Step();
            Vents.Step();
        }
        mBots.Step();
    }

    /// <summary>Handles a command. Returns false if the room is to go on with it, for example to send a chat message on to the players.</summary>
    protected override bool Receive(Suspect sender, string command, KeyValues data)
    {
        switch (command)
        {
            case RoomSendCommands.KILL:
                if (Find(data.GetText(RequestKeys.PLAYER_ID)) is { } victim) Kill(sender, victim);
                return true;
            case RoomSendCommands.START_MAZE: Maze.Begin(sender); return true;
            case RoomSendCommands.COMPLETE_MAZE: Maze.Finish(sender); return true;
            case RoomSendCommands.CHAT:
                // The chat opens after the announcement of a meeting: only then does IsRunning become false. Ghosts may always chat.
                bool isChatOpen = !IsRunning;
                bool mayChat = isChatOpen || !sender.IsPlaying;
                return !mayChat;
            case RoomSendCommands.TYPING:
                if (Meeting.IsOn && sender.IsPlaying) mBots.SawTyping(sender);
                return true;
            case RoomSendCommands.RELAY_ANIMATION:
                // Vent animations aren't relayed: the position tells who is in a vent, and not everybody may know it.
                bool isRelayed = new AnimationData().WithSFS(data).Type == AnimationType.EMOTE;
                return !isRelayed;
            // Ignored, since the server itself stops the kill countdown in a vent.
            case RoomSendCommands.SET_PLAYER_TIMER: return true;
            default: return Sabotages.Receive(sender, command, data) || Meeting.Receive(sender, command, data);
        }
    }

    public override void Said(ClassicSeat speaker, string message)
    {
        if (Find(speaker) is { } suspect) mBots.Hear(suspect, message);
    }

    public bool Kill(Suspect killer, Suspect victim)
    {
        if (!CanKill(killer, victim) || !IsAtHand(killer, victim, Rules.Reach.Kill)) return false;
        killer.KnownAsDevilTo.Add(victim);
        List<Suspect> witnesses = [.. Suspects.Where(s => s != victim && !s.IsDevil && (Eyes.Sees(s, killer) || Eyes.Sees(s, victim)))];
        killer.KnownAsDevilTo.UnionWith(witnesses);
        Eliminate(victim, DeadReason.KILLED);
        killer.Kills++;
        if (!Pets.IsOnSpree(killer)) RestAfterKill(killer);
        // The devil jumps onto the victim, faster than anybody can walk, so the check of the walking speed starts anew.
        killer.Seat.Walker.Restart();
        Room.TellEach(RoomHandleCommands.PLAYER_KILLED, reader => KillAsSeenBy(reader, killer, victim));
        mBots.SawKill(killer, victim, witnesses);
        Room.Later.MoveOnAfter(Rules.Kill.Animation, CheckEnd);
        return true;
    }

    public override void RestAfterKill(Suspect killer)
    {
        killer.Timers.Start(TimerType.KILL_COOLDOWN, Room.Settings.KillCoolDown / 1000.0, Now);
        // If a pet's power has let the devil kill without a cooldown, the cooldown starts when that power ends. If the devil is in a vent then, the cooldown
        // stands still until they leave it.
        if (killer.IsInVent) killer.Timers.Pause(TimerType.KILL_COOLDOWN, Now);
    }

    public bool CanKill(Suspect killer, Suspect victim)
    {
        if (!IsOpen || !killer.IsDevil || !killer.IsPlaying || killer.IsInVent) return false;
        if (victim.IsDevil || !victim.IsPlaying || Pets.IsShielded(victim)) return false;
        return killer.Timers.Left(TimerType.KILL_COOLDOWN, Now) <= 0;
    }

    /// <summary>What a reader learns of a kill: the place of the body, and the killer only if the reader may know that this player is a devil.</summary>
    (KeyValues? About, KeyValues? Game) KillAsSeenBy(ClassicSeat reader, Suspect killer, Suspect victim)
    {
        bool knows = RoleFor(reader, killer) == PlayerRole.DEVIL;
        KeyValues dead = victim.Seat.BeginRecord().PutBool(Player.IS_DEAD, true).PutByte(Player.DEAD_REASON, (byte)victim.DeadReason)
            .PutObject(Player.DEAD_AT, victim.Body!.ToSFS());
        KeyValues by = killer.Seat.BeginRecord().PutByte(Player.ROLE, (byte)PlayerRole.DEVIL);
        if (reader == killer.Seat) by.PutObjects(Player.TIMERS, killer.Timers.Describe(Now));
        KeyValues about = new KeyValues(capacity: 4).PutUtf(ResponseKeys.PLAYER_ID, knows ? killer.Id : "").PutUtf(ResponseKeys.VICTIM_ID, victim.Id)
            .PutLong(ResponseKeys.TIME_OUT, (long)(Rules.Kill.Animation * 1000)).PutByte(ResponseKeys.KILL_REASON, (byte)KillReason.BYDEVIL);
        return (about, knows ? ClassicRoom.PlayerChanges(dead, by) : ClassicRoom.PlayerChanges(dead));
    }

    public override bool ReceiveMove(ClassicSeat sender, Position to)
    {
        if (Find(sender) is not { } suspect || HasEnded || Meeting.IsOn) return false;
        // Only Hide & Seek has hiding places.
        if (to.HiddenAtId.Length > 0) return false;
        if (Maze.Has(suspect) || Maze.IsWatchedBy(suspect)) return Maze.ReceiveMove(suspect, to);
        bool isByVent = to.VentId.Length > 0 || suspect.IsInVent;
        if (!isByVent) return base.ReceiveMove(sender, to);
        // TryMove already sets the player's position. If this method returns true, the room sets the same position again, which changes nothing.
        bool hasMoved = Vents.TryMove(suspect, to);
        // Nobody walks through the vents, so the check of the walking speed starts anew.
        if (hasMoved) sender.Walker.Restart();
        return hasMoved;
    }

    public override Position PlaceAsKnown(ClassicSeat reader, ClassicSeat seat) =>
        Find(seat) is { IsInVent: true } hidden ? Vents.PlaceFor(reader, hidden) : seat.Position!;

    /// <summary>Point from which the player sees. For a devil in the vents, the opening to which they are moving, so that they know who is there.</summary>
    public override Vector2 ViewpointOf(Suspect who)
    {
        if (!who.IsInVent) return who.Place;
        return Vents.At(who.Seat.Position!.VentId)?.At ?? who.Place;
    }

    /// <summary>Whether the reader gets a message. Until the match has ended, only ghosts get the messages of ghosts.</summary>
    public override bool Hears(ClassicSeat reader, bool isGhost) => !isGhost || HasEnded || Find(reader) is { IsGhost: true };

    public override void Left(ClassicSeat seat)
    {
        base.Left(seat);
        if (HasEnded) return;
        // If the last devil leaves during a meeting, there is nobody left to vote out.
        bool isMeeting = Room.Status is GameStatus.MEETING_DISCUSSION or GameStatus.MEETING_VOTING;
        if (isMeeting && !Devils.Any())
        {
            End(PlayerRole.PUMBLE);
            return;
        }
        Meeting.CountWhenAllHaveVoted();
        Maze.EndWhenNobodyRuns();
    }

    public override void CutOff(ClassicSeat seat) => Meeting.CountWhenAllHaveVoted();

    public override void Describe(ClassicSeat reader, KeyValues game)
    {
        base.Describe(reader, game);
        Sabotages.AddStateTo(game);
        Meeting.AddStateTo(game);
        Maze.AddStateTo(game);
    }

    public override void Describe(ClassicSeat reader, ClassicSeat seat, KeyValues player)
    {
        base.Describe(reader, seat, player);
        if (Find(seat) is { } suspect) player.PutLong(Player.MAZE_FINISHED_AT, Maze.FinishedAt(suspect));
    }

    public KeyValues DescribeDevils(KeyValues game) => game.PutInt(Game.DEVILS_LEFT, DevilsAsKnown);

    /// <summary>The side that has won; null while the match is undecided.</summary>
    public PlayerRole? Decided()
    {
        int devils = Devils.Count();
        if (devils == 0) return PlayerRole.PUMBLE;
        if (devils >= Pumbles.Count()) return PlayerRole.DEVIL;
        bool areTasksDone = Tasks.All > 0 && Tasks.Done == Tasks.All;
        return areTasksDone ? PlayerRole.PUMBLE : null;
    }

    /// <summary>Ends the match if it is decided. An ejection at a meeting or in the maze is first shown to the end.</summary>
    public override void CheckEnd()
    {
        if (IsRunning && Maze.Status != MazeStatus.IN_MAZE_EJECTION && Decided() is { } winner) End(winner);
    }

    /// <summary>Called when a sabotage wasn't repaired in time. The devils win.</summary>
    public void LoseBySabotage()
    {
        if (IsRunning && !Meeting.IsOn) End(PlayerRole.DEVIL, bySabotage: true);
    }

    public override void OnTaskDone(Suspect worker, Chore done) => mBots.SawWork(worker);

    public void SawVenting(Suspect devil, List<Suspect> witnesses) => mBots.SawVenting(devil, witnesses);

    public override void Lead(Suspect who, Vector2 place)
    {
        base.Lead(who, place);
        mBots.WasLed(who);
    }

    /// <summary>Eliminates a player who was voted out or came last in the maze.</summary>
    public void Eject(Suspect who)
    {
        Eliminate(who, DeadReason.EJECTED);
        who.IsUnmasked = Room.Settings.EjectReveal;
        mBots.SawEjection(who);
    }

    /// <summary>Starts the countdowns for kills and sabotages, so that no devil can strike at once.</summary>
    public void StartCooldowns()
    {
        // Kill.First is a share of the usual time between two kills, but Sabotage.First is in seconds.
        double killCooldown = Room.Settings.KillCoolDown / 1000.0 * Rules.Kill.First;
        foreach (Suspect devil in Devils) devil.Timers.Start(TimerType.KILL_COOLDOWN, killCooldown, Now);
        Room.Timers.Start(TimerType.SABOTAGE_COOLDOWN, Rules.Sabotage.First, Now);
    }

    public void MeetingBegins()
    {
        Tasks.MoveBar(isMeeting: true);
        foreach (Suspect suspect in Suspects) suspect.Timers.Stop(TimerType.KILL_COOLDOWN);
        mBots.MeetingBegins();
    }

    public void DiscussionBegins() => mBots.DiscussionBegins();

    public void VoteBegins(double seconds) => mBots.VoteBegins(seconds);

    public void VotesAreKnown(Suspect? ejected) => mBots.VotesAreKnown(ejected);

    public void MeetingEnds()
    {
        HasMet = true;
        if (Decided() is { } winner)
        {
            End(winner);
            return;
        }
        Vents.Clear();
        PutAtStart();
        mBots.MeetingEnds();
        GoOn();
    }

    /// <summary>Lets the players walk about and act, at the start of the match and again after each meeting.</summary>
    void GoOn()
    {
        foreach (Suspect suspect in Suspects)
        {
            suspect.Body = null;
            // Automatic tasks stood still during the meeting, so the ghost's current one starts again with its full time.
            suspect.AutomaticTask = null;
            // Players who only listened at the meeting don't count as idle.
            suspect.Seat.LastSign = suspect.IdleSince = Now;
        }
        StartCooldowns();
        Room.Timers.Start(TimerType.EMERGENCY_COOLDOWN, Room.Settings.EmergencyCoolDown / 1000.0, Now);
        Room.SetStatus(GameStatus.IN_PROGRESS, next: null, seconds: 0, DescribeRestart);
    }

    /// <summary>What clients get when the game begins, or goes on after a meeting: new positions and countdowns, and nothing left of the meeting.</summary>
    KeyValues DescribeRestart(ClassicSeat reader)
    {
        KeyValues game = ClassicRoom.PlayerChanges([.. Suspects.Where(s => !s.HasLeft).Select(StateOf)]);
        game.PutObjects(Game.LEFT_PLAYERS, Suspects.Where(s => s.HasLeft).Select(s => s.Seat.BeginRecord().PutTexts(Player.DEL_KEYS, [Player.DEAD_AT])));
        Sabotages.AddStateTo(game);
        Maze.AddStateTo(game);
        return game.PutTexts(Game.DEL_KEYS, [Game.MEETING_BY, Game.VOTING_RESULTS, Game.EJECTED]);

        KeyValues StateOf(Suspect s)
        {
            KeyValues player = s.Seat.BeginRecord().PutTexts(Player.DEL_KEYS, [Player.DEAD_AT, Player.VOTED_FOR])
                .PutObject(Player.POSITION, s.Seat.Position!.ToSFS());
            return reader == s.Seat ? player.PutObjects(Player.TIMERS, s.Timers.Describe(Now)) : player;
        }
    }

    protected override Dictionary<string, int> StatisticsOf(Suspect suspect)
    {
        Dictionary<string, int> statistics = base.StatisticsOf(suspect);
        statistics[MatchStats.MENDED] = suspect.Mended;
        return statistics;
    }
}
