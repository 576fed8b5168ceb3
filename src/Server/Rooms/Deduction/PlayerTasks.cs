using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>The players' tasks. Checks whether a player can really have done a task. The tasks of devils never count.</summary>
public sealed class PlayerTasks(DeductionMatch match)
{
    /// <summary>Seconds after which the client looks again for objects in reach. The player may have run on in the meantime.</summary>
    const float kReachCheckInterval = 0.2f;

    DateTimeOffset mNextAlarm;

    MapTaskInfo modeTaskMapList => field ??= new(match.Map, match.Room.Plan.Mode.ToString());

    /// <summary>All objects of the map that can be used in this mode.</summary>
    public IReadOnlyList<TaskRoomData> Things => modeTaskMapList.GameTasks;

    public int Done => Count(withUnfinished: false);

    /// <summary>Number of all tasks of the pumbles, except those that players left unfinished when they left the match.</summary>
    public int All => Count(withUnfinished: true);

    /// <summary>Number of finished tasks that the task bar shows.</summary>
    public int DoneAsShown { get; private set; }

    public bool Receive(Suspect sender, string command, KeyValues data)
    {
        Chore? own = sender.Chores.Find(c => c.Id == data.GetText(RequestKeys.TASK_ID));
        switch (command)
        {
            case RoomSendCommands.START_TASK when own is not null: Begin(sender, own); return true;
            case RoomSendCommands.COMPLETE_TASK when own is not null:
                if (match.MayWork(sender) && IsNear(sender, own.Id) && HasWorked(own.Started, own.MinSeconds)) Complete(sender, own);
                else if (!own.IsDone) Refuse(sender, own);
                return true;
            case RoomSendCommands.FAIL_TASK when own is not null:
                own.Started = null;
                TellFailed(sender, own);
                return true;
            case RoomSendCommands.AUTO_COMPLETE_STATUS:
                sender.HasChosenAutomatic = true;
                SetAutomatic(sender, data.GetBool(RequestKeys.AUTO_COMPLETE_STATUS));
                return true;
            default: return false;
        }
    }

    public bool HasWorked(DateTimeOffset? since, double minSeconds) => since is { } began && (match.Now - began).TotalSeconds >= minSeconds;

    /// <summary>Counts the finished tasks of the pumbles. Allocates nothing, since the prison's gate needs the number with every step of a player.</summary>
    /// <param name="withUnfinished">True to count unfinished tasks, too, except those of players who have left.</param>
    int Count(bool withUnfinished)
    {
        int count = 0;
        for (int i = 0; i < match.Suspects.Count; i++)
        {
            Suspect worker = match.Suspects[i];
            if (worker.IsDevil) continue;
            bool countsUnfinished = withUnfinished && !worker.HasLeft;
            foreach (Chore chore in worker.Chores)
                if (chore.IsDone || countsUnfinished) count++;
        }
        return count;
    }

    /// <summary>Rejects a task that the client reports as finished.</summary>
    void Refuse(Suspect sender, Chore chore)
    {
        // An honest client may not have learned yet of a meeting or a capture.
        bool isSuspicious = match.IsRunning && match.MayWork(sender);
        if (isSuspicious) match.Room.World.Disbelieved?.Invoke("a task of " + chore.Game);
        TellFailed(sender, chore);
    }

    void TellFailed(Suspect sender, Chore chore) => match.Room.Tell(sender.Seat, RoomHandleCommands.TASK_FAILED, About(chore), game: null);

    public bool Begin(Suspect sender, Chore chore)
    {
        if (!match.IsRunning || sender.HasLeft || sender.IsDevil || !match.MayWork(sender)) return false;
        if (!chore.IsOpen || chore.IsDone || !IsNear(sender, chore.Id)) return false;
        sender.IdleSince = match.Now;
        // A player who begins another task has given up the last one, unless a pet is doing it.
        foreach (Chore other in sender.Chores.Where(other => !match.Pets.IsBusyWith(sender, other))) other.Started = null;
        // The message may have been delayed, so the player may have begun earlier.
        chore.Started = match.Room.World.BeganAt(sender.Seat.Visitor);
        match.OnTaskBegun(sender, chore);
        return true;
    }

