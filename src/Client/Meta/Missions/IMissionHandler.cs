namespace VelMora.Core;

/// <summary>Keeps the missions of one type.</summary>
public interface IMissionHandler
{
    string type { get; }

    /// <summary>The missions, in the order of the server's list.</summary>
    IReadOnlyList<IMission> missions { get; }
    IEnumerable<IMission> missionsInProgress { get; }
    IEnumerable<IMission> missionsToBeSynced { get; }
    IEnumerable<IMission> missionsToClaim { get; }

    /// <summary>When there will be new missions of this type, in seconds of the server's clock; -1 if there are no missions.</summary>
    long expiryTimeStamp { get; }

    /// <summary>Replaces all missions.</summary>
    void SetMissions(IEnumerable<IMission> updatedMissions);
    void ClearMissions();

    /// <summary>Sets <see cref="IMission.canSync"/> of the given missions.</summary>
    void MarkMissionsSyncStatus(IEnumerable<string> missionIds, bool value);
    void MarkMissionsAsRewarded(IEnumerable<string> missionIds);
}
