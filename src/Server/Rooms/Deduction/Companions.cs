using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>The powers of the players' pets in a hidden-role match. The server enforces their limits, whatever a client reports.</summary>
public sealed class Companions(DeductionMatch match)
{
    /// <summary>Seconds by which a pet may seem to finish a task too early, since the connection delays messages unevenly.</summary>
    const double kTaskTimeTolerance = 0.5;

    readonly Dictionary<Suspect, Companion> mPets = [];

    /// <summary>Notes which pet each player has equipped. One that is equipped later doesn't count in this match.</summary>
    public void Begin()
    {
        foreach (Suspect owner in match.Suspects)
        {
            PetStrength strength = match.Room.World.Pets.Of(owner.Seat.Account.Equipped.GetValueOrDefault(Avatar.PET_SLOT), match.Room.Plan.Mode);
            mPets[owner] = new Companion(strength) { TasksLeft = strength.Tasks };
        }
    }

    /// <summary>Handles a command about the sender's pet. Returns false if the command must be handled without the pet.</summary>
    public bool Receive(Suspect sender, string command, KeyValues data)
    {
        if (!mPets.TryGetValue(sender, out Companion? pet)) return false;
        switch (command)
        {
            case RoomSendCommands.SET_PET_POWER_TIME: UsePower(sender, pet.Strength); return true;
            // While the pet is busy with a task, its owner does new ones without it.
            case RoomSendCommands.START_TASK when HasSentPet(sender) && pet is { Task: null, TasksLeft: > 0 }: return SendPet(sender, pet, data);
            case RoomSendCommands.COMPLETE_TASK when pet.Task is { } task && task.Id == data.GetText(RequestKeys.TASK_ID):
                FinishTask(sender, pet, task);
                return true;
            case RoomSendCommands.FAIL_TASK when pet.Task?.Id == data.GetText(RequestKeys.TASK_ID):
                pet.Task = null;
                // The failure itself is handled by PlayerTasks.
                return false;
            default: return false;
        }
    }

    /// <summary>Uses the power of a bot's pet, if the bot has one and the power is ready.</summary>
    public void Help(Suspect owner)
    {
        if (mPets.TryGetValue(owner, out Companion? pet)) UsePower(owner, pet.Strength);
    }

    /// <summary>Lets a bot's pet do the task that the bot has just begun. Returns false if the pet can't, so that the bot has to do it.</summary>
    public bool TakeOver(Suspect owner, Chore task)
    {
        if (!mPets.TryGetValue(owner, out Companion? pet) || pet.TasksLeft < 1 || pet.Task is not null) return false;
        pet.Task = task;
        match.Change(owner, custom => custom.IsPetDoingTask = true);
        match.Room.Later.After(pet.Strength.TaskTime, () =>
        {
            if (match.HasEnded || owner.HasLeft) return;
            FinishTask(owner, pet, task);
            match.Change(owner, custom => custom.IsPetDoingTask = false);
        });
        return true;
    }

    /// <summary>Makes the pet of a player who reconnects drop its task, so that it can be sent to another one.</summary>
    public void CallBack(Suspect owner)
    {
        if (mPets.TryGetValue(owner, out Companion? pet)) pet.Task = null;
    }

    public bool IsBusyWith(Suspect owner, Chore task) => mPets.TryGetValue(owner, out Companion? pet) && pet.Task == task;

    /// <summary>Factor by which the pet speeds up the player at the moment; 1 if it doesn't.</summary>
    public float Haste(Suspect who)
    {
        if (!IsActive(who)) return 1;
        PetStrength pet = mPets[who].Strength;
        return pet.HasSpeed ? 1 + ForRole(who, pet.Speed) : 1;
    }

    /// <summary>Factor by which the pet extends the player's sight; 1 if it doesn't.</summary>
    public float Sight(Suspect who) => mPets.TryGetValue(who, out Companion? pet) ? 1 + ForRole(who, pet.Strength.Sight) : 1;

    /// <summary>Whether the pet currently protects this pumble from devils.</summary>
    public bool IsShielded(Suspect victim) => !victim.IsDevil && HasSafePower(victim);

    /// <summary>Whether the pet currently lets this devil kill or capture players without a pause.</summary>
    public bool IsOnSpree(Suspect devil) => devil.IsDevil && HasSafePower(devil);

