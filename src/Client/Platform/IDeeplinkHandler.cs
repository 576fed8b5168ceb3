namespace Tarsel.Core;

/// <summary>Opens what a link means.</summary>
public interface IDeeplinkHandler
{
    void ProcessDeeplink(VLDeeplinkData record);
    bool IsLoadingDeeplink();
}
