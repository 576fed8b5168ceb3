using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>The players' tasks: only whoever has one can do it, where it is and not faster than anybody could. What devils have is for show.</summary>
public sealed class Errands(DeductionMatch match)
{
    /// <summary>Seconds between two looks of a player's program at what is at hand: he may have run on since.</summary>
    const float kLooksEvery = 0.2f;

    DateTimeOffset mNextAlarm;

    MapTaskInfo modeTaskMapList => field ??= new(match.Map, match.Room.Plan.Mode.ToString());

    /// <summary>Everything that can be used in this kind of match.</summary>
    public IReadOnlyList<TaskRoomData> Things => modeTaskMapList.GameTasks;

    public int Done => Count(withOpen: false);

    /// <summary>What somebody left undone nobody has to do.</summary>
    public int All => Count(withOpen: true);

    /// <summary>What the bar shows.</summary>
    public int DoneAsShown { get; private set; }

    public bool Receive(Suspect sender, string command, KeyValues data)
    {
        Chore? own = sender.Chores.Find(c => c.Id == data.GetText(RequestKeys.TASK_ID));
        switch (command)
        {
            case RoomSendCommands.START_TASK when own is not null: Begin(sender, own); return true;
            case RoomSendCommands.COMPLETE_TASK when own is not null:
                if (match.MayWork(sender) && IsNear(sender, own.Id) && HasWorked(own.Started, own.Least)) Complete(sender, own);
                else if (!own.IsDone) Refuse(sender, own);
                return true;
            case RoomSendCommands.FAIL_TASK when own is not null:
                own.Started = null;
                TellFailed(sender, own);
                return true;
            case RoomSendCommands.AUTO_COMPLETE_STATUS:
                sender.HasChosen = true;
                LetThemselves(sender, data.GetBool(RequestKeys.AUTO_COMPLETE_STATUS));
                return true;
            default: return false;
        }
    }

    public bool HasWorked(DateTimeOffset? since, double least) => since is { } began && (match.Now - began).TotalSeconds >= least;

    /// <summary>The prison's gate asks with every step that anybody takes: this leaves no garbage.</summary>
    int Count(bool withOpen)
    {
        int count = 0;
        for (int i = 0; i < match.Suspects.Count; i++)
        {
            Suspect worker = match.Suspects[i];
            if (worker.IsDevil) continue;
            foreach (Chore chore in worker.Chores)
                if (chore.IsDone || (withOpen && !worker.HasLeft)) count++;
        }
        return count;
    }

    /// <summary>What he has done before he heard that he is caught, that all meet, or that it is over, was honest work.</summary>
    void Refuse(Suspect sender, Chore chore)
    {
        if (match.IsRunning && match.MayWork(sender)) match.Room.World.Disbelieved?.Invoke("a task of " + chore.Game);
        TellFailed(sender, chore);
    }

    void TellFailed(Suspect sender, Chore chore) => match.Room.Tell(sender.Seat, RoomHandleCommands.TASK_FAILED, About(chore), null);

    public bool Begin(Suspect sender, Chore chore)
    {
        if (!match.IsRunning || sender.HasLeft || sender.IsDevil || !match.MayWork(sender)) return false;
        if (!chore.IsOpen || chore.IsDone || !IsNear(sender, chore.Id)) return false;
        sender.IdleSince = match.Now;
        // Whoever begins another one has left the last.
        foreach (Chore left in sender.Chores.Where(left => !match.Pets.IsBusyWith(sender, left))) left.Started = null;
        chore.Started = match.Room.World.BeganAt(sender.Seat.Visitor);
        match.SawStart(sender, chore);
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
        MoveBar();
        KeyValues game = ClassicRoom.Changed(sender.Seat.Names()
            .PutObjects(Player.TASKS, changed.Select(c => c.Describe())).PutBool(Player.ALL_TASKS_DONE, sender.IsThrough));
        match.Room.Tell(sender.Seat, RoomHandleCommands.TASK_COMPLETED, About(chore), WithBar(game));
        bool isBarLive = match.Room.Settings.TaskBarUpdate == TaskbarUpdate.ALWAYS;
        if (match.CountsAloud) TellBar(isBarLive && sender.IsThrough ? sender : null);
        match.SawWork(sender, chore);
        match.CheckEnd();
    }

    /// <summary>The hunters hear what was done, and so where: that is their trail. Were it every task, nobody would have a chance.</summary>
    /// <param name="rests">After it they hear of nothing for so long.</param>
    /// <returns>Whether they heard it.</returns>
    public bool Alarm(Chore done, double rests)
    {
        if (match.Now < mNextAlarm) return false;
        mNextAlarm = match.Now + TimeSpan.FromSeconds(rests);
        foreach (Suspect hunter in match.Devils) Alarm(hunter, done);
        return true;
    }

