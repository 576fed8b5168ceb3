/*
 * Wraps a running load and ends it once, by whichever comes first: its completion, StopDownload or
 * the time limit. All three go through End, which sets the status, stops the timer and calls the
 * listeners.
 */
namespace Client;

/// <summary>Follows one load and tells every listener once how it ended.</summary>
public sealed class AssetDownloaderJob
{
    const int kPatienceInSeconds = 200;

    readonly CancellationTokenSource mEnd = new();
    readonly List<Action<AssetDownloadStatus, object?>> callbackList = [];

    internal AssetDownloaderJob(Job operation, string name)
    {
        DownloadOperation = operation;
        label = name;
        operation.Completed += OnComplete;
        GiveUp().Forget();
    }

    public string label { get; }
    public Job DownloadOperation { get; }
    public AssetDownloadStatus downloadStatus { get; private set; }
    public float progress => IsDownloadDone() ? 1 : DownloadOperation.Progress;

    public bool IsDownloadDone() => downloadStatus != AssetDownloadStatus.NONE;

    public void AddCallback(Action<AssetDownloadStatus, object?> listener)
    {
        if (!callbackList.Contains(listener))
            callbackList.Add(listener);
    }

    public void RemoveCallback(Action<AssetDownloadStatus, object?> listener) => callbackList.Remove(listener);

    /// <summary>
    /// Ends only the waiting, as a failure; the operation itself isn't told to stop.
    /// </summary>
    public void StopDownload() => End(AssetDownloadStatus.FAILED, null);

    async Task GiveUp()
    {
        await Clock.Delay(kPatienceInSeconds, mEnd.Token);
        StopDownload();
    }

    void OnComplete(Job operation) => End(operation.Succeeded ? AssetDownloadStatus.SUCCESS : AssetDownloadStatus.FAILED, operation.Value);

    void End(AssetDownloadStatus status, object? value)
    {
        // The first end wins. A load that completes after the 200 seconds stays FAILED, and its
        // value is dropped.
        if (IsDownloadDone())
            return;
        downloadStatus = status;
        mEnd.Cancel();
        // Listeners are copied and cleared first, since one that adds or removes callbacks would
        // otherwise change the list during the loop.
        var listeners = callbackList.ToArray();
        callbackList.Clear();
        foreach (var listener in listeners)
            listener(status, status == AssetDownloadStatus.SUCCESS ? value : null);
    }
}
