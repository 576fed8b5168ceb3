namespace Tarsel.Analytics.Providers;

/// <summary>Attribution provider that ignores all events. <see cref="SingularManager"/> logs the attribution events instead.</summary>
public sealed class SingularProvider : IAnalyticsProvider
{
    public override string ProviderName => ProviderTypes.Singular;
    public override bool CanLogTesterRevenue => false;

    public override void Init() => SingularManager.Init();

    public override void LogEvent(string eventName, bool isRevenue, string? eventToken,
        Dictionary<string, object?>? eventParameters, Dictionary<string, object?>? userParameters)
    {
    }
}
