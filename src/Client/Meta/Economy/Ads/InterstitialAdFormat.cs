namespace Client;

/// <summary>An ad between two screens. It pays nothing, so closing it early counts as watched.</summary>
public sealed class InterstitialAdFormat(IAdProvider provider, IAProviderEvents eventManager) : AdFormat(provider, eventManager)
{
    public override AdFormatType FormatType => AdFormatType.Interstitial;

    protected override AdStatus ReportedStatus(AdStatus status) => AdStatus.SUCCESS;
}
