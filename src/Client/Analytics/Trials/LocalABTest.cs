/*
 * Picks one setting of an A/B test on the device: a forced group comes first, then the stored id,
 * then a weighted draw. StartTest turns the pick, or else the control setting, into the variant's
 * name and a response, which goes to the callback and then to ProcessABTestResult.
 */
namespace Client;

/// <summary>An A/B test in which this device chooses a variant at random and stores the choice.</summary>
public sealed class LocalABTest(ABTestArgs args) : ABTest(args)
{
    public List<ABTestSetting> TestItems { get; } = args.additionalData as List<ABTestSetting> ?? [];
    public ABTestSetting? SelectedSetting { get; private set; }

    public override void StartTest()
    {
        SelectedSetting = Choose() ?? TestItems.Find(setting => setting.IsControl);
        // With neither a pick nor a control setting, the callback isn't called.
        if (SelectedSetting is not { } chosen)
            return;
        VariantName = chosen.Variant;
        testResponse = new Dictionary<string, object?>
        {
            ["isDefault"] = false,
            ["id"] = chosen.Id,
            ["layout"] = chosen.LayoutChanges,
            ["ftue"] = chosen.FTUEChanges,
            ["ftue_op"] = chosen.FTUEOption,
        };
        Args.callback?.Invoke(testResponse);
        ProcessABTestResult(testResponse);
    }

    ABTestSetting? Choose()
    {
        bool isGroupForced = Args.forceOption != -1;
        if (isGroupForced)
            return TestItems.Find(setting => setting.ABTestGroup == Args.forceOption);
        // A stored id that matches no setting gives null instead of a new draw, so StartTest uses
        // the control setting.
        if (StoredValue is { Length: > 0 } kept)
            return TestItems.Find(setting => setting.Id == kept);
        if (Util.GetWeightedRandom(TestItems, setting => setting.Distribution) is not { } drawn)
            return null;
        StoredValue = drawn.Id;
        LocalStorage.Instance.Save();
        return drawn;
    }
}
