using Api;

namespace Client;

/// <summary>Finds the task that belongs to an offer.</summary>
public static class OfferPackExtensions
{
    static ITaskManager Tasks => VLSDKManager.Instance.TaskManager;

    /// <summary>Returns an offer's task, or null. Fetches the task if it is unknown or <paramref name="shouldForceRefresh"/> is set.</summary>
    public static async Task<PlayerTask?> Refresh(this OfferPack offerPack, bool shouldForceRefresh)
    {
        if (!offerPack.RequiresTaskFetch) return null;
        if (!shouldForceRefresh && TaskOf(offerPack) is { } known) return known;
        await Tasks.FetchTasks(TaskType.Rewardable, clearTasks: false);
        return TaskOf(offerPack);
    }

    /// <summary>Returns a copy of the offer with its task as last fetched.</summary>
    public static OfferPack WithTask(this OfferPack offerPack)
    {
        // An offer is a struct, so the caller's stays as it is.
        offerPack.SetPlayerTask(TaskOf(offerPack));
        return offerPack;
    }

    static PlayerTask? TaskOf(OfferPack offerPack) => Tasks.GetTaskForItemId(offerPack.Id, TaskType.Rewardable, shouldRefresh: false);
}
