/*
 * Shows one ad provider and hands taps to the callbacks in its arguments. The handlers are
 * attached in OnCreated and read viewArgs only when they run, so Init can be called again for
 * another provider without attaching them twice. Before the first Init there is no provider, and
 * they do nothing.
 */
namespace Client;

/// <summary>Row for an ad provider, which shows whether it is active and whether it has a video ad ready.</summary>
public sealed class AdConfigSettingView : Component
{
    const string kReady = "Is Ad Ready:\n", kActive = "Is Provider Active:\n";

    [Field] Toggle m_toggle = null!;
    [Field] Label m_settingNameTxt = null!;
    [Field] Label m_availabliltyTxt = null!;
    [Field] Label m_isActiveTxt = null!;
    [Field] Button m_showAdButton = null!;

    AdConfigSettingViewArgs viewArgs;

    protected override void OnCreated()
    {
        m_toggle.Changed += value =>
        {
            if (viewArgs.adProviderSetting is { } setting) viewArgs.onToggleSwitchChanged?.Invoke(setting.Id, value);
        };
        m_showAdButton.Tapped += () =>
        {
            if (viewArgs.adProviderSetting is { } setting) viewArgs.onShowAdClick?.Invoke(setting.Id);
        };
    }

    public void Init(AdConfigSettingViewArgs args)
    {
        viewArgs = args;
        string id = args.adProviderSetting?.Id ?? "";
        // A Changed event from here would reach onToggleSwitchChanged, and AdTester answers that
        // by calling Init again.
        m_toggle.SetSilently(args.isActive);
        m_settingNameTxt.Text = id;
        // Without the callback, only the caption is shown.
        m_availabliltyTxt.Text = kReady + args.isAdAvailable?.Invoke(id);
        m_isActiveTxt.Text = kActive + (args.adProviderSetting?.IsActive ?? false);
        Node.Active = true;
    }
}
