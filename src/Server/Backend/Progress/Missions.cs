using Api;
using Protocol;

namespace Server;

/// <summary>Gives missions to players, and pays those that are completed.</summary>
public sealed class Missions(MissionRules rules, SeasonPass pass, Seasons seasons, Grants grants, Upgrades upgrades, Random chance)
{
    /// <summary>Number of completed missions from past days and seasons that can wait to be claimed. Older ones are paid without asking.</summary>
    const int kMaxWaiting = 60;

    /// <summary>Removes expired missions, pays the oldest completed ones if too many wait, and adds the new ones of the given types.</summary>
    public void BringUpToDate(GameRecord game, IEnumerable<string> types, long now)
    {
        // When the season changes, this also marks the missions of a golden pass, which can still be claimed.
        pass.UpdateSeason(game, now);
        game.Missions.RemoveAll(mission => !IsKnown(mission));
        RemoveExpired(game, now);
        PayOldest(game, now);
        foreach (var type in types.Distinct().Where(rules.Types.ContainsKey))
            AddNew(game, type, now);
    }

    /// <summary>The player's missions of the given types, as clients see them.</summary>
    public List<PlayerMission> List(GameRecord game, IEnumerable<string> types, long now) =>
        // Filters last, since a past mission is described as one of another type.
        game.Missions.Select(mission => Describe(mission, now)).Where(mission => types.Contains(mission.Type)).ToList();

    /// <summary>Removes missions that can neither be completed nor claimed any more. They are remembered, since the date may be wrong.</summary>
    void RemoveExpired(GameRecord game, long now)
    {
        foreach (var expired in game.Missions.FindAll(mission => !IsRunning(mission, now) && !IsClaimable(game, mission)))
        {
            game.Missions.Remove(expired);
            game.Lapsed.Add(new Lapsed { At = now, Mission = expired });
        }
    }

    /// <summary>
    /// Pays and removes the oldest completed missions if too many from past days and seasons wait. The record of a player who never claims them would
    /// otherwise grow for ever.
    /// </summary>
    void PayOldest(GameRecord game, long now)
    {
        // RemoveExpired has run before, so the past missions that are left are all completed.
        foreach (var oldest in game.Missions.FindAll(mission => mission.Ends <= now).SkipLast(kMaxWaiting))
        {
            Claim(game, oldest.Id, now);
            game.Missions.Remove(oldest);
        }
    }

    /// <summary>Gives the player the missions of this type that have become available.</summary>
    void AddNew(GameRecord game, string type, long now)
    {
        if (rules.Types[type].PerStage)
            AddOpenStages(game, type, now);
        else if (!game.Missions.Exists(mission => mission.Type == type && IsRunning(mission, now)))
            Renew(game, type, now);
    }

    /// <summary>Gives the player the reward of a completed mission. Returns false if it can't be claimed.</summary>
    /// <param name="into">List to which the received goods are added; null if the caller doesn't need them.</param>
    public bool Claim(GameRecord game, string id, long now, Grant? into = null)
    {
        pass.UpdateSeason(game, now);
        if (game.Missions.Find(mission => mission.Id == id) is not { } mission || !IsClaimable(game, mission))
            return false;
        var type = rules.Types[mission.Type];
        mission.IsRewarded = true;
        grants.Give(game, type.Reward, now, into);
        return true;
    }

    bool IsKnown(MissionProgress mission) => rules.Pool.ContainsKey(mission.Goal) && rules.Types.ContainsKey(mission.Type);

    /// <summary>Whether there is still time for the mission. A mission that ends too far in the future comes from a wrong date, and isn't running.</summary>
    public bool IsRunning(MissionProgress mission, long now)
    {
        if (mission.Ends <= now || !IsKnown(mission))
            return false;
        var type = rules.Types[mission.Type];
        var latestEnd = type.PerStage ? pass.Season(now).End : now + type.Renews;
        return mission.Ends <= latestEnd;
    }

    /// <summary>Whether the reward can be claimed. There is no time limit, but some missions need the golden pass.</summary>
    bool IsClaimable(GameRecord game, MissionProgress mission)
    {
        if (mission.IsRewarded || mission.Value < mission.Target || !rules.Types.TryGetValue(mission.Type, out var type))
            return false;
        return !type.Golden || game.Pass.IsGolden || mission.WasGolden;
    }

    void Renew(GameRecord game, string typeName, long now)
    {
        var type = rules.Types[typeName];
        var period = seasons.At(now, type.Renews);
        var firstGoals = game.HadMissions.Contains(typeName) ? null : rules.FirstDay.GetValueOrDefault(typeName);
        var goals = firstGoals ?? DrawGoals(game, type);
        GameRecord.AddOnce(game.HadMissions, typeName);
        foreach (var goal in goals)
            Add(game, typeName, goal, $"{typeName}-{period.Number}-{goal}", stage: "", period.End);
    }

