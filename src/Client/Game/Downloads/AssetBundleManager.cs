namespace Client;

/// <summary>Knows the large parts of the game and fetches them, and keeps the pictures of currencies at hand.</summary>
public sealed class AssetBundleManager
{
    const string kGameData = "game_data";

    ABManagerState state;

    public static AssetBundleManager Instance { get; private set; } = new();

    public GameResourceBundleData? gameResourceBundleData { get; private set; }

    /// <summary>Called once, when the first scene is there.</summary>
    public static void Init()
    {
        Instance = new AssetBundleManager { state = ABManagerState.AWAKE_STARTED };
        Instance.InitManager().Forget();
    }

    public ABManagerState GetState() => state;
    public bool IsReadyToUse() => state >= ABManagerState.READY_TO_USE;

    public async Task InitManager()
    {
        while (!AssetDLCManager.IsInitialized)
            await Task.Yield();
        gameResourceBundleData = await Content.Load<GameResourceBundleData>(kGameData);
        state = gameResourceBundleData is null ? ABManagerState.AWAKE_ERROR : ABManagerState.READY_TO_USE;
        await DownloadMandatoryResources(null);
    }

    public async Task DownloadMandatoryResources(Action<float>? onPercentComplete)
    {
        if (gameResourceBundleData is { } data)
            await DownloadResourceListSequentially(data.GetResourcesToDownloadAtStart(), (_, progress) => onPercentComplete?.Invoke(progress), null);
    }

    /// <summary>What comes with the game need not be fetched.</summary>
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
        await AssetDLCManager.DownloadAssetListSequentially(labels, null, Report, End);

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
            return DownloadResource(resourceId, resource.GetAssetLabelsToDownload(), onDownloadProgress, onComplete);
        onDownloadProgress?.Invoke(resourceId, resource is null ? DownloadProgressStatus.ERROR : DownloadProgressStatus.DONE, resource is null ? 0 : 1);
        onComplete?.Invoke(resource is null ? AssetDownloadStatus.FAILED : AssetDownloadStatus.SUCCESS);
        return Task.CompletedTask;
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

    public async Task<long> GetResourceDownloadSize(string resourceId) =>
        gameResourceBundleData?.GetResource(resourceId) is { } resource
            ? await AssetDLCManager.GetDownloadSizeForMultiple(resource.GetAssetLabelsToDownload())
            : -1;

    public Sprite? GetCurrencySprite(string currencyType) => currencyType == "gem" ? gameResourceBundleData?.gemSprite : gameResourceBundleData?.coinSprite;
    public Sprite? GetIconSprite(string iconName) => gameResourceBundleData?.GetIconSprite(iconName);

    /// <summary>The scene of the map's own lobby; nothing if it has none.</summary>
    public string? GetLobbyAddress(string mapName) => gameResourceBundleData?.GetResource(mapName)?.LobbyAddress;

    static List<string> LabelsOf(List<GameResourcesData> gameResources) =>
        [.. gameResources.Where(resource => !resource.IsLocal).SelectMany(resource => resource.GetAssetLabelsToDownload())];

    void SetManagerState(DownloadProgressStatus status)
    {
        if (status is DownloadProgressStatus.IN_PROGRESS or DownloadProgressStatus.ERROR
            or DownloadProgressStatus.DISK_SPACE_ERROR or DownloadProgressStatus.NO_INTERNET_ERROR)
            state = (ABManagerState)status;
    }
}
