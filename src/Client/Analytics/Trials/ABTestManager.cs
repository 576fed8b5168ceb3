namespace Client;

/// <summary>The A/B tests in which the player takes part.</summary>
public sealed class ABTestManager
{
    const string kUserLevel = "userLevel";

    static readonly PlayerOwned<ABTestManager> sInstance = new(() => new ABTestManager());

    public static ABTestManager Instance => sInstance.Value;

    public Dictionary<string, ABTest> Tests { get; } = [];
    public bool HasActiveTest => Tests.Values.Any(test => test.IsActive);

    /// <summary>Adds and starts a test. Does nothing if there is already one with the same key.</summary>
    public void StartTest(ABTest test)
    {
        if (!IsNewTest(test.StoredKey))
            return;
        AddTest(test);
        test.StartTest();
    }

    public void AddTest(ABTest test) => Tests[test.StoredKey] = test;
    public void RemoveTest(ABTest test) => Tests.Remove(test.StoredKey);

    /// <summary>Starts an A/B test whose variant a service chooses. If it is already running, calls back at once with the result so far.</summary>
    public void StartDDNATest(ABTestArgs args)
    {
        if (GetTest(args.key) is { } running)
            args.callback?.Invoke(running.testResponse);
        else
            StartTest(new DDNAABTest(args));
    }

    public void StartLocalTest(string key, string varNamePrefix, List<ABTestSetting> testSettings, ABTestResponseDel? callback) =>
        StartTest(new LocalABTest(new ABTestArgs { key = key, additionalData = testSettings, callback = callback, variantNamePrefix = varNamePrefix }));

    /// <summary>Settings of the A/B test that decides at how many points a mode is unlocked.</summary>
    public static ABTestArgs GetDDNABTestArgsForModeUnlock(ABTestResponseDel? callback,
        List<string> parameterKeys, string variantKey, Dictionary<string, object?> defaultValue) => new()
        {
            key = "mode_ul",
            variantNamePrefix = "IQ_",
            callback = callback,
            defaultValue = defaultValue,
            additionalData = new DecisionPointRequest("unlock_mode", parameterKeys, variantKey),
        };

    /// <summary>Settings of the A/B test that decides after how many matches the prison map is unlocked. Unused.</summary>
    /// <param name="map">The prison map, whose usual number of matches is the default.</param>
    public static ABTestArgs GetDDNABTestArgsForMapUnlock(ABTestResponseDel? callback, string map) => new()
    {
        key = "dp_ul_prison_1",
        variantNamePrefix = "UserLevel_",
        callback = callback,
        defaultValue = new() { [kUserLevel] = GameSettingsManager.ConfigDetails.GetNumGamesPlayedToUnlockMap(map) },
        additionalData = new DecisionPointRequest("unlock_prison", [kUserLevel], kUserLevel),
    };

    public ABTest? GetTest(string key) => Tests.GetValueOrDefault(key);
    public bool IsNewTest(string key) => !Tests.ContainsKey(key);
    public string GetTestVariantName(string key) => GetTest(key)?.VariantName ?? "";
    public Dictionary<string, object?>? GetABTestResponse(string key) => GetTest(key)?.testResponse;

    public void StopTest(string key)
    {
        if (GetTest(key) is not { } test)
            return;
        test.StopTest();
        RemoveTest(test);
    }
}
