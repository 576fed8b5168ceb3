namespace Client;

/// <summary>Prices and limits for shortening the wait for a crate.</summary>
public interface ISpeedUpInfoService
{
    int AdsCompleted { get; }
    int GetSpeedUpValueInSeconds { get; }
    int GetGemCostToUnlock(long duration);
    int GetMaxAdAllowed(long duration);
}
