namespace Client;

/// <summary>Base class for the kinds of ads. Plays the game's own ads and reports each step.</summary>
public abstract class AdFormat(IAdProvider provider, IAProviderEvents eventManager) : IAdFormat
{
    const string kUnknownPlacement = "No such placement";
    const float kSimulatedDelay = 0.2f;

    IAdFormatSetting adFormatSetting = new AdFormatSettings();

    public abstract AdFormatType FormatType { get; }

    /// <summary>
    /// True if an ad is ready to be shown; false while one is shown. The game's own ads need no download, so loading an ad only sets this property.
    /// </summary>
    public bool IsLoaded { get; private set; }

    public void Init(IAdFormatSetting adFormatSetting)
    {
        this.adFormatSetting = adFormatSetting;
        IsLoaded = true;
    }

    public bool HasPlacement(string placementId) => adFormatSetting.HasPlacement(placementId);

    /// <summary>Prepares the next ad. Fails only for an unknown placement.</summary>
    public void Load(string placementId)
    {
        if (!HasPlacement(placementId))
        {
            eventManager.OnAdLoadFailed(FormatType, provider, placementId, kUnknownPlacement);
            return;
        }
        IsLoaded = true;
        eventManager.OnAdAvailable(FormatType, provider, isAvailable: true);
    }

    public void Show(string placementId, Action<AdStatus> callback, AdTestMode adTestMode = AdTestMode.Off)
    {
        if (!HasPlacement(placementId))
        {
            eventManager.OnAdShowFailed(FormatType, provider, placementId, kUnknownPlacement);
            callback(AdStatus.FAILED);
            return;
        }
        eventManager.OnAdShowRequested(FormatType, provider, placementId);
        if (adTestMode != AdTestMode.Off)
        {
            SimulateFailure(placementId, callback, adTestMode).Forget();
            return;
        }
        LaunchAd(placementId, callback);
    }

    void LaunchAd(string placementId, Action<AdStatus> callback)
    {
        IsLoaded = false;
        ClipScreen.Open(
            ended: status => OnAdDone(ReportedStatus(status), placementId, callback),
            shown: () => eventManager.OnAdShowSuccess(FormatType, provider, placementId));
    }

    /// <summary>Pretends that the ad could not be shown or was skipped. For developers.</summary>
    async Task SimulateFailure(string placementId, Action<AdStatus> callback, AdTestMode adTestMode)
    {
        await Clock.Delay(kSimulatedDelay);
        if (adTestMode == AdTestMode.AlwaysSkip) eventManager.OnAdSkipped(FormatType, provider, placementId);
        else eventManager.OnAdShowFailed(FormatType, provider, placementId, "Failed");
        callback(adTestMode == AdTestMode.AlwaysSkip ? AdStatus.SKIPPED : AdStatus.FAILED);
    }

    public void Close() => UIManager.Instance.CloseScreen(ScreenId.ClipScreenId, playAnimation: false);

    /// <summary>Status reported to the caller for an ad that ended with <paramref name="status"/>.</summary>
    protected virtual AdStatus ReportedStatus(AdStatus status) => status;

    void OnAdDone(AdStatus status, string placementId, Action<AdStatus> callback)
    {
        if (status == AdStatus.SUCCESS) eventManager.OnAdShowCompleted(FormatType, provider, placementId);
        else eventManager.OnAdSkipped(FormatType, provider, placementId);
        eventManager.OnAdClosed(FormatType, provider, placementId);
        callback(status);
    }
}
