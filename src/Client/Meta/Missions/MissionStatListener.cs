using Conditions;
using Protocol.Rooms;

namespace Client;

/// <summary>Collects statistics from the client's counters and the match server, and decides when missions are evaluated.</summary>
public sealed class MissionStatListener : IDisposable
{
    const string kHome = "home";

    readonly MissionManager mMissions;

    /// <summary>The trackers whose counts are used for missions. Others are ignored.</summary>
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
        // The event of mMissions keeps its listener, since the missions end together with this object.
        foreach (var tracker in clientTrackers.OfType<IDisposable>()) tracker.Dispose();
    }

    public static MissionStatListener Instance => MissionManager.Instance.StatListener;

    public void RegisterTracker(BaseDataTracker baseDataTracker)
    {
        if (!clientTrackers.Contains(baseDataTracker)) clientTrackers.Add(baseDataTracker);
    }

    void OnGameStateChanged(SubState state)
    {
        // In a lobby, progress is only counted. The next evaluation with syncMissions sends it.
        if (state is SubState.None or SubState.Lobby) mMissions.EvaluateAllValidMissions(syncMissions: false).Forget();
        else if (state == SubState.GameStats) mMissions.EvaluateAllValidMissions(syncMissions: true).Forget();
    }

    /// <summary>Called when a screen has been shown and a tutorial may begin there. Evaluates the missions if it is the home screen.</summary>
    void OnReadyToShowTutorial(string screen)
    {
        if (screen == kHome) mMissions.EvaluateAllValidMissions(syncMissions: true).Forget();
    }

    /// <summary>Takes the counts of a tracker, and evaluates the missions at once.</summary>
    void OnTrackedDataUpdated(BaseDataTracker tracker)
    {
        if (!clientTrackers.Contains(tracker)) return;
        foreach (var (key, value) in tracker.GetTrackedData()) mMissions.SetClientStat(key, value);
        mMissions.EvaluateAllValidMissions(syncMissions: true).Forget();
    }

    /// <summary>Called when the missions have been evaluated. Resets the trackers, so that their counts are used only once.</summary>
    void OnMissionsEvaluateCompleted() => clientTrackers.ForEach(tracker => tracker.ClearTrackedData());
}