    public void Alarm(Suspect hunter, Chore heard) => match.Room.Tell(hunter.Seat, RoomHandleCommands.TASK_COMPLETED, About(heard), null);

    /// <summary>It moves at once, only when everybody meets, or never.</summary>
    public void MoveBar(bool isMeeting = false)
    {
        if (match.CountsAloud || (isMeeting && match.Room.Settings.TaskBarUpdate == TaskbarUpdate.MEETINGS)) DoneAsShown = Done;
    }

    /// <param name="through">Has just done his last task. Where the roles are open everybody hears that.</param>
    public void TellBar(Suspect? through = null) => match.Room.Tell(RoomHandleCommands.TASKBAR_UPDATED, new KeyValues(), WithBar(
        through != null && match.AreRolesOpen ? ClassicRoom.Changed(through.Seat.Names().PutBool(Player.ALL_TASKS_DONE, true)) : new KeyValues(2)));

    /// <summary>How the two sides stand, as far as all may know.</summary>
    public KeyValues WithBar(KeyValues game) =>
        game.PutInt(Game.COMPLETED_TASKS, DoneAsShown).PutInt(Game.TOTAL_TASKS, All).PutInt(Game.DEVILS_LEFT, match.DevilsAsKnown);

    /// <summary>
    /// The tasks of ghosts who wish it do themselves, one after the other.
    /// So do those of a ghost who just looks on: his side could not win by them any more.
    /// </summary>
    public void Step()
    {
        foreach (Suspect ghost in match.Suspects)
        {
            if (!ghost.IsGhost || ghost.IsDevil) continue;
            if (!ghost.LetsChoresDoThemselves)
            {
                if (ghost.HasChosen || ghost.IsThrough || (match.Now - ghost.IdleSince).TotalSeconds < match.Rules.TaskTimes.Patience) continue;
                LetThemselves(ghost, true);
            }
            if (ghost.DoingItself is null or { IsDone: true })
            {
                ghost.DoingItself = ghost.Chores.Find(c => c.IsOpen && !c.IsDone);
                if (ghost.DoingItself is null) continue;
                ghost.Timers.Start(TimerType.AUTO_COMPLETE_TASK, match.Rules.TaskTimes.Ghost, match.Now);
                TellThemselves(ghost);
            }
            else if (ghost.Timers.Left(TimerType.AUTO_COMPLETE_TASK, match.Now) <= 0) Complete(ghost, ghost.DoingItself);
        }
    }

    public void LetThemselves(Suspect ghost, bool isWished)
    {
        if (!ghost.IsGhost || ghost.IsDevil) return;
        ghost.LetsChoresDoThemselves = isWished;
        ghost.DoingItself = null;
        ghost.Timers.Stop(TimerType.AUTO_COMPLETE_TASK);
        TellThemselves(ghost);
    }

    void TellThemselves(Suspect ghost) =>
        match.Room.Tell(ghost.Seat, RoomHandleCommands.PLAYER_AUTOCOMPLETE_STATUS_UPDATED, null, ClassicRoom.Changed(ghost.Seat.Names()
            .PutBool(Player.IS_AUTO_COMPLETE_TASK, ghost.LetsChoresDoThemselves).PutUtf(Player.AUTO_COMPLETE_TASK_ID, ghost.DoingItself?.Id ?? "")
            .PutObjects(Player.TIMERS, ghost.Timers.Describe(match.Now))));

    /// <summary>The things on the map at which a task is done; a repair may have two places.</summary>
    public IEnumerable<TaskRoomData> PlacesOf(string task) =>
        modeTaskMapList.GameTasks.Where(thing => thing.TaskId == task);

    /// <summary>His run and a slow line add to what he can reach.</summary>
    public bool IsNear(Suspect who, TaskRoomData thing, float reach) =>
        thing.Box.ReachFrom(who.Place + Feet.ToMiddle) <= reach + match.SpeedOf(who) * kLooksEvery + match.Ahead;

    public bool IsNear(Suspect who, string task) => PlacesOf(task).Any(thing => IsNear(who, thing, match.Rules.Reach.Use));

    static KeyValues About(Chore chore) => new KeyValues(2).PutUtf(ResponseKeys.TASK_ID, chore.Id).PutByte(ResponseKeys.TASK_TYPE, (byte)chore.Kind);
}
