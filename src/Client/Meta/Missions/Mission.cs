using System.Text.Json;
using Api;
using Conditions;

namespace VelMora.Core.Models;

/// <summary>A goal of the player, with how far he has come.</summary>
public sealed class Mission(PlayerMission mission)
{
    public string id => mission.MissionId;
    public string type => mission.Type;
    public string title => mission.Name;
    public int tier => mission.Tier;
    public int currentValue => mission.CurrentValue;
    public int targetValue => mission.TargetValue;
    public bool isCompleted => currentValue >= targetValue;
    public IReadOnlyList<string> tags => mission.Tags;
    public IReadOnlyList<Reward> rewards => mission.Rewards;

    public bool isRewarded
    {
        get => mission.IsRewarded;
        set => mission.IsRewarded = value;
    }

    /// <summary>It has progress of which the backend has not heard.</summary>
    public bool canSync { get; set; }

    /// <summary>The hero whom it is about; empty for most.</summary>
    public string Icon => Protocol.Json.ReadObject(mission.DataAsJson)?.GetValueOrDefault("icon") as string ?? "";

    public PlayerMissionUpdate ToUpdate() => new() { MissionId = id, UniqueToken = mission.UniqueToken, DataAsJson = mission.DataAsJson, CurrentValue = currentValue };

    /// <summary>Goes back neither behind what it had nor beyond its target.</summary>
    public void Reach(int value)
    {
        if (Math.Min(value, targetValue) <= currentValue) return;
        mission.CurrentValue = Math.Min(value, targetValue);
        canSync = true;
    }

    /// <summary>A mission whose expressions cannot be read stands still.</summary>
    public void Evaluate(ObjectValue stats)
    {
        try
        {
            if (!isCompleted && ValueOf(mission.ConditionAsJson).Raw is true)
                Reach(currentValue + (int)Math.Round(ObjectEvaluator.NumberOf(ValueOf(mission.IncrementByAsJson))));
        }
        catch (Exception e) when (e is JsonException or FormatException)
        {
            DebugLogger.Log($"Mission {id}: {e.Message}");
        }

        Conditions.Value ValueOf(string expression) => ObjectEvaluator.Evaluate(JsonSerializer.Deserialize<JsonElement>(expression), stats);
    }
}
