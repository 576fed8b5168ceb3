namespace Client;

/// <summary>The settings of bots to which the room has assigned no difficulty level.</summary>
public sealed class AiConfiguratorSO
{
    public List<AiConfigVariable> ConfigValues { get; set; } = [];
}
