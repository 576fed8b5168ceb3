namespace Client;

/// <summary>Makes a bot as good as the room wants him.</summary>
public sealed class BotDifficultyConfigurator : Component
{
    AiSetConfig? AiSetConfig;

    public AIDifficultyData? AIData { get; set; }

    public void Initialize()
    {
        AiSetConfig ??= Node.GetBelow<AiSetConfig>(inactive: true);
        // his tasks take the place of the brain for his own
        Node.Position = Vector2.Zero;
    }

    public void SetBotDifficulty() => AiSetConfig?.SetDataFromConfig(AIData);
}
