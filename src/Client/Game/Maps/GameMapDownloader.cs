using Protocol.Rooms;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Downloads maps before a lobby or a match needs them. Calls back for each request that the player doesn't cancel.</summary>
public sealed class GameMapDownloader : Component
{
    const float kFillTime = 0.1f, kFadeTime = 0.2f;

    /// <summary>Seconds until the progress is shown. A map that is on the disk is ready sooner, so nothing flashes up for it.</summary>
    const float kPanelDelay = 0.4f;

    static GameMapDownloader? instance;

    [Field] FadeGroup gameMapLoadingUI = null!;
    [Field] Slider m_progressBar = null!;
    [Field] Label progressText = null!;
    [Field] Button backButton = null!;

    readonly List<Download> mDownloads = [];

    public static GameMapDownloader Instance =>
        instance.IsAlive() ? instance : Content.Get<Template>(nameof(GameMapDownloader))!.Make().Get<GameMapDownloader>()!;
    public static bool IsDownloading => instance.IsAlive() && instance.IsMapDownloadStarted;

    bool IsMapDownloadStarted => mDownloads.Count > 0;

    public static void LoadMap(GameMap map, Action<bool>? callback) => Instance.StartDownload(map, callback).Forget();

    protected override void OnCreated()
    {
        instance = this;
        Node.Lasts = true;
        backButton.Tapped += OnBackButtonTap;
        m_progressBar.Changed += share => SetProgressText($"{(int)(share * 100)}%");
    }

    public async Task StartDownload(GameMap map, Action<bool>? callback)
    {
        var download = new Download(callback);
        mDownloads.Add(download);
        ResetProgressBar();
        ShowLoadingUI(true);
        // NONE is no map, and the scene of ZOMBIE_MAP opens without a download. For these two, the mansion is downloaded instead.
        bool isDownloadable = map is >= GameMap.MANSION and <= GameMap.FTUE_MAP;
        GameMap mapToDownload = isDownloadable ? map : GameMap.MANSION;
        string resourceId = mapToDownload.ToString().ToLowerInvariant();
        if (GameManager.GetInstance().configData?.gameDataConfig.GetBundleInfoConfig(resourceId) is not { } bundle)
        {
            OnDownloadComplete(download, AssetDownloadStatus.FAILED);
            return;
        }
        await AssetBundleManager.Instance.DownloadResource(resourceId, [bundle.GroupLabel],
            (_, status, progress) => OnDownloadProgress(download, status, progress),
            status => OnDownloadComplete(download, status));
    }

    public void SetProgressText(string text) => progressText.Text = text;
    public void FillProgress(float progress, float duration) => m_progressBar.SlideTo(progress, duration);

    public void ResetProgressBar()
    {
        Tween.StopAll(m_progressBar.Node);
        m_progressBar.Value = 0;
    }

    public void ShowLoadingUI(bool value)
    {
        if (gameMapLoadingUI.Node.Active == value) return;
        Tween.StopAll(gameMapLoadingUI.Node);
        gameMapLoadingUI.Node.Active = value;
        gameMapLoadingUI.Alpha = 0;
        gameMapLoadingUI.Interactable = false;
        if (value) gameMapLoadingUI.FadeTo(1, kFadeTime).After(kPanelDelay).OnStart(() => gameMapLoadingUI.Interactable = true);
    }

    /// <summary>Leaves the room and goes home. The downloads continue, so that the maps are there next time.</summary>
    public void OnBackButtonTap()
    {
        mDownloads.Clear();
        ShowLoadingUI(false);
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.GameOptionScreenId)
        {
            shouldLeaveGameLobby = true,
            leaveGameReason = LeaveGameReason.NONE,
        });
    }

    void OnDownloadProgress(Download download, DownloadProgressStatus status, float progress)
    {
        download.downloadProgressStatus = status;
        if (mDownloads.Contains(download)) FillProgress(progress, kFillTime);
    }

    void OnDownloadComplete(Download download, AssetDownloadStatus downloadStatus)
    {
        bool isCancelled = !mDownloads.Remove(download);
        if (isCancelled) return;
        ShowLoadingUI(IsMapDownloadStarted);
        bool isThere = downloadStatus == AssetDownloadStatus.SUCCESS;
        download.mapDownloadedCallback?.Invoke(isThere);
        // Comes last: the callback may show a message without the reason, and this one then replaces it.
        if (!isThere && Explain(download.downloadProgressStatus) is { } message)
            QZPopUpManager.Instance?.ShowNotice(message);
    }

    static string? Explain(DownloadProgressStatus status) => status switch
    {
        DownloadProgressStatus.ERROR => ErrorMessages.GENERIC_ERROR_MESSAGE,
        DownloadProgressStatus.DISK_SPACE_ERROR => NO_DISK_SPACE_MAP_DOWNLOAD,
        DownloadProgressStatus.NO_INTERNET_ERROR => NO_INTERNET,
        _ => null,
    };

    /// <summary>A request for a map, with the state of its download.</summary>
    sealed class Download(Action<bool>? callback)
    {
        public readonly Action<bool>? mapDownloadedCallback = callback;
        public DownloadProgressStatus downloadProgressStatus = DownloadProgressStatus.START;
    }
}