    /// <summary>Whether the reader may know that a pet uses its power. A devil's pet would give the devil away to players who don't know the role.</summary>
    public bool MayKnow(ClassicSeat reader, Suspect owner) => reader == owner.Seat || !owner.IsDevil || match.RoleFor(reader, owner) == PlayerRole.DEVIL;

    public bool IsActive(Suspect who) => who.IsPlaying && who.Timers.Left(TimerType.PET_POWER_TIMER, match.Now) > 0;

    /// <summary>Whether the pet uses a power other than speed. It shields a pumble, or lets a devil kill without a pause.</summary>
    bool HasSafePower(Suspect owner) => IsActive(owner) && !mPets[owner].Strength.HasSpeed;

    void UsePower(Suspect owner, PetStrength pet)
    {
        double seconds = ForRole(owner, pet.HasSpeed ? pet.SpeedTime : pet.SafeTime);
        double rest = ForRole(owner, pet.HasSpeed ? pet.SpeedRest : pet.SafeRest);
        bool hasPower = seconds > 0;
        // MustAct is true only for players who are alive and not captured.
        bool isFree = match.MustAct(owner.Seat) && match.Maze?.Has(owner) != true;
        bool hasToWait = owner.Timers.Left(TimerType.PET_POWER_COOLDOWN_TIMER, match.Now) > 0 || owner.Timers.Left(TimerType.KILL_COOLDOWN, match.Now) > 0;
        if (!hasPower || !isFree || hasToWait || IsActive(owner)) return;
        int killsBefore = owner.Kills;
        owner.Timers.Start(TimerType.PET_POWER_TIMER, seconds, match.Now);
        TellPower(owner, isActive: true);
        match.Room.Later.After(seconds, () =>
        {
            if (match.HasEnded || owner.HasLeft) return;
            owner.Timers.Stop(TimerType.PET_POWER_TIMER);
            if (rest > 0) owner.Timers.Start(TimerType.PET_POWER_COOLDOWN_TIMER, rest, match.Now);
            bool hasSkippedPause = !pet.HasSpeed && owner.Kills > killsBefore;
            if (hasSkippedPause) match.RestAfterKill(owner);
            TellPower(owner, isActive: false);
        });
    }

    void TellPower(Suspect owner, bool isActive)
    {
        foreach (ClassicSeat reader in match.Room.Seats)
        {
            if (!MayKnow(reader, owner)) continue;
            KeyValues player = owner.Seat.BeginRecord().PutBool(Player.PET_POWER, isActive);
            if (reader == owner.Seat) player.PutObjects(Player.TIMERS, owner.Timers.Describe(match.Now));
            match.Room.Tell(reader, RoomHandleCommands.RESPONCE_PET_POWER_TIME,
                new KeyValues(capacity: 2).PutUtf(ResponseKeys.PLAYER_ID, owner.Id).PutBool(ResponseKeys.PET_POWER, isActive),
                ClassicRoom.PlayerChanges(player));
        }
    }

    /// <summary>Lets a pet begin a task, so that its owner can walk on.</summary>
    /// <returns>False if the owner is a ghost, or if the task isn't on their list, such as a repair.</returns>
    bool SendPet(Suspect owner, Companion pet, KeyValues data)
    {
        if (!owner.IsPlaying || owner.Chores.Find(c => c.Id == data.GetText(RequestKeys.TASK_ID)) is not { } task) return false;
        if (match.Tasks.Begin(owner, task)) pet.Task = task;
        return true;
    }

    void FinishTask(Suspect owner, Companion pet, Chore task)
    {
        pet.Task = null;
        if (!owner.IsPlaying || !match.Tasks.HasWorked(task.Started, pet.Strength.TaskTime - kTaskTimeTolerance)) return;
        pet.TasksLeft--;
        match.Tasks.Complete(owner, task);
    }

    static bool HasSentPet(Suspect owner) => owner.Seat.CustomData?.GetBool(PlayerCustomData.IS_PET_DOING_TASK) == true;

    static float ForRole(Suspect who, (float Pumble, float Devil) power) => who.IsDevil ? power.Devil : power.Pumble;

    sealed record Companion(PetStrength Strength)
    {
        public int TasksLeft { get; set; }
        public Chore? Task { get; set; }
    }
}
