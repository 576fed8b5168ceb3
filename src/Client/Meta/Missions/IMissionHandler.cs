namespace VelMora.Core;

/// <summary>The missions of one type.</summary>
public interface IMissionHandler
{
    string type { get; }

    /// <summary>In the backend's order.</summary>
    IReadOnlyList<IMission> missions { get; }
    IEnumerable<IMission> missionsInProgress { get; }
    IEnumerable<IMission> missionsToBeSynced { get; }
    IEnumerable<IMission> missionsToClaim { get; }

    /// <summary>When others take their place; -1 while there are none.</summary>
    long expiryTimeStamp { get; }

    /// <summary>Takes the place of all that were known.</summary>
    void SetMissions(IEnumerable<IMission> updatedMissions);
    void ClearMissions();
    void MarkMissionsSyncStatus(IEnumerable<string> missionIds, bool value);
    void MarkMissionsAsRewarded(IEnumerable<string> missionIds);
}
