namespace Client;

/// <summary>Loads and finds the difficulty levels of bots.</summary>
public sealed class BotConfiguration : IBotConfiguration
{
    readonly BotDifficultyData mData = new();

    public void LoadBotData() => mData.Load();
    public AIDifficultyData? GetBotDifficultyLevel(string? id) => mData.GetDifficultyById(id);
}
