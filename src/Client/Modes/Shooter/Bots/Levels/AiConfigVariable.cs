namespace Client;

/// <summary>One value that is tuned by hand.</summary>
public sealed class AiConfigVariable
{
    public AiEnums.Config Type { get; set; }
    public float Value { get; set; }
}
