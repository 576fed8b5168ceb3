using System.Globalization;
using Api;

namespace Server;

/// <summary>Tasks with counted steps, such as video ads for a crate. A task can have several rounds, and each round is paid once.</summary>
public sealed class Tasks(IReadOnlyList<TaskRules> rules, Grants grants)
{
    const string kRewardPrefix = "task:", kPetSlot = "pet";

    /// <summary>Expiry of tasks without a time limit: the year 2100, in Unix seconds.</summary>
    const long kNever = 4102444800;

    public List<PlayerTask> All(GameRecord game, TaskType type, long now)
    {
        var found = new List<PlayerTask>();
        foreach (var task in rules.Where(task => type == TaskType.Alltasks || task.Type == (int)type))
        {
            var current = RefreshRound(game, task, now);
            found.Add(Describe(task, current, now));
        }
        return found;
    }

    public PlayerTask? Find(GameRecord game, string id, long now) =>
        RulesOf(game, id) is { } task ? Describe(task, RefreshRound(game, task, now), now, id) : null;

    public bool IsClaimed(GameRecord game, string id, long now) => RulesOf(game, id) is { } task && RefreshRound(game, task, now).IsClaimed;

    /// <summary>Called when a client reports progress. Adds a step if the player has earned it, such as by a video ad.</summary>
    public PlayerTask? Report(GameRecord game, string id, int progress, long now)
    {
        if (RulesOf(game, id) is not { } task)
            return null;
        var current = RefreshRound(game, task, now);
        var isNextStepReported = progress > current.Progress && current.Progress < task.Target;
        if (isNextStepReported && TryEarnStep(game, task, current, now))
            current.Progress++;
        return Describe(task, current, now, id);
    }

    /// <summary>Adds a step that the server has seen itself. Returns false if the task already has all its steps.</summary>
    public bool Step(GameRecord game, string id, long now)
    {
        var task = RulesOf(game, id)!;
        var current = RefreshRound(game, task, now);
        if (current.Progress >= task.Target)
            return false;
        current.Progress++;
        return true;
    }

    /// <summary>Marks the present round as completed and paid, because the player got its reward in another way, such as through an offer.</summary>
    public void Complete(GameRecord game, string id, long now)
    {
        var task = RulesOf(game, id)!;
        var current = RefreshRound(game, task, now);
        current.Progress = task.Target;
        current.IsClaimed = true;
    }

    /// <summary>Removes the player's progress in the task, so that the task begins anew.</summary>
    public static void Renew(GameRecord game, string id) => game.Tasks.Remove(id);

    public IReadOnlyList<Goods> PaysOf(string id) => rules.First(task => task.Id == id).Pays;

    public static bool IsReward(string heldId) => heldId.StartsWith(kRewardPrefix, StringComparison.Ordinal);

    public ErrorCode Claim(GameRecord game, string heldId, long now, Grant grant)
    {
        var parts = heldId[kRewardPrefix.Length..].Split('#');
        if (parts.Length != 2)
            return ErrorCode.PlayerClaimescrowNotFound;
        var task = rules.FirstOrDefault(rule => rule.Id == parts[0]);
        if (task is null)
            return ErrorCode.PlayerClaimescrowNotFound;
        var current = RefreshRound(game, task, now);
        var isOfThisRound = heldId == RewardIdOf(task, current.Round);
        if (!isOfThisRound || current.IsClaimed)
            return ErrorCode.PlayerClaimescrowNotFound;
        if (current.Progress < task.Target)
            return ErrorCode.PlayerClaimescrowNoRewards;
        current.IsClaimed = true;
        grants.Give(game, task.Pays, now, grant);
        // Only a task that fills by itself starts over when it is claimed. A daily task starts over on the next day.
        if (task.FillsIn > 0)
            game.Tasks[task.Id] = Begin(task, current.Round + 1, now);
        return ErrorCode.Success;
    }

    /// <summary>Id of the reward for a round, such as "task:TSK-AD-crate_ad#3".</summary>
    static string RewardIdOf(TaskRules task, int round) => string.Create(CultureInfo.InvariantCulture, $"{kRewardPrefix}{task.Id}#{round}");

