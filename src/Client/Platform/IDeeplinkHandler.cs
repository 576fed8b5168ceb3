namespace Tarsel.Core;

/// <summary>Opens the places to which links lead.</summary>
public interface IDeeplinkHandler
{
    void ProcessDeeplink(VLDeeplinkData record);
    bool IsLoadingDeeplink();

    /// <summary>Whether the game has a place of that name.</summary>
    bool Knows(string? view);

    /// <summary>Closes the screens that are in the way of a link from outside.</summary>
    Task PrepareForLink();
}
