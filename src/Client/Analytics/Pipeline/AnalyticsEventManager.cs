/*
 * Turns the analytics settings into provider objects: the first read of Providers runs Build,
 * which has Make create one for each active setting of a known type, and later reads return the
 * same dictionary.
 */
using Tarsel.Analytics.Providers;

namespace Tarsel.Analytics;

/// <summary>The analytics providers, created once in the order of the settings.</summary>
public static class AnalyticsEventManager
{
    public static OrderedDictionary<string, IAnalyticsProvider> Providers => field ??= Build();

    static OrderedDictionary<string, IAnalyticsProvider> Build()
    {
        var providers = new OrderedDictionary<string, IAnalyticsProvider>();
        // Unknown types are skipped, and of two providers with the same name TryAdd keeps the
        // first. Without settings the result is empty but still kept.
        foreach (var setting in AnalyticsSettingsManager.Instance.Items ?? [])
            if (setting.IsActive && Make(setting.ProviderType) is { } provider) providers.TryAdd(provider.ProviderName, provider);
        return providers;
    }

    static IAnalyticsProvider? Make(string? providerType) => providerType switch
    {
        ProviderTypes.Amplitude => new AmplitudeProvider(),
        ProviderTypes.Singular => new SingularProvider(),
        ProviderTypes.DeltaDNA => new DeltaDNAProvider(),
        ProviderTypes.Flurry => new FlurryProvider(),
        ProviderTypes.Adjust => new AdjustProvider(),
        _ => null,
    };
}
