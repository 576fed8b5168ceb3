namespace Client;

/// <summary>One kind of ad of a provider.</summary>
public interface IAdFormat
{
    AdFormatType FormatType { get; }
    void Init(IAdFormatSetting adFormatSetting);
    bool HasPlacement(string placementId);

    /// <summary>True while an ad is ready. Becomes false when the ad is shown.</summary>
    bool IsLoaded { get; }
    void Load(string placementId);

    /// <summary>Shows an ad. The callback is called exactly once.</summary>
    void Show(string placementId, Action<AdStatus> callback, AdTestMode adTestMode = AdTestMode.Off);
    void Close();
}
