namespace Client;

/// <summary>One kind of advertisement of a provider.</summary>
public interface IAdFormat
{
    AdFormatType FormatType { get; }
    void Init(IAdFormatSetting adFormatSetting);
    bool HasPlacement(string placementId);

    /// <summary>Something is there to be shown. Each time uses it up.</summary>
    bool IsLoaded { get; }
    void Load(string placementId);

    /// <summary>The callback is answered once.</summary>
    void Show(string placementId, Action<AdStatus> callback, AdTestMode adTestMode = AdTestMode.Off);
    void Close();
}
