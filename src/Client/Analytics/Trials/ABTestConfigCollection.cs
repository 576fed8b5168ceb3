using System.Text.Json.Serialization;

namespace Client;

/// <summary>File with the A/B tests that are decided on this device.</summary>
public sealed class ABTestConfigCollection
{
    public const string RootKey = "testsetting";

    [JsonPropertyName(RootKey)] public List<ABTestConfig> ABTestConfigs { get; set; } = [];
}
