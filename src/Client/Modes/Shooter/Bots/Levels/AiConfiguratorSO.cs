namespace Client;

/// <summary>How a bot plays whom the room has given no level.</summary>
public sealed class AiConfiguratorSO
{
    public List<AiConfigVariable> ConfigValues { get; set; } = [];
}
