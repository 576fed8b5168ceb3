using Client;

namespace Tarsel.Core;

/// <summary>Looks up the player's values for conditions, and compares them.</summary>
public static class ConditionEvaluator
{
    const string kPermission = "perm";

    /// <summary>Returns the player's value for a key, or null if the key is unknown. If the type begins with "perm", the key names a permission.</summary>
    public static object? GetCurrentValueForKey(string key, string? type) => type?.StartsWith(kPermission, StringComparison.Ordinal) == true
        ? VLPermissionUtility.IsPermissionGranted(key)
        : GetParameterValue(key);

    /// <summary>Returns a value from the player's game data; if that has none, from the analytics, then from the storage of this computer.</summary>
    internal static object? GetParameterValue(string key) => zor.EventParameterMapping.GetParameterValue(VLConstants.ClientGameId, key)
        ?? Analytics.EventParameterMapping.GetParameterValue(VLConstants.ClientGameId, key) ?? LocalStorage.Instance.GetObject(key);

    public static bool Compare<T>(string op, T left, T right) where T : IComparable<T>
    {
        int order = left.CompareTo(right);
        return op switch
        {
            "<" => order < 0,
            ">" => order > 0,
            "<=" => order <= 0,
            ">=" => order >= 0,
            "==" => order == 0,
            "!=" => order != 0,
            _ => throw new ArgumentException($"Invalid comparison operator: {op}"),
        };
    }

    public static bool EvaluateLogicalExpression(Condition[]? conditions, string operation, Func<Condition, bool> isConditionMetFunc)
    {
        if (conditions is null or []) return true;
        return operation switch
        {
            "&&" => conditions.All(isConditionMetFunc),
            "||" => conditions.Any(isConditionMetFunc),
            // With an unknown operator, only the last condition counts.
            _ => isConditionMetFunc(conditions[^1]),
        };
    }
}
