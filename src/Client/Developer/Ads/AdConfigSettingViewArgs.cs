namespace Client;

/// <summary>An ad provider, with the callbacks for its row.</summary>
public readonly record struct AdConfigSettingViewArgs(
    IAdProviderSetting? adProviderSetting, bool isActive, Action<string, bool>? onToggleSwitchChanged, Func<string, bool>? isAdAvailable,
    Action<string>? onShowAdClick);
