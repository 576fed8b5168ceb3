namespace Client;

/// <summary>How good bots are.</summary>
public interface IBotConfiguration
{
    void LoadBotData();
    AIDifficultyData? GetBotDifficultyLevel(string? id);
}
