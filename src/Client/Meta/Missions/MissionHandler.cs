/*
 * Holds the missions of one type by id, together with a timer for their expiry. SetMissions swaps
 * in a new list, carries over what the client knows about missions with the same id, and restarts
 * the timer. When the timer ends, the callback from the constructor receives this handler and can
 * fetch new missions. The filtered lists are calculated from the current missions on each use.
 */
using Client;

namespace VelMora.Core;

/// <summary>Keeps the missions of one type, and reports when it is time to fetch new ones.</summary>
public sealed class MissionHandler(string missionType, Action<IMissionHandler> onMissionsExpired) : IMissionHandler
{
    const string kTimerSuffix = "_miss";

    Dictionary<string, IMission> missionDict = [];

    public string type => missionType;
    /// <summary>
    /// Copies the values, so a list that a caller holds doesn't change with a later SetMissions or
    /// ClearMissions.
    /// </summary>
    public IReadOnlyList<IMission> missions => [.. missionDict.Values];
    public IEnumerable<IMission> missionsInProgress => missions.Where(mission => !mission.isCompleted);
    public IEnumerable<IMission> missionsToBeSynced => missions.Where(mission => mission.canSync);
    public IEnumerable<IMission> missionsToClaim => missions.Where(mission => mission is { isCompleted: true, isRewarded: false });

    // The server sends the same time for all missions of one type.
    public long expiryTimeStamp => missionDict.Values.FirstOrDefault()?.expiryTimeStamp ?? -1;

    public void SetMissions(IEnumerable<IMission> updatedMissions)
    {
        var known = missionDict;
        // Throws if two missions share an id; the assignment then doesn't happen, and the earlier
        // missions stay.
        missionDict = updatedMissions.ToDictionary(mission => mission.id);
        foreach (var mission in missionDict.Values)
        {
            if (!known.TryGetValue(mission.id, out var old)) continue;
            // The expressions of the old mission may be compiled already.
            mission.CopyDSLNodes(old);
            // The response may have been sent before the mission's reward was claimed.
            mission.isRewarded |= old.isRewarded;
        }
        // Comes last because the expiry time is read from the new missions.
        SetupMissionTimer();
    }

    public void ClearMissions()
    {
        missionDict.Clear();
        // Without this, the old timer could still report an expiry for missions that are gone.
        GameTimerManager.Instance.RemoveTimer(type + kTimerSuffix);
    }

    public void MarkMissionsSyncStatus(IEnumerable<string> missionIds, bool value)
    {
        foreach (var mission in Known(missionIds)) mission.canSync = value;
    }

    public void MarkMissionsAsRewarded(IEnumerable<string> missionIds)
    {
        foreach (var mission in Known(missionIds)) mission.isRewarded = true;
    }

    /// <summary>
    /// Skips ids that this handler doesn't hold, so callers may pass ids of several types.
    /// </summary>
    IEnumerable<IMission> Known(IEnumerable<string> missionIds) => missionIds.Where(missionDict.ContainsKey).Select(id => missionDict[id]);

    void SetupMissionTimer()
    {
        // The timer's id is the same for each list of this type, so the previous timer has to go
        // first.
        GameTimerManager.Instance.RemoveTimer(type + kTimerSuffix);
        // No timer is started without missions, where the time is -1, or when the time has passed
        // already; the callback isn't called then either.
        if (expiryTimeStamp <= VLSDKManager.ServerTimestamp) return;
        GameTimerManager.Instance.AddTimer(new TimerArgs
        {
            id = type + kTimerSuffix,
            startTimeStamp = VLSDKManager.ServerTimestamp,
            endTimeStamp = expiryTimeStamp,
            type = TimerTypes.Single,
            destroyOnComplete = true,
        }).SubscribeToTimerEndEvent(OnTimerExpired);
    }

    void OnTimerExpired(GameTimer timer) => onMissionsExpired(this);
}
