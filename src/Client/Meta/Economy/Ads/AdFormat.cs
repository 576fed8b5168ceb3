namespace Client;

/// <summary>Shows the theatre's own clips, of which the first is always ready, and reports every step.</summary>
public abstract class AdFormat(IAdProvider provider, IAProviderEvents eventManager) : IAdFormat
{
    const string kNoPlace = "No such placement";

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

    public void Show(string placementId, Action<AdStatus> callback)
    {
        if (!HasPlacement(placementId))
        {
            eventManager.OnAdShowFailed(FormatType, provider, placementId, kNoPlace);
            callback(AdStatus.FAILED);
            return;
        }
        IsLoaded = false;
        eventManager.OnAdShowRequested(FormatType, provider, placementId);
        var data = new PopUp.Data { ["callback"] = (Action<AdStatus>)(status => OnAdDone(EndOf(status), placementId, callback)) };
        UIManager.Instance.QueuePush(ScreenId.ClipScreenId, data, callback: _ => eventManager.OnAdShowSuccess(FormatType, provider, placementId));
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
