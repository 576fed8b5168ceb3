namespace Client;

/// <summary>Applies the difficulty level that the room has chosen for a bot.</summary>
public sealed class BotDifficultyConfigurator : Component
{
    AiSetConfig? AiSetConfig;

    public AIDifficultyData? AIData { get; set; }

    public void Initialize()
    {
        AiSetConfig ??= Node.GetBelow<AiSetConfig>(inactive: true);
        // The tasks take the position of this node for that of the bot, so it must not be offset.
        Node.Position = Vector2.Zero;
    }

    public void SetBotDifficulty() => AiSetConfig?.SetDataFromConfig(AIData);
}
