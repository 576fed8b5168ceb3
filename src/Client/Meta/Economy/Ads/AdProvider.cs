/*
 * Connects AdManager to the ad formats of one provider. Init must run first, because it stores the
 * settings and the event receiver and creates the formats. It may run again when the settings
 * change, and then keeps the existing formats and gives them the new settings. Loading, showing
 * and availability checks all look up the format through FormatFor, so the current settings decide
 * what is reachable.
 */
namespace Client;

/// <summary>Provider of the game's own ads. Each kind of ad that the settings activate is shown by an <see cref="IAdFormat"/>.</summary>
public sealed class AdProvider : IAdProvider
{
    readonly Dictionary<AdFormatType, IAdFormat> adFormats = [];
    IAdProviderSetting providerSetting = new AdProviderSettings();
    IAProviderEvents eventManager = null!;
    IAdFormat? currentAdFormat;

    /// <summary>Creates the provider for the settings, or returns null if the game doesn't support it.</summary>
    public static IAdProvider? GetAdProvider(IAdProviderSetting providerSetting) => providerSetting.Id == AdProviderIds.Local ? new AdProvider() : null;

    public string Id => providerSetting.Id;
    public string Version => "1.0";
    public int Priority => providerSetting.Priority;
    public bool IsActive => providerSetting.IsActive;

    public void Init(IAdProviderSetting setting, IAProviderEvents eventManager)
    {
        providerSetting = setting;
        // Must be set before the loop, since CreateAdFormat hands it to the new formats.
        this.eventManager = eventManager;
        foreach (var (type, formatSetting) in setting.GetActiveFormats())
        {
            if (!adFormats.ContainsKey(type) && CreateAdFormat(type) is { } created) adFormats.Add(type, created);
            // Skips kinds that CreateAdFormat can't build, such as Banner, as they never enter the
            // dictionary.
            adFormats.GetValueOrDefault(type)?.Init(formatSetting);
        }
        bool areVideosAvailable = IsActive && IsAdFormatActive(AdFormatType.Video);
        eventManager.OnAdAvailable(AdFormatType.Video, this, areVideosAvailable);
    }

    public bool IsAdFormatActive(AdFormatType formatType) => providerSetting.GetActiveFormats().ContainsKey(formatType);
    public bool HasAdLoaded(AdFormatType formatType, string placementId) =>
        FormatFor(formatType) is { IsLoaded: true } format && format.HasPlacement(placementId);
    public void LoadAd(AdFormatType formatType, string placementId) => FormatFor(formatType)?.Load(placementId);

    public void ShowAd(AdFormatType formatType, string placementId, Action<AdStatus> callback, AdTestMode adTestMode = AdTestMode.Off)
    {
        currentAdFormat = FormatFor(formatType);
        // The callback has to run even without a format: AdManager clears its current provider
        // there, and would otherwise refuse every later ad.
        if (currentAdFormat != null) currentAdFormat.Show(placementId, callback, adTestMode);
        else callback(AdStatus.FAILED);
    }

    public void CloseAd() => currentAdFormat?.Close();

    /// <summary>
    /// A format created earlier stays in the dictionary after the settings drop its kind, so the
    /// settings are checked first.
    /// </summary>
    IAdFormat? FormatFor(AdFormatType formatType) => IsAdFormatActive(formatType) ? adFormats.GetValueOrDefault(formatType) : null;

    /// <summary>Returns null for kinds that aren't implemented.</summary>
    IAdFormat? CreateAdFormat(AdFormatType formatType) => formatType switch
    {
        AdFormatType.Video => new VideoAdFormat(this, eventManager),
        AdFormatType.Interstitial => new InterstitialAdFormat(this, eventManager),
        _ => null,
    };
}
