namespace Client;

/// <summary>Shows the theatre's own clips, of which the first is always ready, and reports every step.</summary>
public abstract class AdFormat(IAdProvider provider, IAProviderEvents eventManager) : IAdFormat
{
    const string kNoPlace = "No such placement";
    const float kTestTakes = 0.2f;

    IAdFormatSetting adFormatSetting = new AdFormatSettings();

    public abstract AdFormatType FormatType { get; }
    public bool IsLoaded { get; private set; }

    public void Init(IAdFormatSetting adFormatSetting)
    {
        this.adFormatSetting = adFormatSetting;
        IsLoaded = true;
    }

    public bool HasPlacement(string placementId) => adFormatSetting.HasPlacement(placementId);

    /// <summary>The theatre always has one more clip, for places that it knows.</summary>
    public void Load(string placementId)
    {
        if (!HasPlacement(placementId))
        {
            eventManager.OnAdLoadFailed(FormatType, provider, placementId, kNoPlace);
            return;
        }
        IsLoaded = true;
        eventManager.OnAdAvailable(FormatType, provider, true);
    }

    public void Show(string placementId, Action<AdStatus> callback, AdTestMode adTestMode = AdTestMode.Off)
    {
        if (!HasPlacement(placementId))
        {
            eventManager.OnAdShowFailed(FormatType, provider, placementId, kNoPlace);
            callback(AdStatus.FAILED);
            return;
        }
        eventManager.OnAdShowRequested(FormatType, provider, placementId);
        if (adTestMode != AdTestMode.Off)
        {
            Test(placementId, callback, adTestMode).Forget();
            return;
        }
        LaunchAd(placementId, callback);
    }

    void LaunchAd(string placementId, Action<AdStatus> callback)
    {
        IsLoaded = false;
        ClipScreen.Open(status => OnAdDone(EndOf(status), placementId, callback), () => eventManager.OnAdShowSuccess(FormatType, provider, placementId));
    }

    /// <summary>For developers: as if it could not be shown, or was not watched to its end.</summary>
    async Task Test(string placementId, Action<AdStatus> callback, AdTestMode adTestMode)
    {
        await Clock.Delay(kTestTakes);
        if (adTestMode == AdTestMode.AlwaysSkip) eventManager.OnAdSkipped(FormatType, provider, placementId);
        else eventManager.OnAdShowFailed(FormatType, provider, placementId, "Failed");
        callback(adTestMode == AdTestMode.AlwaysSkip ? AdStatus.SKIPPED : AdStatus.FAILED);
    }

    public void Close() => UIManager.Instance.CloseScreen(ScreenId.ClipScreenId, false);

    /// <summary>What it means that the clip ended so.</summary>
    protected virtual AdStatus EndOf(AdStatus status) => status;

    void OnAdDone(AdStatus status, string placementId, Action<AdStatus> callback)
    {
        if (status == AdStatus.SUCCESS) eventManager.OnAdShowCompleted(FormatType, provider, placementId);
        else eventManager.OnAdSkipped(FormatType, provider, placementId);
        eventManager.OnAdClosed(FormatType, provider, placementId);
        callback(status);
    }
}
