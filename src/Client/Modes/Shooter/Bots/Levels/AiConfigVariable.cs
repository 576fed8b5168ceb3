/*
 * Pairs one setting with the value that `AiSetConfig` writes for it.
 */
namespace Client;

public sealed class AiConfigVariable
{
    public AiEnums.Config Type { get; set; }
    public float Value { get; set; }
}
