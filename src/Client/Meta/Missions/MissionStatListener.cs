using Conditions;
using Protocol.Rooms;

namespace Client;

/// <summary>Takes to the missions what the counters and the match's server report, and has them worked out at the right moments.</summary>
public sealed class MissionStatListener : IDisposable
{
    const string kHome = "home";

    readonly MissionManager mMissions;
    /// <summary>Only what these have counted is counted for missions.</summary>
    readonly List<BaseDataTracker> clientTrackers = [new FriendInteractionDataTracker(), new FriendDataTracker(), new MatchDataTracker()];

    public MissionStatListener(MissionManager missions)
    {
        mMissions = missions;
        var events = QZ_GameEventHandler.Instance();
        events.OnServerMissionStatUpdated += missions.SetServerStats;
        events.OnGameStateChanged += OnGameStateChanged;
        events.OnTrackedDataUpdated += OnTrackedDataUpdated;
        GameActionManager.UIActions.OnReadyToShowTutorial += OnReadyToShowTutorial;
        missions.OnMissionsEvaluateCompleted += OnMissionsEvaluateCompleted;
    }

    public void Dispose()
    {
        var events = QZ_GameEventHandler.Instance();
        events.OnServerMissionStatUpdated -= mMissions.SetServerStats;
        events.OnGameStateChanged -= OnGameStateChanged;
        events.OnTrackedDataUpdated -= OnTrackedDataUpdated;
        GameActionManager.UIActions.OnReadyToShowTutorial -= OnReadyToShowTutorial;
        foreach (var tracker in clientTrackers.OfType<IDisposable>()) tracker.Dispose();
    }

    public static MissionStatListener Instance => MissionManager.Instance.StatListener;

    public void RegisterTracker(BaseDataTracker baseDataTracker)
    {
        if (!clientTrackers.Contains(baseDataTracker)) clientTrackers.Add(baseDataTracker);
    }

    void OnGameStateChanged(SubState state)
    {
        if (state is SubState.None or SubState.Lobby) mMissions.EvaluateAllValidMissions(false).Forget();
        else if (state == SubState.GameStats) mMissions.EvaluateAllValidMissions(true).Forget();
    }

    void OnReadyToShowTutorial(string screen)
    {
        if (screen == kHome) mMissions.EvaluateAllValidMissions(true).Forget();
    }

    /// <summary>What was reported counts now.</summary>
    void OnTrackedDataUpdated(BaseDataTracker tracker)
    {
        if (!clientTrackers.Contains(tracker)) return;
        foreach (var (key, value) in tracker.GetTrackedData()) mMissions.SetClientStat(key, value);
        mMissions.EvaluateAllValidMissions(true).Forget();
    }

    /// <summary>What was counted begins anew.</summary>
    void OnMissionsEvaluateCompleted() => clientTrackers.ForEach(tracker => tracker.ClearTrackedData());
}
