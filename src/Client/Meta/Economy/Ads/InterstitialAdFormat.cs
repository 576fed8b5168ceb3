namespace Client;

/// <summary>A clip between two screens: it pays nothing, so whoever leaves it early has seen it too.</summary>
public sealed class InterstitialAdFormat(IAdProvider provider, IAProviderEvents eventManager) : AdFormat(provider, eventManager)
{
    public override AdFormatType FormatType => AdFormatType.Interstitial;

    protected override AdStatus EndOf(AdStatus status) => AdStatus.SUCCESS;
}
