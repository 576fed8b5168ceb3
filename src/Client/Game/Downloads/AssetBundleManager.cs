namespace Client;

/// <summary>
/// Downloads maps and other large parts of the game, and provides small icons that many screens need. At present, all content comes with the game.
/// </summary>
public sealed class AssetBundleManager
{
    const string kGameData = "game_data";

    ABManagerState state;

    /// <summary>Counts downloaded resources. Always at 0, since nothing calls <see cref="DownloadProgress.Init"/> to set their number.</summary>
    internal DownloadProgress bundlesDownloadProgress;

    public static AssetBundleManager Instance { get; private set; } = new();

    public GameResourceBundleData? gameResourceBundleData { get; private set; }

    /// <summary>Called by the first scene. Creates the manager, which then loads its data and downloads what the game needs at the start.</summary>
    public static void Init()
    {
        Instance = new AssetBundleManager { state = ABManagerState.AWAKE_STARTED };
        Instance.InitManager().Forget();
    }

    public ABManagerState GetState() => state;
    public void SetState(ABManagerState newState) => state = newState;
    public bool IsReadyToUse() => state >= ABManagerState.READY_TO_USE;

    /// <summary>Number of resources to download. Always 0, since nothing sets it.</summary>
    public ulong GetBundlesDownloadTotal() => bundlesDownloadProgress.totalStart;

    /// <summary>Despite its name, the number of resources that have already arrived. Always 0, since nothing sets their total.</summary>
    public ulong GetBundlesDownloadRemaining() => bundlesDownloadProgress.totalStart - bundlesDownloadProgress.totalRemaining;

    public async Task InitManager()
    {
        while (!AssetDLCManager.IsInitialized)
            await Task.Yield();
        gameResourceBundleData = await Content.Load<GameResourceBundleData>(kGameData);
        state = gameResourceBundleData is null ? ABManagerState.AWAKE_ERROR : ABManagerState.READY_TO_USE;
        await DownloadMandatoryResources(onPercentComplete: null);
    }

    public async Task DownloadMandatoryResources(Action<float>? onPercentComplete)
    {
        if (gameResourceBundleData is { } data)
            await DownloadResourceListSequentially(data.GetResourcesToDownloadAtStart(), (_, progress) => onPercentComplete?.Invoke(progress),
                onComplete: null);
    }

    /// <summary>Downloads resources one after the other, except those that come with the game.</summary>
    public async Task DownloadResourceListSequentially(List<GameResourcesData> gameResources,
        Action<DownloadProgressStatus, float>? onDownloadProgress, Action<AssetDownloadStatus>? onComplete)
    {
        var labels = LabelsOf(gameResources);
        if (labels.Count == 0)
        {
            Report(DownloadProgressStatus.DONE, 1);
            End(AssetDownloadStatus.SUCCESS);
            return;
        }
        await AssetDLCManager.DownloadAssetListSequentially(labels, onAssetChange: null, Report, End);

        void Report(DownloadProgressStatus status, float progress)
        {
            SetManagerState(status);
            onDownloadProgress?.Invoke(status, progress);
        }

        void End(AssetDownloadStatus status)
        {
            if (status == AssetDownloadStatus.SUCCESS)
                state = ABManagerState.IDLE;
            onComplete?.Invoke(status);
        }
    }

    public Task DownloadMultipleResources(List<GameResourcesData> gameResources,
        Action<DownloadProgressStatus, float>? onDownloadProgress, Action<AssetDownloadStatus>? onComplete) =>
        AssetDLCManager.DownloadMultiple(LabelsOf(gameResources), onDownloadProgress, onComplete);

