using System.Text.Json.Serialization;

namespace Tarsel.Core;

/// <summary>Conditions joined by "and" or "or".</summary>
public sealed class ConditionExpression
{
    /// <summary>Each part holds lists of conditions, by the operator that joins the conditions of the list.</summary>
    [JsonPropertyName("cnd")] public Dictionary<string, Condition[]>[] conditionParts { get; set; } = [];

    /// <summary>Operator between the parts. Unused, since only the last part counts.</summary>
    [JsonPropertyName("op")] public string operation { get; set; } = "";

    /// <summary>Whether the conditions are met. If there are several parts, only the last one counts.</summary>
    public bool HasMetConditions()
    {
        bool result = false;
        foreach (var part in conditionParts)
        {
            // Replaces the result of the part before.
            if (part.Count > 0) result = part.All(list => ConditionEvaluator.EvaluateLogicalExpression(list.Value, list.Key, IsConditionMet));
        }
        return result;
    }

    public bool IsConditionMet(Condition? condition) => condition?.IsConditionMet() ?? true;

    public Condition[]? GetConditionsToDisplay() => conditionParts.FirstOrDefault()?.Values.FirstOrDefault();

    public object? GetCurrentValue(Condition? condition) => condition == null ? null : ConditionEvaluator.GetCurrentValueForKey(condition.key, condition.type);
}
