using System.Text.Json.Serialization;

namespace Client;

/// <summary>The file of the trials that this device decides itself.</summary>
public sealed class ABTestConfigCollection
{
    public const string RootKey = "testsetting";

    [JsonPropertyName(RootKey)] public List<ABTestConfig> ABTestConfigs { get; set; } = [];
}