    /// <summary>Whether the player has earned another step. A video ad that has earned it is counted and used up.</summary>
    static bool TryEarnStep(GameRecord game, TaskRules task, TaskProgress current, long now)
    {
        if (task.FillsIn > 0)
        {
            var pet = game.Equipped.GetValueOrDefault(kPetSlot, "");
            // The wallet contains the number of each kind of pet.
            var hasPet = game.Coins(pet) > 0;
            return now >= current.Expires && (hasPet || !task.NeedsPet);
        }
        if (task.Clip is null)
            return false;
        // A held reward shows that the client has announced a video ad. It is removed, since the ad counts as a step instead.
        var announcedAds = game.Held.RemoveAll(held => held.For == HeldFor.Advertisement && held.Subject == task.Clip);
        if (announcedAds == 0)
            return false;
        DailyCounts.Of(game, now).Increment(task.Clip);
        return true;
    }

    /// <summary>Finds a task by its id, by its other id, or by its id with the number of the present round, such as "PIGGY-3".</summary>
    TaskRules? RulesOf(GameRecord game, string id)
    {
        return rules.FirstOrDefault(task => task.Id == id || task.AlsoAs == id || PresentIdOf(task) == id);

        string PresentIdOf(TaskRules task)
        {
            // Tasks begin with round 1 when they are first asked for.
            var round = game.Tasks.GetValueOrDefault(task.Id)?.Round ?? 1;
            return IdOf(task, round);
        }
    }

    /// <summary>
    /// Brings the player's progress in a task up to date, stores it and returns it. Begins a new round if there is none yet, or if a daily task is from another
    /// day. So a task that fills by itself begins to fill when somebody first asks for it.
    /// </summary>
    TaskProgress RefreshRound(GameRecord game, TaskRules task, long now)
    {
        var current = game.Tasks.GetValueOrDefault(task.Id);
        if (current is null || IsFromAnotherDay(task, current, now))
        {
            var lastRound = current?.Round ?? 0;
            current = Begin(task, lastRound + 1, now);
            game.Tasks[task.Id] = current;
        }
        // If the date was set back, the task must not take longer than usual to fill.
        if (task.FillsIn > 0)
            current.Expires = Math.Min(current.Expires, now + task.FillsIn);
        return current;
    }

    /// <summary>Whether the task is a daily one whose round began on another day: an earlier one, or a later one if the date was wrong then.</summary>
    static bool IsFromAnotherDay(TaskRules task, TaskProgress current, long now) => task.IsDaily && current.Expires != Seasons.MidnightAfter(now);

    static TaskProgress Begin(TaskRules task, int round, long now) => new()
    {
        Round = round,
        Expires = EndOf(task, now),
    };

    /// <summary>When a round that begins now will expire, in Unix seconds. A task that fills by itself is complete then.</summary>
    static long EndOf(TaskRules task, long now)
    {
        if (task.FillsIn > 0)
            return now + task.FillsIn;
        return task.IsDaily ? Seasons.MidnightAfter(now) : kNever;
    }

    static string IdOf(TaskRules task, int round) => task.Id.Replace("{n}", round.ToString(CultureInfo.InvariantCulture));

    /// <summary>
    /// Describes a task to the client. A task that fills by itself counts as complete when its time is up, since the client forgets incomplete tasks then.
    /// </summary>
    static PlayerTask Describe(TaskRules task, TaskProgress current, long now, string? askedAs = null)
    {
        var hasFilled = task.FillsIn > 0 && now >= current.Expires;
        return new()
        {
            TaskId = askedAs ?? IdOf(task, current.Round),
            Description = task.Text,
            Target = task.Target,
            Progress = current.Progress,
            IsComplete = hasFilled || current.Progress >= task.Target,
            ExpiryTime = current.Expires,
            Type = (TaskType)task.Type,
            Reward = new TaskReward
            {
                ItemId = task.Item,
                EscrowId = task.Pays.Count > 0 ? RewardIdOf(task, current.Round) : "",
                IsClaimed = current.IsClaimed,
                Quantity = task.Pays.Count > 0 ? task.Pays[0].Quantity : 1,
            },
        };
    }
}