    public void Complete(Suspect sender, Chore chore)
    {
        if (!match.IsRunning || sender.HasLeft || sender.IsDevil || !chore.IsOpen || chore.IsDone) return;
        chore.IsDone = true;
        sender.ChoresDone++;
        sender.IdleSince = match.Now;
        List<Chore> changed = [chore];
        foreach (string id in chore.Next)
            if (sender.Chores.Find(c => c.Id == id) is { } next)
            {
                next.IsOpen = true;
                changed.Add(next);
            }
        // Comes before the messages, since they contain what the task bar shows.
        MoveBar();
        KeyValues player = sender.Seat.BeginRecord()
            .PutObjects(Player.TASKS, changed.Select(c => c.Describe()))
            .PutBool(Player.ALL_TASKS_DONE, sender.HasDoneAllTasks);
        match.Room.Tell(sender.Seat, RoomHandleCommands.TASK_COMPLETED, About(chore), WithBar(ClassicRoom.PlayerChanges(player)));
        if (match.IsTaskBarLive)
        {
            // Jailbreak has a live task bar whatever the room's setting is. Even there, players learn who has finished only with the setting ALWAYS.
            bool revealsFinisher = sender.HasDoneAllTasks && match.Room.Settings.TaskBarUpdate == TaskbarUpdate.ALWAYS;
            TellBar(finisher: revealsFinisher ? sender : null);
        }
        match.OnTaskDone(sender, chore);
        match.CheckEnd();
    }

    /// <summary>
    /// Reports a finished task to all seekers, unless another one was reported shortly before. If they learned of every task, hiders would stand no
    /// chance.
    /// </summary>
    /// <param name="pause">Seconds until the next task can be reported.</param>
    /// <returns>False if the task isn't reported.</returns>
    public bool ReportToHunters(Chore done, double pause)
    {
        if (match.Now < mNextAlarm) return false;
        mNextAlarm = match.Now + TimeSpan.FromSeconds(pause);
        foreach (Suspect hunter in match.Devils) ReportToHunters(hunter, done);
        return true;
    }

    /// <summary>Reports a player's task to a seeker or cop. The message is that of a completed task, even if the task has only begun.</summary>
    public void ReportToHunters(Suspect hunter, Chore chore) => match.Room.Tell(hunter.Seat, RoomHandleCommands.TASK_COMPLETED, About(chore), game: null);

    /// <summary>Updates <see cref="DoneAsShown"/> if the task bar may change now: in some matches that is only at meetings, or never.</summary>
    public void MoveBar(bool isMeeting = false)
    {
        if (match.IsTaskBarLive || (isMeeting && match.Room.Settings.TaskBarUpdate == TaskbarUpdate.MEETINGS)) DoneAsShown = Done;
    }

    /// <param name="finisher">A player who has just finished their last task. Everybody learns this if roles are open.</param>
    public void TellBar(Suspect? finisher = null)
    {
        KeyValues game = new(capacity: 2);
        if (finisher != null && match.AreRolesOpen) game = ClassicRoom.PlayerChanges(finisher.Seat.BeginRecord().PutBool(Player.ALL_TASKS_DONE, true));
        match.Room.Tell(RoomHandleCommands.TASKBAR_UPDATED, new KeyValues(), WithBar(game));
    }

    /// <summary>Adds the task bar and the number of remaining devils, as far as everybody may know them.</summary>
    public KeyValues WithBar(KeyValues game) =>
        game.PutInt(Game.COMPLETED_TASKS, DoneAsShown).PutInt(Game.TOTAL_TASKS, All).PutInt(Game.DEVILS_LEFT, match.DevilsAsKnown);

