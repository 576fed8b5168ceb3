namespace Client;

/// <summary>Makes a bot as good as the room wants him.</summary>
public sealed class BotDifficultyConfigurator : Component
{
    public AIDifficultyData? AIData { get; set; }

    public void SetBotDifficulty()
    {
        if (AIData is not null) Node.GetBelow<AiSetConfig>(inactive: true)?.SetDataFromConfig(AIData);
    }
}
