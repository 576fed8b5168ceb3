namespace Client;

/// <summary>Applies the difficulty level that the room has chosen for a bot.</summary>
public sealed class BotDifficultyConfigurator : Component
{
    AiSetConfig? AiSetConfig;

    public AIDifficultyData? AIData { get; set; }

    public void Initialize()
    {
        AiSetConfig ??= Node.GetBelow<AiSetConfig>(includeInactive: true);
        // The tasks of the behaviour tree use this node's position as the position of the bot, so the node must not be offset.
        Node.Position = Vector2.Zero;
    }

    public void SetBotDifficulty() => AiSetConfig?.SetDataFromConfig(AIData);
}
