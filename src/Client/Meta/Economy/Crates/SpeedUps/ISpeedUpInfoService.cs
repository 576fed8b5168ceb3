namespace Client;

/// <summary>Prices and limits for shortening the wait for a crate.</summary>
public interface ISpeedUpInfoService
{
    /// <summary>Number of ads that the player has watched for the current crate.</summary>
    int AdsCompleted { get; }

    /// <summary>Seconds by which each ad shortens the wait; -1 if unknown.</summary>
    int GetSpeedUpValueInSeconds { get; }

    /// <summary>Price in gems for skipping a wait of so many seconds; -1 if unknown.</summary>
    int GetGemCostToUnlock(long duration);

    /// <summary>Number of ads that can shorten the wait for a crate, however long it is; -1 if unknown.</summary>
    int GetMaxAdAllowed(long duration);
}
