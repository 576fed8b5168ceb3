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
        if (conditions.Length == 0) return true;
        return operation switch
        {
            TutorialOperation.And => conditions.All(IsMet),
            TutorialOperation.Or => conditions.Any(IsMet),
            // "Not" has no meaning for several conditions, and no tutorial uses it. Then only the last one counts.
            _ => IsMet(conditions[^1]),
        };
    }

    static bool IsMet(TutorialCondition condition) => condition.IsConditionMet(GetCurrentValueForKey);

    /// <summary>Returns the player's value for a key. Finished matches are counted on this computer, starting from the number in the player's record.</summary>
    public static object? GetCurrentValueForKey(string key, ConditionKeyType keyType) => keyType switch
    {
        ConditionKeyType.Permission => VLPermissionUtility.IsPermissionGranted(key),
        _ when key == kMatchesKey => AnalyticsParameterTracking.TotalMatchesEnded,
        _ => ConditionEvaluator.GetParameterValue(key),
    };

    internal IEnumerable<string> FindFaults() =>
        conditions.Where(condition => !condition.IsValid).Select(condition => $"has a condition on {condition.key} that can't be tested");
}
