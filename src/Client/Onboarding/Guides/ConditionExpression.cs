using Client;

namespace VelMora;

/// <summary>Conditions of a guided tour, joined by "and" or "or".</summary>
public sealed class ConditionExpression
{
    public TutorialCondition[] conditions { get; set; } = [];
    public TutorialOperation operation { get; set; }

    /// <summary>The first that decides is the last that is asked.</summary>
    public bool HasMetConditions()
    {
        bool result = true;
        foreach (var condition in conditions)
        {
            result = condition.IsConditionMet(GetCurrentValueForKey);
            if (result ? operation == TutorialOperation.Or : operation == TutorialOperation.And) break;
        }
        return result;
    }

    public static object? GetCurrentValueForKey(string key, ConditionKeyType keyType) => keyType == ConditionKeyType.Permission
        ? VLPermissionUtility.IsPermissionGranted(key)
        : Tarsel.Analytics.EventParameterMapping.GetParameterValue(VLConstants.ClientGameId, key)
            ?? zor.EventParameterMapping.GetParameterValue(VLConstants.ClientGameId, key) ?? LocalStorage.Instance.GetObject(key);

    internal IEnumerable<string> FindFaults() =>
        conditions.Where(condition => !condition.IsSound).Select(condition => $"has a condition on {condition.key} that can't be tested");
}
