using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tarsel.Core;

/// <summary>A condition on the player's data or permissions.</summary>
public sealed class Condition
{
    [JsonPropertyName("k")] public string key { get; set; } = "";
    [JsonPropertyName("v")] public object? value { get; set; }
    [JsonPropertyName("op")] public string operation { get; set; } = "";
    [JsonPropertyName("tp")] public string? type { get; set; }
    [JsonPropertyName("action")] public JsonElement action { get; set; }
    [JsonPropertyName("icon")] public string icon { get; set; } = "";
    [JsonPropertyName("s")] public string subjectMsgFormat { get; set; } = "";
    [JsonPropertyName("dtp")] public ItemDisplayType itemDisplayType { get; set; }

    [JsonIgnore] public bool IsDisplayFlatType => itemDisplayType == ItemDisplayType.Flat;

    public bool IsConditionMet() => IsConditionMet(ConditionEvaluator.GetCurrentValueForKey);

    public bool IsConditionMet(Func<string, string?, object?>? currValueFunc)
    {
        var current = currValueFunc?.Invoke(key, type);
        return (current, value) switch
        {
            // Texts are only compared for equality, whatever the operation.
            (string text, string wanted) => text == wanted,
            (_, long wanted) => ConditionEvaluator.Compare(operation, Convert.ToInt64(current, CultureInfo.InvariantCulture), wanted),
            (_, bool wanted) => ConditionEvaluator.Compare(operation, Convert.ToBoolean(current, CultureInfo.InvariantCulture), wanted),
            _ => false,
        };
    }

    /// <summary>Progress of the condition: 1 if it is met, else the share of the wanted value that the player has reached.</summary>
    public float GetCompletionPercentage()
    {
        if (IsConditionMet()) return 1;
        if (value is not long wanted) return 0;
        return Convert.ToInt64(ConditionEvaluator.GetCurrentValueForKey(key, type), CultureInfo.InvariantCulture) / (float)wanted;
    }
}
