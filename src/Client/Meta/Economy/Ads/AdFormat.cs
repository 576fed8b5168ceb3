namespace Client;

/// <summary>Shows the theatre's own clips, which come with the game, and reports every step.</summary>
public abstract class AdFormat(IAdProvider provider, IAProviderEvents eventManager) : IAdFormat
{
    IAdFormatSetting adFormatSetting = new AdFormatSettings();

    public abstract AdFormatType FormatType { get; }

    public void Init(IAdFormatSetting adFormatSetting) => this.adFormatSetting = adFormatSetting;
    public bool HasPlacement(string placementId) => adFormatSetting.HasPlacement(placementId);

    public void Show(string placementId, Action<AdStatus> callback)
    {
        if (!HasPlacement(placementId))
        {
            eventManager.OnAdShowFailed(FormatType, provider, placementId, "No such placement");
            callback(AdStatus.FAILED);
            return;
        }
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
        callback(status);
    }
}
