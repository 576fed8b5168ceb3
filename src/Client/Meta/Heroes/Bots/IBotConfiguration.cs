namespace Client;

/// <summary>Gives access to the difficulty levels of bots.</summary>
public interface IBotConfiguration
{
    void LoadBotData();
    AIDifficultyData? GetBotDifficultyLevel(string? id);
}
