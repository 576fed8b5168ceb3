namespace Client;

/// <summary>Hands the difficulty levels of bots to the match.</summary>
public sealed class BotConfiguration : IBotConfiguration
{
    readonly BotDifficultyData mData = new();

    public void LoadBotData() => mData.Load();
    public AIDifficultyData? GetBotDifficultyLevel(string? id) => mData.GetDifficultyById(id);
}
