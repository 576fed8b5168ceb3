namespace Client;

/// <summary>A provider of clips, and what its row can ask and do.</summary>
public readonly record struct AdConfigSettingViewArgs(
    IAdProviderSetting? adProviderSetting, bool isActive, Action<string, bool>? onToggleSwitchChanged, Func<string, bool>? isAdAvailable,
    Action<string>? onShowAdClick);