    List<string> DrawGoals(GameRecord game, MissionType type)
    {
        var goals = type.Always.ToList();
        var open = type.From.Except(goals).Where(goal => Suits(game, goal)).ToList();
        while (goals.Count < type.Count && open.Count > 0)
        {
            var drawn = open[chance.Next(open.Count)];
            open.Remove(drawn);
            goals.Add(drawn);
        }
        return goals;
    }

    void AddOpenStages(GameRecord game, string typeName, long now)
    {
        var season = pass.Season(now);
        foreach (var stage in pass.Rules.Stages.Where(stage => season.Start + stage.OpensAfter <= now))
        {
            var tag = pass.TagOf(stage, season);
            if (game.Missions.Exists(mission => mission.Type == typeName && mission.Stage == tag))
                continue;
            foreach (var goal in rules.Types[typeName].Sets[stage.No - 1].Select(goal => InsteadOf(game, goal) ?? goal))
                Add(game, typeName, goal, $"{typeName}-{tag}-{goal}", stage: tag, season.End);
        }
    }

    /// <summary>Whether the player can be given the goal: they have the hero that it needs, and it needn't be replaced by another goal.</summary>
    bool Suits(GameRecord game, string goal)
    {
        var neededHero = rules.Pool[goal].NeedsHero;
        if (neededHero is not null && !HeroRules.IsUnlocked(game, neededHero))
            return false;
        return InsteadOf(game, goal) is null;
    }

    /// <summary>The goal that replaces a goal about upgrades while no upgrade is open to the player; null if it needn't be replaced.</summary>
    string? InsteadOf(GameRecord game, string goal)
    {
        var replacement = rules.Pool[goal].WithoutSteps;
        return replacement is null || upgrades.IsAnyOpen(game) ? null : replacement;
    }

    void Add(GameRecord game, string typeName, string goal, string id, string stage, long ends) => game.Missions.Add(new MissionProgress
    {
        Id = id,
        Type = typeName,
        Goal = goal,
        // A goal has several targets. The type of mission says which of them to use, such as the lowest.
        Target = rules.Pool[goal].Targets[rules.Types[typeName].Target],
        Stage = stage,
        Ends = ends,
    });

    PlayerMission Describe(MissionProgress mission, long now)
    {
        var goal = rules.Pool[mission.Goal];
        // Missions from past days and seasons are listed among today's free ones, so that the client doesn't ask for another golden pass.
        var isPast = mission.Ends <= now;
        var listedAs = isPast ? FreeDailyType() : mission.Type;
        var listedType = rules.Types[listedAs];
        var nameOfOne = goal.NameOne ?? goal.Name;
        var description = new PlayerMission
        {
            MissionId = mission.Id,
            Type = listedAs,
            Name = mission.Target == 1 ? nameOfOne : goal.Name,
            CurrentValue = mission.Value,
            TargetValue = mission.Target,
            ConditionAsJson = Deeds.WithTarget(mission.Target, goal.Condition),
            IncrementByAsJson = Deeds.WithTarget(mission.Target, goal.IncrementBy),
            // A past mission still pays the reward of its own type.
            Rewards = { rules.Types[mission.Type].Reward.Select(PlayerMessages.Reward) },
            UniqueToken = TokenOf(mission),
            DataAsJson = Json.Write(new Dictionary<string, object> { ["icon"] = goal.Icon }),
            IsCompleted = mission.Value >= mission.Target,
            IsRewarded = mission.IsRewarded,
            ValidTill = NextMissions(listedType, now),
        };
        if (listedType.PerStage)
            description.Tags.Add(mission.Stage);
        else if (listedType.Tag is not null)
            description.Tags.Add(listedType.Tag);
        return description;
    }

    /// <summary>Name of the type of daily missions that need no golden pass.</summary>
    string FreeDailyType() => rules.Types.First(type => type.Value is { PerStage: false, Golden: false }).Key;

    /// <summary>When there will be new missions of this type, in Unix seconds. The client asks again at this time.</summary>
    long NextMissions(MissionType type, long now)
    {
        if (!type.PerStage)
            return seasons.At(now, type.Renews).End;
        var season = pass.Season(now);
        return pass.Rules.Stages.Select(stage => season.Start + stage.OpensAfter).Where(opens => opens > now).DefaultIfEmpty(season.End).Min();
    }

    /// <summary>
    /// Token that clients send back with the mission's progress. The server doesn't check it, since it counts the progress itself. So the end of the
    /// mission will do, cut to a positive number.
    /// </summary>
    static int TokenOf(MissionProgress mission) => (int)(mission.Ends & int.MaxValue);
}
