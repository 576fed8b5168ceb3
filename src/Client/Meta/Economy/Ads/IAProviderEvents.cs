/*
 * Lets providers report what happens to their ads without knowing who listens. ClipProvider
 * reports a request first, success once its screen is pushed, and then either completion or a
 * skip.
 */
namespace Client;

/// <summary>Receives the events of ad providers.</summary>
public interface IAProviderEvents
{
    void OnAdLoadFailed(AdFormatType adFormatType, IAdProvider provider, string placementId, string error);
    void OnAdShowRequested(AdFormatType adFormatType, IAdProvider provider, string placementId);
    void OnAdShowSuccess(AdFormatType adFormatType, IAdProvider provider, string placementId);
    void OnAdShowFailed(AdFormatType adFormatType, IAdProvider provider, string placementId, string error);
    void OnAdShowCompleted(AdFormatType adFormatType, IAdProvider provider, string placementId);
    void OnAdSkipped(AdFormatType adFormatType, IAdProvider provider, string placementId);
    void OnAdClosed(AdFormatType adFormatType, IAdProvider provider, string placementId);
    /// <summary>
    /// Concerns the whole format, so it names no placement. ClipProvider sends it from Init, with
    /// false if the provider or its video format is switched off.
    /// </summary>
    void OnAdAvailable(AdFormatType adFormatType, IAdProvider provider, bool isAvailable);
}
