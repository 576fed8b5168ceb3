/*
 * Fills a list with one row per ad provider each time it is enabled, and passes each row the
 * callbacks for its toggle and button. AdManager keeps the test mode and AdSettingsManager the
 * active states, so this view changes them there and then reads them back to redraw.
 */
namespace Client;

/// <summary>Lists the ad providers, and shows video ads as a test.</summary>
public sealed class AdTester : Component
{
    [Field] Button m_testModeButton = null!;
    [Field] Label m_testModeBtnTxt = null!;
    [Field] Template mRow = null!;
    [Field] Node m_toggleParent = null!;
    /// <summary>Result of the last video ad.</summary>
    [Field] Label mOutcome = null!;

    readonly List<AdConfigSettingView> m_settingList = [];
    readonly List<string> placementIds = [AdPlacementIds.FreeCoins, AdPlacementIds.HomeScreen, AdPlacementIds.OutOfCoins, AdPlacementIds.CoinStore];

    public IReadOnlyList<string> PlacementIds => placementIds;
    public static AdTestMode CurrentTestMode => Ads.TestMode;

    static AdManager Ads => AdManager.GetInstance();
    static AdSettingsManager Settings => AdSettingsManager.GetInstance();

    protected override void OnEnabled()
    {
        ShowTestMode();
        ShowProviders();
        m_testModeButton.Tapped += SwitchTestMode;
    }

    /// <summary>
    /// Without this, enabling the view again would add a second handler, and one tap would switch
    /// the mode twice.
    /// </summary>
    protected override void OnDisabled() => m_testModeButton.Tapped -= SwitchTestMode;

    void SwitchTestMode()
    {
        Ads.SwitchTestMode();
        ShowTestMode();
    }

    void ShowTestMode() => m_testModeBtnTxt.Text = $"{CurrentTestMode}";

    void ShowProviders()
    {
        foreach (var (index, setting) in Settings.GetAdProviderSettings().Index())
        {
            // Rows are reused by position. With two rows and three providers, only index 2 equals
            // the count and makes a new row. Inactive rows are included in the search because Init
            // is what activates them.
            if (index == m_settingList.Count) m_settingList.Add(mRow.Make(m_toggleParent).GetBelow<AdConfigSettingView>(includeInactive: true)!);
            m_settingList[index].Init(new(setting, setting.IsActive, OnToggleSwitched, IsAdAvailable, OnShowAdClick));
        }
    }

    void OnToggleSwitched(string providerId, bool isActive)
    {
        Settings.SetAdProviderSettingActiveState(providerId, isActive);
        // Refreshes the toggles and labels from the settings, and asks again which ads are ready.
        ShowProviders();
    }

    /// <summary>
    /// Asks about the same placement that OnShowAdClick uses.
    /// </summary>
    bool IsAdAvailable(string providerId) => Ads.IsAdAvailableForProvider(AdFormatType.Video, providerId, placementIds[0]);

    /// <summary>Shows an ad of the first provider that has one ready, even if the button belongs to another provider.</summary>
    void OnShowAdClick(string providerId) =>
        Ads.ShowAd(AdFormatType.Video, new WatchAdRequestArgs { placementId = placementIds[0] }, status => mOutcome.Text = $"{status}", CurrentTestMode);
}
