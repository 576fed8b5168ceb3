namespace Client;

/// <summary>Follows one load and tells every listener once how it ended.</summary>
public sealed class AssetDownloaderJob
{
    readonly CancellationTokenSource mEnd = new();
    readonly TaskCompletionSource mDone = new();
    readonly List<Action<AssetDownloadStatus, object?>> callbackList = [];

    /// <param name="killAfterInSecs">0: it never gives up.</param>
    internal AssetDownloaderJob(Job operation, string name, int killAfterInSecs)
    {
        DownloadOperation = operation;
        label = name;
        operation.Completed += OnComplete;
        if (killAfterInSecs > 0)
            GiveUp(killAfterInSecs).Forget();
    }

    public string label { get; }
    public Job DownloadOperation { get; }
    public AssetDownloadStatus downloadStatus { get; private set; }
    public float progress => IsDownloadDone() ? 1 : DownloadOperation.Progress;

    /// <summary>Ends with the job, however that ends.</summary>
    public Task GetTask() => mDone.Task;

    public bool IsDownloadDone() => downloadStatus != AssetDownloadStatus.NONE;

    public void AddCallback(Action<AssetDownloadStatus, object?> listener)
    {
        if (!callbackList.Contains(listener))
            callbackList.Add(listener);
    }

    public void RemoveCallback(Action<AssetDownloadStatus, object?> listener) => callbackList.Remove(listener);

    public void StopDownload() => End(AssetDownloadStatus.FAILED, null);

    async Task GiveUp(int seconds)
    {
        await Clock.Delay(seconds, mEnd.Token);
        StopDownload();
    }

    void OnComplete(Job operation) => End(operation.Succeeded ? AssetDownloadStatus.SUCCESS : AssetDownloadStatus.FAILED, operation.Value);

    void End(AssetDownloadStatus status, object? value)
    {
        if (IsDownloadDone())
            return;
        downloadStatus = status;
        mEnd.Cancel();
        var listeners = callbackList.ToArray();
        callbackList.Clear();
        foreach (var listener in listeners)
            Safely.Call(listener, status, status == AssetDownloadStatus.SUCCESS ? value : null);
        mDone.SetResult();
    }
}