    public Task DownloadResource(string resourceId, Action<string, DownloadProgressStatus, float>? onDownloadProgress, Action<AssetDownloadStatus>? onComplete)
    {
        var resource = gameResourceBundleData?.GetResource(resourceId);
        if (resource is { IsLocal: false })
            return DownloadResource(resource, onDownloadProgress, onComplete);
        if (resource is null)
        {
            onDownloadProgress?.Invoke(resourceId, DownloadProgressStatus.ERROR, 0);
            onComplete?.Invoke(AssetDownloadStatus.FAILED);
        }
        else
        {
            onDownloadProgress?.Invoke(resourceId, DownloadProgressStatus.DONE, 1);
            onComplete?.Invoke(AssetDownloadStatus.SUCCESS);
        }
        return Task.CompletedTask;
    }

    public Task DownloadResource(GameResourcesData gameResourcesData,
        Action<string, DownloadProgressStatus, float>? onDownloadProgress, Action<AssetDownloadStatus>? onComplete) =>
        DownloadResource(gameResourcesData.ResourceId, gameResourcesData.GetAssetLabelsToDownload(), onDownloadProgress, onComplete);

    /// <summary>Downloads a resource. The callback receives the resource's id and the progress from 0 to 1, or -1 after an error.</summary>
    public Task DownloadResource(GameResourcesData gameResourcesData, Action<string, float>? onPercentComplete)
    {
        return DownloadResource(gameResourcesData, Report, Count);

        void Report(string id, DownloadProgressStatus status, float progress)
        {
            if (status == DownloadProgressStatus.START)
                return;
            var hasFailed = status is not (DownloadProgressStatus.IN_PROGRESS or DownloadProgressStatus.DONE);
            onPercentComplete?.Invoke(id, hasFailed ? -1 : progress);
        }

        void Count(AssetDownloadStatus status)
        {
            if (status == AssetDownloadStatus.SUCCESS)
                bundlesDownloadProgress.CountOne();
        }
    }

    public Task DownloadResource(string resourceId, List<string> labelsToDownload,
        Action<string, DownloadProgressStatus, float>? onDownloadProgress, Action<AssetDownloadStatus>? onComplete) =>
        AssetDLCManager.DownloadMultiple(labelsToDownload, (status, progress) =>
        {
            SetManagerState(status);
            onDownloadProgress?.Invoke(resourceId, status, progress);
        }, onComplete);

    public async Task<bool> IsResourceDownloaded(string resourceId) =>
        gameResourceBundleData?.GetResource(resourceId) is { } resource && await AssetDLCManager.IsResourceDownloaded(resource.GetAssetLabelsToDownload());

    /// <summary>Bytes of the resource that still have to be downloaded; -1 if that is unknown.</summary>
    public async Task<long> GetResourceDownloadSize(string resourceId) =>
        gameResourceBundleData?.GetResource(resourceId) is { } resource
            ? await AssetDLCManager.GetDownloadSizeForMultiple(resource.GetAssetLabelsToDownload())
            : -1;

    public Sprite? GetCurrencySprite(string currencyType) =>
        currencyType == GameElementCurrencyType.Gem ? gameResourceBundleData?.gemSprite : gameResourceBundleData?.coinSprite;
    public Sprite? GetIconSprite(string iconName) => gameResourceBundleData?.GetIconSprite(iconName);

    /// <summary>Address of the map's own lobby; null or empty if it has none.</summary>
    public string? GetLobbyAddress(string mapName) => gameResourceBundleData?.GetResource(mapName)?.LobbyAddress;

    static List<string> LabelsOf(List<GameResourcesData> gameResources) =>
        [.. gameResources.Where(resource => !resource.IsLocal).SelectMany(resource => resource.GetAssetLabelsToDownload())];

    void SetManagerState(DownloadProgressStatus status)
    {
        if (status is DownloadProgressStatus.IN_PROGRESS or DownloadProgressStatus.ERROR
            or DownloadProgressStatus.DISK_SPACE_ERROR or DownloadProgressStatus.NO_INTERNET_ERROR)
            // These states have the same values in both enums.
            state = (ABManagerState)status;
    }
}
