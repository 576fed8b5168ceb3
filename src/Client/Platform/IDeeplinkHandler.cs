namespace Tarsel.Core;

/// <summary>Opens what a link means.</summary>
public interface IDeeplinkHandler
{
    void ProcessDeeplink(VLDeeplinkData record);
    bool IsLoadingDeeplink();

    /// <summary>There is such a place in the game.</summary>
    bool Knows(string? view);

    /// <summary>Closes what lies open where a link from outside will lead.</summary>
    Task ClearTheWay();
}
