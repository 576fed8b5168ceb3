using System.Globalization;
using Tarsel.Analytics;

namespace Client;

/// <summary>Answers that a trial gave for this player, in place of the usual rules.</summary>
public sealed class ABTestData
{
    const string kPlaysTutorial = "isRejoin", kPoints = "iq", kItem = "itemName";

    public readonly Dictionary<string, int> unlockLevelData = [];

    public Dictionary<string, object> abTestData { get; private set; } = [];

    /// <summary>Does this player get the tutorial? Until the answer comes the default holds.</summary>
    public void RunFTUEPlayTest(bool defaultValueForResponse, string key)
    {
        abTestData = new() { [key] = defaultValueForResponse };
        ABTestManager.Instance.StartDDNATest(new ABTestArgs
        {
            key = "tut_pl",
            additionalData = new DecisionPointRequest("play_ftue", [kPlaysTutorial], kPlaysTutorial),
            variantNamePrefix = "TUT_",
            defaultValue = new() { [kPlaysTutorial] = GameSettingsManager.ConfigDetails.ShouldEnableFTUE ? 1 : 0 },
            inputParameters = new() { ["upropTotalMatchStarted"] = AnalyticsParameterTracking.TotalMatchesStarted },
            callback = reply =>
            {
                if (reply.TryGetValue(kPlaysTutorial, out var answer)) abTestData[key] = Whole(answer) > 0;
            },
        });
    }

    /// <summary>At how many points does a mode open for this player?</summary>
    public void RunFeatureUnlockTest(Feature? feature, int iqPointsDefault)
    {
        if (feature == null) return;
        ABTestManager.Instance.StartDDNATest(ABTestManager.GetDDNABTestArgsForModeUnlock(reply =>
        {
            if (reply.GetValueOrDefault(kItem) is string item) unlockLevelData[item] = Whole(reply.GetValueOrDefault(kPoints));
        }, [kPoints, kItem], kPoints, new() { [kPoints] = iqPointsDefault }));
    }

    /// <summary>-1 when there is none for the item.</summary>
    public int GetUnlockIQPointsForItem(string itemId) => unlockLevelData.GetValueOrDefault(itemId, -1);

    public bool ShouldShowTutorialForUnlockItem(string itemId, int currentIQPoints) =>
        unlockLevelData.TryGetValue(itemId, out int points) && points >= currentIQPoints;

    static int Whole(object? answer) =>
        int.TryParse(Convert.ToString(answer, CultureInfo.InvariantCulture), CultureInfo.InvariantCulture, out int number) ? number : 0;
}
