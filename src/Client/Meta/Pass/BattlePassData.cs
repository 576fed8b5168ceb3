/*
 * Holds the season's deserialized JSON and watches the stages that are still locked. Init must run
 * after deserialization, since it reads the stages and subscribes to a timer for each locked one.
 * When a timer ends, its id leads back to the stage, which is passed to the callback. Dispose ends
 * the watch.
 */
using System.Text.Json.Serialization;
using VelMora.Core;

namespace Client;

/// <summary>The stages and leaderboards of a season. Reports when a stage begins.</summary>
public sealed class BattlePassData : IBattlePassData
{
    /// <summary>Stages that haven't begun, by their tags, which are also the ids of their timers.</summary>
    readonly Dictionary<string, BattlePassStageInfo> stageDict = [];
    Action<BattlePassStageInfo>? onBattleStageUnlocked;

    [JsonPropertyName("stages")] public List<BattlePassStageInfo> BattlePassStages { get; set; } = [];
    [JsonPropertyName("elcd")] public EventLeaderBoardCustomData? CurrentLbCustomData { get; set; }
    [JsonPropertyName("elpr")] public EventLeaderBoardCustomData? LastLbCustomData { get; set; }
    [JsonPropertyName("gapl")] public EventLeaderBoardCustomData? LastGlobleLbCustomData { get; set; }

    public void Init(Action<BattlePassStageInfo> onBattleStageUnlocked)
    {
        this.onBattleStageUnlocked = onBattleStageUnlocked;
        // Stages that are already unlocked get no timer and are never reported.
        foreach (var stage in BattlePassStages.Where(stage => !stage.IsUnlocked))
        {
            stageDict[stage.Tag] = stage;
            BattlePassManager.TimerFor(stage.Tag, stage.StartTime).SubscribeToTimerEndEvent(OnTimerEnded);
        }
    }

    public void Dispose()
    {
        // Only unsubscribes, and leaves the timers themselves running.
        foreach (string tag in stageDict.Keys) GameTimerManager.Instance.GetTimerWithId(tag)?.UnSubscribeFromTimerEndEvent(OnTimerEnded);
        stageDict.Clear();
    }

    void OnTimerEnded(GameTimer timer)
    {
        // Removing the stage first ensures that a repeated timer event doesn't report it again.
        if (stageDict.Remove(timer.Id, out var stage)) onBattleStageUnlocked?.Invoke(stage);
    }
}