    /// <summary>
    /// Does the tasks of ghosts who have asked for it, one by one. Idle ghosts get this help, too, unless they have turned it off: without their tasks,
    /// their side could hardly win.
    /// </summary>
    public void Step()
    {
        foreach (Suspect ghost in match.Suspects)
        {
            if (!ghost.IsGhost || ghost.IsDevil) continue;
            if (!ghost.HasAutomaticTasks && NeedsHelp(ghost)) SetAutomatic(ghost, isOn: true);
            if (ghost.HasAutomaticTasks) DoAutomaticTask(ghost);
        }
    }

    /// <summary>Whether a ghost with unfinished tasks has been idle for long, and has never turned automatic tasks on or off.</summary>
    bool NeedsHelp(Suspect ghost)
    {
        if (ghost.HasChosenAutomatic || ghost.HasDoneAllTasks) return false;
        return (match.Now - ghost.IdleSince).TotalSeconds >= match.Rules.TaskTimes.Patience;
    }

    /// <summary>Completes the ghost's automatic task when its time is up. If there is none, begins the next one.</summary>
    void DoAutomaticTask(Suspect ghost)
    {
        if (ghost.AutomaticTask is null or { IsDone: true })
        {
            ghost.AutomaticTask = ghost.Chores.Find(c => c.IsOpen && !c.IsDone);
            if (ghost.AutomaticTask is null) return;
            ghost.Timers.Start(TimerType.AUTO_COMPLETE_TASK, match.Rules.TaskTimes.Ghost, match.Now);
            TellAutoComplete(ghost);
        }
        else if (ghost.Timers.Left(TimerType.AUTO_COMPLETE_TASK, match.Now) <= 0) Complete(ghost, ghost.AutomaticTask);
    }

    /// <summary>Turns the automatic tasks of a ghost on or off.</summary>
    public void SetAutomatic(Suspect ghost, bool isOn)
    {
        if (!ghost.IsGhost || ghost.IsDevil) return;
        ghost.HasAutomaticTasks = isOn;
        ghost.AutomaticTask = null;
        ghost.Timers.Stop(TimerType.AUTO_COMPLETE_TASK);
        TellAutoComplete(ghost);
    }

    void TellAutoComplete(Suspect ghost)
    {
        KeyValues player = ghost.Seat.BeginRecord()
            .PutBool(Player.IS_AUTO_COMPLETE_TASK, ghost.HasAutomaticTasks)
            .PutUtf(Player.AUTO_COMPLETE_TASK_ID, ghost.AutomaticTask?.Id ?? "")
            .PutObjects(Player.TIMERS, ghost.Timers.Describe(match.Now));
        match.Room.Tell(ghost.Seat, RoomHandleCommands.PLAYER_AUTOCOMPLETE_STATUS_UPDATED, about: null, ClassicRoom.PlayerChanges(player));
    }

    /// <summary>Objects on the map at which a task or repair can be done.</summary>
    public IEnumerable<TaskRoomData> PlacesOf(string task) =>
        modeTaskMapList.GameTasks.Where(thing => thing.TaskId == task);

    /// <summary>Whether an object is in the player's reach, allowing for a slow connection and for a run since the client's last check.</summary>
    public bool IsNear(Suspect who, TaskRoomData thing, float reach) =>
        thing.Box.ReachFrom(who.Place + Feet.ToMiddle) <= reach + match.SpeedOf(who) * kReachCheckInterval + match.ReachTolerance;

    public bool IsNear(Suspect who, string task) => PlacesOf(task).Any(thing => IsNear(who, thing, match.Rules.Reach.Use));

    static KeyValues About(Chore chore) => new KeyValues(capacity: 2).PutUtf(ResponseKeys.TASK_ID, chore.Id).PutByte(ResponseKeys.TASK_TYPE, (byte)chore.Kind);
}
