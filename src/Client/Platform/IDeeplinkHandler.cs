namespace Tarsel.Core;

/// <summary>Opens the places to which links lead.</summary>
public interface IDeeplinkHandler
{
    void ProcessDeeplink(VLDeeplinkData link);
    bool IsLoadingDeeplink();

    /// <summary>Whether a link can lead to this view, such as the home screen or a shop.</summary>
    bool Knows(string? view);

    /// <summary>Closes the screens that are in the way of a link from outside.</summary>
    Task PrepareForLink();
}
