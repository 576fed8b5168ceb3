using System.Text.Json.Serialization;

namespace Client;

/// <summary>The trials that this device decides itself.</summary>
public sealed class ABTestConfigManager
{
    const string kOnboarding = "onboard";

    static ABTestConfigManager? sInstance;

    public static ABTestConfigManager Instance => sInstance ??= ConfigFile.Read<ABTestConfigManager>("jsons/testsetting");

    [JsonPropertyName("testsetting")] public List<ABTestConfig> ABTestConfigs { get; set; } = [];

    public ABTestConfig? OnboardingConfig => ABTestConfigs.Find(config => config.Key == kOnboarding);
    public static List<ABTestSetting>? OnboardingSettings => Instance.OnboardingConfig?.Items;

    public static void Refresh() => sInstance = null;
}
