using Client;
using Tarsel.Analytics;
using Tarsel.Core;

namespace VelMora;

/// <summary>Conditions of a guided tour, joined by "and" or "or".</summary>
public sealed class ConditionExpression
{
    const string kMatchesKey = "totalMatchPlayed";

    public TutorialCondition[] conditions { get; set; } = [];
    public TutorialOperation operation { get; set; }

    public bool HasMetConditions()
    {
        bool result = true;
        foreach (var condition in conditions)
        {
            result = condition.IsConditionMet(GetCurrentValueForKey);
            // The first condition that is met decides an "or", and the first that isn't decides an "and".
            var decided = result ? TutorialOperation.Or : TutorialOperation.And;
            if (operation == decided) break;
        }
        return result;
    }

    /// <summary>Returns the player's value for a key. The number of matches only includes those that the player has finished on this computer.</summary>
    public static object? GetCurrentValueForKey(string key, ConditionKeyType keyType) => keyType switch
    {
        ConditionKeyType.Permission => VLPermissionUtility.IsPermissionGranted(key),
        _ when key == kMatchesKey => AnalyticsParameterTracking.TotalMatchesEnded,
        _ => ConditionEvaluator.GetParameterValue(key),
    };

    internal IEnumerable<string> FindFaults() =>
        conditions.Where(condition => !condition.IsValid).Select(condition => $"has a condition on {condition.key} that can't be tested");
}
