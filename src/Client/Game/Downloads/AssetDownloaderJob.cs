namespace Client;

/// <summary>Follows the loading or download of content, and calls its listeners when that ends.</summary>
public sealed class AssetDownloaderJob
{
    readonly CancellationTokenSource mTimeout = new();
    readonly TaskCompletionSource mDone = new();
    readonly List<Action<AssetDownloadStatus, object?>> callbackList = [];

    /// <param name="killAfterInSecs">Seconds after which the job fails; 0 for no limit.</param>
    internal AssetDownloaderJob(Job operation, string name, int killAfterInSecs)
    {
        DownloadOperation = operation;
        label = name;
        operation.Completed += OnComplete;
        if (killAfterInSecs > 0)
            FailAfter(killAfterInSecs).Forget();
    }

    public string label { get; }
    public Job DownloadOperation { get; }
    public AssetDownloadStatus downloadStatus { get; private set; }
    public float progress => IsDownloadDone() ? 1 : DownloadOperation.Progress;

    /// <summary>Task that completes when the job ends, also if it fails.</summary>
    public Task GetTask() => mDone.Task;

    public bool IsDownloadDone() => downloadStatus != AssetDownloadStatus.NONE;

    public void AddCallback(Action<AssetDownloadStatus, object?> listener)
    {
        if (!callbackList.Contains(listener))
            callbackList.Add(listener);
    }

    public void RemoveCallback(Action<AssetDownloadStatus, object?> listener) => callbackList.Remove(listener);

    /// <summary>Ends the job as failed, although the loading itself goes on.</summary>
    public void StopDownload() => End(AssetDownloadStatus.FAILED, value: null);

    async Task FailAfter(int seconds)
    {
        await Clock.Delay(seconds, mTimeout.Token);
        StopDownload();
    }

    void OnComplete(Job operation) => End(operation.Succeeded ? AssetDownloadStatus.SUCCESS : AssetDownloadStatus.FAILED, operation.Value);

    void End(AssetDownloadStatus status, object? value)
    {
        if (IsDownloadDone())
            return;
        downloadStatus = status;
        mTimeout.Cancel();
        var listeners = callbackList.ToArray();
        callbackList.Clear();
        foreach (var listener in listeners)
            Safely.Call(listener, status, status == AssetDownloadStatus.SUCCESS ? value : null);
        mDone.SetResult();
    }
}
