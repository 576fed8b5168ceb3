/*
 * Reads the test file when the tests are first requested and keeps it in mFile, which all lookups
 * share, until Clear drops it or Refresh reads it again.
 */
namespace Client;

/// <summary>Loads the A/B tests that are decided on this device.</summary>
public sealed class ABTestConfigManager : ConfigManager<ABTestConfigManager>
{
    const string kOnboarding = "onboard";

    ABTestConfigCollection? mFile;

    public static List<ABTestSetting>? OnboardingSettings => Instance.OnboardingConfig?.Items;

    public override string FileName => "jsons/testsetting";
    public override string RootKey => ABTestConfigCollection.RootKey;
    /// <summary>
    /// Null if no test has this key; the first one counts if several do.
    /// </summary>
    public ABTestConfig? OnboardingConfig => GetABTestConfigs().Find(config => config.Key == kOnboarding);

    public override void Load() => mFile = ConfigFile.Read<ABTestConfigCollection>(FileName);

    public override void Refresh()
    {
        Clear();
        Load();
    }

    /// <summary>
    /// The next call of GetABTestConfigs loads the file again.
    /// </summary>
    public void Clear() => mFile = null;

    public List<ABTestConfig> GetABTestConfigs()
    {
        if (mFile is null)
            Load();
        return mFile!.ABTestConfigs;
    }
}
