namespace Client;

/// <summary>Settings of one ad provider.</summary>
public interface IAdProviderSetting
{
    string Id { get; }

    /// <summary>Providers with a lower value are asked first.</summary>
    int Priority { get; }
    bool IsActive { get; }
    Dictionary<AdFormatType, IAdFormatSetting> GetAllSupportedFormats();
    Dictionary<AdFormatType, IAdFormatSetting> GetActiveFormats();
}
