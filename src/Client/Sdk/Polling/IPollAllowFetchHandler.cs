namespace Client;

/// <summary>Says whether the game has time for fetching, which it has not during a match.</summary>
public interface IPollAllowFetchHandler
{
    bool CanFetchData();
}
