using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>What the players' pets do for them in a match: no more than their tables give, whatever a program says.</summary>
public sealed class Companions(DeductionMatch match)
{
    /// <summary>Of a task's time a quick line may save so much.</summary>
    const double kEarly = 0.5;

    readonly Dictionary<Suspect, Companion> mPets = [];

    /// <summary>Everybody keeps the pet with which he began.</summary>
    public void Begin()
    {
        foreach (Suspect owner in match.Suspects)
        {
            PetStrength strength = match.Room.World.Pets.Of(owner.Seat.Account.Equipped.GetValueOrDefault(Avatar.PET_SLOT), match.Room.Plan.Mode);
            mPets[owner] = new Companion(strength) { TasksLeft = strength.Tasks };
        }
    }

    public bool Receive(Suspect sender, string command, KeyValues data)
    {
        if (!mPets.TryGetValue(sender, out Companion? pet)) return false;
        switch (command)
        {
            case RoomSendCommands.SET_PET_POWER_TIME: Use(sender, pet.Strength); return true;
            // what is begun while it is at work its owner does himself
            case RoomSendCommands.START_TASK when IsSent(sender) && pet is { Task: null, TasksLeft: > 0 }: return Send(sender, pet, data);
            case RoomSendCommands.COMPLETE_TASK when pet.Task is { } task && task.Id == data.GetText(RequestKeys.TASK_ID):
                Return(sender, pet, task);
                return true;
            case RoomSendCommands.FAIL_TASK when pet.Task?.Id == data.GetText(RequestKeys.TASK_ID): pet.Task = null; return false;
            default: return false;
        }
    }

    /// <summary>For whom the server plays. What is resting stays at rest.</summary>
    public void Help(Suspect owner)
    {
        if (mPets.TryGetValue(owner, out Companion? pet)) Use(owner, pet.Strength);
    }

    /// <summary>For whom the server plays: his pet stays at the task that he has just begun, and he walks on.</summary>
    public bool TakeOver(Suspect owner, Chore task)
    {
        if (!mPets.TryGetValue(owner, out Companion? pet) || pet.TasksLeft < 1 || pet.Task is not null) return false;
        pet.Task = task;
        match.Change(owner, custom => custom.IsPetDoingTask = true);
        match.Room.Later.After(pet.Strength.TaskTime, () =>
        {
            if (match.HasEnded || owner.HasLeft) return;
            Return(owner, pet, task);
            match.Change(owner, custom => custom.IsPetDoingTask = false);
        });
        return true;
    }

    /// <summary>It drops whatever it is at, so that it can be sent again.</summary>
    public void CallBack(Suspect owner)
    {
        if (mPets.TryGetValue(owner, out Companion? pet)) pet.Task = null;
    }

    public bool IsBusyWith(Suspect owner, Chore task) => mPets.TryGetValue(owner, out Companion? pet) && pet.Task == task;

    /// <summary>How much faster he walks just now, as a factor.</summary>
    public float Haste(Suspect who) => IsActive(who) && mPets[who].Strength is { HasSpeed: true } pet ? 1 + For(who, pet.Speed) : 1;

    /// <summary>How much farther he sees, as a factor.</summary>
    public float Sight(Suspect who) => mPets.TryGetValue(who, out Companion? pet) ? 1 + For(who, pet.Strength.Sight) : 1;

    /// <summary>No devil can touch him now.</summary>
    public bool IsShielded(Suspect victim) => !victim.IsDevil && IsActive(victim) && !mPets[victim].Strength.HasSpeed;

    /// <summary>He need not rest between two victims now; afterwards he rests once.</summary>
    public bool IsOnSpree(Suspect devil) => devil.IsDevil && IsActive(devil) && !mPets[devil].Strength.HasSpeed;

    /// <summary>For a devil's secret nobody but he himself hears of it where roles are secret.</summary>
    public bool MayKnow(ClassicSeat reader, Suspect owner) => reader == owner.Seat || !owner.IsDevil || match.RoleFor(reader, owner) == PlayerRole.DEVIL;

    public bool IsActive(Suspect who) => who.IsPlaying && who.Timers.Left(TimerType.PET_POWER_TIMER, match.Now) > 0;

    void Use(Suspect owner, PetStrength pet)
    {
        double seconds = For(owner, pet.HasSpeed ? pet.SpeedTime : pet.SafeTime), rest = For(owner, pet.HasSpeed ? pet.SpeedRest : pet.SafeRest);
        bool isFree = match.MustAct(owner.Seat) && match.Maze?.Has(owner) != true;
        if (seconds <= 0 || !isFree || IsActive(owner) || owner.Timers.Left(TimerType.PET_POWER_COOLDOWN_TIMER, match.Now) > 0
            || owner.Timers.Left(TimerType.KILL_COOLDOWN, match.Now) > 0) return;
        int kills = owner.Kills;
        owner.Timers.Start(TimerType.PET_POWER_TIMER, seconds, match.Now);
        Tell(owner, isActive: true);
        match.Room.Later.After(seconds, () =>
        {
            if (match.HasEnded || owner.HasLeft) return;
            owner.Timers.Stop(TimerType.PET_POWER_TIMER);
            if (rest > 0) owner.Timers.Start(TimerType.PET_POWER_COOLDOWN_TIMER, rest, match.Now);
            if (owner.Kills > kills && !pet.HasSpeed) match.RestAfterKill(owner);
            Tell(owner, isActive: false);
        });
    }

    void Tell(Suspect owner, bool isActive)
    {
        foreach (ClassicSeat reader in match.Room.Seats)
        {
            if (!MayKnow(reader, owner)) continue;
            KeyValues player = owner.Seat.Names().PutBool(Player.PET_POWER, isActive);
            if (reader == owner.Seat) player.PutObjects(Player.TIMERS, owner.Timers.Describe(match.Now));
            match.Room.Tell(reader, RoomHandleCommands.RESPONCE_PET_POWER_TIME,
                new KeyValues(2).PutUtf(ResponseKeys.PLAYER_ID, owner.Id).PutBool(ResponseKeys.PET_POWER, isActive), ClassicRoom.Changed(player));
        }
    }

    /// <summary>The pet begins where its owner stands, and he may go.</summary>
    /// <returns>False for what no pet does.</returns>
    bool Send(Suspect owner, Companion pet, KeyValues data)
    {
        if (!owner.IsPlaying || owner.Chores.Find(c => c.Id == data.GetText(RequestKeys.TASK_ID)) is not { } task) return false;
        if (match.Errands.Begin(owner, task)) pet.Task = task;
        return true;
    }

    void Return(Suspect owner, Companion pet, Chore task)
    {
        pet.Task = null;
        if (!owner.IsPlaying || !match.Errands.HasWorked(task.Started, pet.Strength.TaskTime - kEarly)) return;
        pet.TasksLeft--;
        match.Errands.Complete(owner, task);
    }

    static bool IsSent(Suspect owner) => owner.Seat.CustomData?.GetBool(PlayerCustomData.IS_PET_DOING_TASK) == true;

    static float For(Suspect who, (float Pumble, float Devil) power) => who.IsDevil ? power.Devil : power.Pumble;

    sealed record Companion(PetStrength Strength)
    {
        public int TasksLeft { get; set; }
        public Chore? Task { get; set; }
    }
}
