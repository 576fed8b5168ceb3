using System.Text.Json.Serialization;

namespace Tarsel.Core;

/// <summary>Conditions joined by "and" or "or".</summary>
public sealed class ConditionExpression
{
    /// <summary>The parts of the expression. Each part contains lists of conditions. The key of a list is the operator that joins its conditions.</summary>
    [JsonPropertyName("cnd")] public Dictionary<string, Condition[]>[] conditionParts { get; set; } = [];

    /// <summary>Operator between the parts. Unused, since only the last part counts.</summary>
    [JsonPropertyName("op")] public string operation { get; set; } = "";

    /// <summary>Whether the conditions are met. If there are several parts, only the last one that isn't empty counts.</summary>
    public bool HasMetConditions()
    {
        var lastPart = conditionParts.LastOrDefault(part => part.Count > 0);
        if (lastPart is null) return false;
        return lastPart.All(list => ConditionEvaluator.EvaluateLogicalExpression(list.Value, list.Key, IsConditionMet));
    }

    public bool IsConditionMet(Condition? condition) => condition?.IsConditionMet() ?? true;

    public Condition[]? GetConditionsToDisplay() => conditionParts.FirstOrDefault()?.Values.FirstOrDefault();

    public object? GetCurrentValue(Condition? condition) => condition == null ? null : ConditionEvaluator.GetCurrentValueForKey(condition.key, condition.type);
}
