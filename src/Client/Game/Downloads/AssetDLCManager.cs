namespace Client;

/// <summary>Loads assets, scenes and objects by address, and downloads content by label. At present, all content comes with the game.</summary>
public static class AssetDLCManager
{
    const ulong kMinFreeBytes = 20_000_000;
    const int kTimeoutSeconds = 200;

    static readonly List<AssetDownloaderJob> DownloadsInProgress = [];
    static Job? InitOperationHandle;

    public static bool IsInitialized { get; private set; }

    /// <summary>Opens the game's content, unless that has begun already. If storage is nearly full, only shows a message whose button quits the game.</summary>
    public static void Initialize()
    {
        if (InitOperationHandle is not null || !HasFreeSpace())
            return;
        InitOperationHandle = Content.Start();
        InitOperationHandle.Completed += _ => IsInitialized = true;
    }

    public static AssetDownloaderJob? DownloadAsset(string label, Action<AssetDownloadStatus, object?>? onComplete) =>
        Begin(label, () => Content.Download(label), onComplete);

    public static AssetDownloaderJob? LoadAsset<T>(string address, Action<AssetDownloadStatus, T?>? onComplete) where T : class =>
        Begin(address, () => Content.Load<T>(address), (status, asset) => onComplete?.Invoke(status, asset as T));

    /// <summary>Loads a scene in place of the current one.</summary>
    public static AssetDownloaderJob? LoadScene(string address, Action<AssetDownloadStatus>? onComplete) =>
        Begin(address, () => Scenes.Load(address), (status, _) => onComplete?.Invoke(status));

    public static AssetDownloaderJob? InstantiateObject(string address, Action<AssetDownloadStatus, object?>? onComplete) =>
        InstantiateObject(address, parent: null, onComplete);

    public static AssetDownloaderJob? InstantiateObject(string address, Node? parent, Action<AssetDownloadStatus, object?>? onComplete) =>
        Begin(address, () => Content.Make(address, parent), onComplete);

    /// <summary>Bytes that still have to be downloaded; -1 if that is unknown.</summary>
    public static Task<long> GetDownloadSize(string label) => GetDownloadSizeForMultiple([label]);

    /// <summary>Bytes that still have to be downloaded for all these labels together; -1 if that is unknown.</summary>
    public static async Task<long> GetDownloadSizeForMultiple(List<string>? labelsToDownload)
    {
        if (labelsToDownload is null or [] or [""])
            return -1;
        var size = Content.Size([.. labelsToDownload]);
        await size;
        return size.Succeeded ? size.Value : -1;
    }

    public static async Task<bool> IsAssetCached(string address) => await GetDownloadSize(address) == 0;
    public static Task<bool> IsAssetListCached(List<string> addresses) => IsResourceDownloaded(addresses);
    public static async Task<bool> IsResourceDownloaded(List<string> labelsToDownload) => await GetDownloadSizeForMultiple(labelsToDownload) == 0;

    /// <summary>Downloads the content for all these labels as one job.</summary>
    public static AssetDownloaderJob? DownloadAssetList(List<string> labels,
        Action<AssetDownloadStatus, object?>? onComplete, int killDelayInSecs = kTimeoutSeconds) =>
        Begin(string.Join('+', labels), () => Content.Download([.. labels]), onComplete, killDelayInSecs);

    public static void AddJob(AssetDownloaderJob job) => DownloadsInProgress.Add(job);
    public static void RemoveJob(AssetDownloaderJob job) => DownloadsInProgress.Remove(job);

    /// <summary>Releases all running operations and forgets their jobs. The jobs themselves go on, and still call back.</summary>
    public static void StopAllOperations()
    {
        InitOperationHandle?.Release();
        DownloadsInProgress.ForEach(job => job.DownloadOperation.Release());
        DownloadsInProgress.Clear();
    }

    public static AssetDownloaderJob? GetJob(string label) => DownloadsInProgress.Find(job => job.label == label);

