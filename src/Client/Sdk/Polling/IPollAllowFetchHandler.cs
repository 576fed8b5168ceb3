namespace Client;

/// <summary>Decides whether data may be fetched now. It may not during a match.</summary>
public interface IPollAllowFetchHandler
{
    bool CanFetchData();
}
