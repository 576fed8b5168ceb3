namespace Client;

/// <summary>A source of ads.</summary>
public interface IAdProvider
{
    string Id { get; }
    string Version { get; }
    int Priority { get; }
    bool IsActive { get; }
    void Init(IAdProviderSetting setting, IAProviderEvents eventManager);
    bool IsAdFormatActive(AdFormatType formatType);
    void LoadAd(AdFormatType formatType, string placementId);
    bool HasAdLoaded(AdFormatType formatType, string placementId);

    /// <summary>Shows an ad. The callback is called exactly once.</summary>
    void ShowAd(AdFormatType formatType, string placementId, Action<AdStatus> callback, AdTestMode adTestMode = AdTestMode.Off);
    void CloseAd();
}