    /// <summary>
    /// Downloads the content for the labels one after the other, even if the download of one fails. Ends early at a label whose size is unknown, or for which
    /// there is no network or not enough storage.
    /// </summary>
    public static async Task DownloadAssetListSequentially(List<string>? labels, Action<string, AssetDownloaderJob?>? onAssetChange,
        Action<DownloadProgressStatus, float>? onProgressComplete, Action<AssetDownloadStatus>? onComplete)
    {
        onProgressComplete?.Invoke(DownloadProgressStatus.START, 0);
        if (labels is null || labels.Count == 0)
        {
            onProgressComplete?.Invoke(DownloadProgressStatus.ERROR, 0);
            onComplete?.Invoke(AssetDownloadStatus.FAILED);
            return;
        }
        var result = AssetDownloadStatus.SUCCESS;
        for (var i = 0; i < labels.Count; i++)
        {
            var label = labels[i];
            var startProgress = (float)i / labels.Count;
            var size = await GetDownloadSize(label);
            if (FindProblem(size) is { } problem)
            {
                onProgressComplete?.Invoke(problem, startProgress);
                onComplete?.Invoke(AssetDownloadStatus.FAILED);
                return;
            }
            AssetDownloaderJob? job = null;
            if (size != 0)
                job = GetJob(label) ?? DownloadAsset(label, onComplete: null);
            onAssetChange?.Invoke(label, job);
            await FollowProgress(job, progress => onProgressComplete?.Invoke(DownloadProgressStatus.IN_PROGRESS, startProgress + progress / labels.Count));
            if (job is { downloadStatus: not AssetDownloadStatus.SUCCESS })
            {
                result = AssetDownloadStatus.FAILED;
                onProgressComplete?.Invoke(DownloadProgressStatus.ERROR, startProgress);
            }
        }
        var status = result == AssetDownloadStatus.SUCCESS ? DownloadProgressStatus.DONE : DownloadProgressStatus.ERROR;
        onProgressComplete?.Invoke(status, 1);
        onComplete?.Invoke(result);
    }

    /// <summary>Downloads the content for all these labels at once.</summary>
    public static async Task DownloadMultiple(List<string> labels,
        Action<DownloadProgressStatus, float>? onDownloadProgress, Action<AssetDownloadStatus>? onComplete)
    {
        var size = await GetDownloadSizeForMultiple(labels);
        onDownloadProgress?.Invoke(DownloadProgressStatus.START, 0);
        var status = DownloadProgressStatus.DONE;
        var result = AssetDownloadStatus.SUCCESS;
        if (FindProblem(size) is { } problem)
        {
            status = problem;
            result = AssetDownloadStatus.FAILED;
        }
        else if (size != 0)
        {
            var job = DownloadAssetList(labels, onComplete: null);
            await FollowProgress(job, progress => onDownloadProgress?.Invoke(DownloadProgressStatus.IN_PROGRESS, progress));
            if (job is not { downloadStatus: AssetDownloadStatus.SUCCESS })
            {
                status = DownloadProgressStatus.ERROR;
                result = AssetDownloadStatus.FAILED;
            }
        }
        onDownloadProgress?.Invoke(status, status == DownloadProgressStatus.DONE ? 1 : 0);
        onComplete?.Invoke(result);
    }

    static AssetDownloaderJob? Begin(string address, Func<Job> start, Action<AssetDownloadStatus, object?>? onComplete, int killTimeInSecs = kTimeoutSeconds)
    {
        if (address == "")
        {
            onComplete?.Invoke(AssetDownloadStatus.FAILED, null);
            return null;
        }
        var job = new AssetDownloaderJob(start(), address, killTimeInSecs);
        AddJob(job);
        job.AddCallback((_, _) => RemoveJob(job));
        if (onComplete is not null)
            job.AddCallback(onComplete);
        return job;
    }

    /// <summary>Reports the progress of a job in each frame until it ends, and then 1. Without a job, there is nothing to download.</summary>
    static async Task FollowProgress(AssetDownloaderJob? job, Action<float> report)
    {
        while (job is not null && !job.IsDownloadDone())
        {
            report(job.progress);
            await Task.Yield();
        }
        report(1);
    }

    static DownloadProgressStatus? FindProblem(long size) => size switch
    {
        < 0 => DownloadProgressStatus.ERROR,
        0 => null,
        _ when !AssetBundleUtils.InternetReachability() => DownloadProgressStatus.NO_INTERNET_ERROR,
        _ when AssetBundleUtils.GetAvailableSpace() < (ulong)size => DownloadProgressStatus.DISK_SPACE_ERROR,
        _ => null,
    };

    static bool HasFreeSpace()
    {
        if (AssetBundleUtils.GetAvailableSpace() >= kMinFreeBytes)
            return true;
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(
            ErrorMessages.SPACE_FULL_ERROR_MESSAGE, onClickOfPosBtn: App.Quit, posBtnText: QZ_UI_Screen_Strings.OK, allowCloseOnBtnTap: false);
        return false;
    }
}
