using System.Globalization;
using Tarsel.Analytics;

namespace Client;

/// <summary>
/// Results of the player's A/B tests: whether the player gets the tutorial, and at how many points items are unlocked. They override the usual settings.
/// </summary>
public sealed class ABTestData
{
    /// <summary>Keys of the responses. "isRejoin" is 1 for players who get the tutorial; it has nothing to do with rejoining.</summary>
    const string kPlaysTutorial = "isRejoin", kPoints = "iq", kItem = "itemName";

    public readonly Dictionary<string, int> unlockLevelData = [];

    public Dictionary<string, object> abTestData { get; private set; } = [];

    /// <summary>Starts the A/B test that decides whether the player gets the tutorial.</summary>
    /// <param name="defaultValueForResponse">Applies until the test has a result.</param>
    /// <param name="key">Key under which <see cref="abTestData"/> holds the result.</param>
    public void RunFTUEPlayTest(bool defaultValueForResponse, string key)
    {
        abTestData = new() { [key] = defaultValueForResponse };
        ABTestManager.Instance.StartDDNATest(new ABTestArgs
        {
            key = "tut_pl",
            additionalData = new DecisionPointRequest("play_ftue", [kPlaysTutorial], kPlaysTutorial),
            variantNamePrefix = "TUT_",
            // The result if the service chooses no variant.
            defaultValue = new() { [kPlaysTutorial] = GameSettingsManager.ConfigDetails.ShouldEnableFTUE ? 1 : 0 },
            inputParameters = new() { ["upropTotalMatchStarted"] = AnalyticsParameterTracking.TotalMatchesStarted },
            callback = reply =>
            {
                if (reply.TryGetValue(kPlaysTutorial, out var answer)) abTestData[key] = ToInt(answer) > 0;
            },
        });
    }

    /// <summary>Starts the A/B test that decides at how many points a mode is unlocked. Unused.</summary>
    /// <param name="feature">If null, no test starts. Otherwise it doesn't matter, since the response names the item.</param>
    public void RunFeatureUnlockTest(Feature? feature, int iqPointsDefault)
    {
        if (feature == null) return;
        var args = ABTestManager.GetDDNABTestArgsForModeUnlock(
            StoreUnlockPoints, parameterKeys: [kPoints, kItem], variantKey: kPoints, defaultValue: new() { [kPoints] = iqPointsDefault });
        ABTestManager.Instance.StartDDNATest(args);
    }

    void StoreUnlockPoints(Dictionary<string, object?> reply)
    {
        if (reply.GetValueOrDefault(kItem) is string item) unlockLevelData[item] = ToInt(reply.GetValueOrDefault(kPoints));
    }

    /// <summary>Points at which an item is unlocked; -1 if no A/B test has decided that.</summary>
    public int GetUnlockIQPointsForItem(string itemId) => unlockLevelData.GetValueOrDefault(itemId, -1);

    /// <summary>True until the player has more points than an A/B test has set for the item; false if no test has set any.</summary>
    public bool ShouldShowTutorialForUnlockItem(string itemId, int currentIQPoints) =>
        unlockLevelData.TryGetValue(itemId, out int points) && points >= currentIQPoints;

    static int ToInt(object? answer)
    {
        var text = Convert.ToString(answer, CultureInfo.InvariantCulture);
        return int.TryParse(text, CultureInfo.InvariantCulture, out int number) ? number : 0;
    }
}
