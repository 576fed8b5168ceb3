/*
 * Offers video ads by pushing ClipScreen and translating its result into provider events. Init
 * must come first, since it supplies the settings and the event receiver that ShowAd uses. The
 * settings object is kept, not copied, so switching it on or off later takes effect here.
 */
namespace Client;

/// <summary>Shows the theatre's own clips; they come with the game, so one is always loaded.</summary>
public sealed class ClipProvider : IAdProvider
{
    public const string kId = "local";

    AdProviderSettings providerSetting = new();
    IAProviderEvents eventManager = null!;

    public string Id => kId;
    public string Version => "1.0";
    public int Priority => providerSetting.Priority;
    public bool IsActive => providerSetting.IsActive;

    public void Init(AdProviderSettings setting, IAProviderEvents eventManager)
    {
        (providerSetting, this.eventManager) = (setting, eventManager);
        eventManager.OnAdAvailable(AdFormatType.Video, this, IsActive && IsAdFormatActive(AdFormatType.Video));
    }

    public bool IsAdFormatActive(AdFormatType formatType) => Settings(formatType) is { IsActive: true };
    /// <summary>
    /// Looks at the format's switch and placement, not at the provider's own IsActive.
    /// </summary>
    public bool HasAdLoaded(AdFormatType formatType, string placementId) =>
        Settings(formatType) is { IsActive: true } format && format.HasPlacement(placementId);

    public void ShowAd(AdFormatType formatType, string placementId, Action<AdStatus> callback)
    {
        eventManager.OnAdShowRequested(formatType, this, placementId);
        var data = new PopUp.Data();
        // The key and the delegate type must match what ClipScreen.OnPush looks up. The event
        // receiver hears the result before the caller does, and any status but SUCCESS counts as
        // skipped.
        data.Add("callback", (Action<AdStatus>)(status =>
        {
            if (status == AdStatus.SUCCESS) eventManager.OnAdShowCompleted(formatType, this, placementId);
            else eventManager.OnAdSkipped(formatType, this, placementId);
            callback(status);
        }));
        UIManager.Instance.QueuePush(ScreenId.ClipScreenId, data, callback: _ => eventManager.OnAdShowSuccess(formatType, this, placementId));
    }

    public void CloseAd() => UIManager.Instance.CloseScreen(ScreenId.ClipScreenId, false);

    /// <summary>
    /// Formats other than video get null, so they are inactive and never loaded, even if the
    /// configuration lists them.
    /// </summary>
    AdFormatSettings? Settings(AdFormatType formatType) =>
        formatType == AdFormatType.Video ? providerSetting.adFormatSettings.GetValueOrDefault((int)formatType) : null;
}
