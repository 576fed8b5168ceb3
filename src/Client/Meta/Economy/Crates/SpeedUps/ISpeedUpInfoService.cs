namespace Client;

/// <summary>What a slot wants to know about shortening its wait.</summary>
public interface ISpeedUpInfoService
{
    int AdsCompleted { get; }
    int GetSpeedUpValueInSeconds { get; }
    int GetGemCostToUnlock(long duration);
    int GetMaxAdAllowed(long duration);
}
