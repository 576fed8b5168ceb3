namespace Client;

/// <summary>What the settings let a provider show.</summary>
public interface IAdProviderSetting
{
    string Id { get; }

    /// <summary>The lower, the sooner it is asked.</summary>
    int Priority { get; }
    bool IsActive { get; }
    Dictionary<AdFormatType, IAdFormatSetting> GetAllSupportedFormats();
    Dictionary<AdFormatType, IAdFormatSetting> GetActiveFormats();
}
