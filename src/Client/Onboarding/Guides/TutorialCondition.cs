using System.Globalization;
using Tarsel.Core;

namespace VelMora;

/// <summary>A condition under which a guided tour can start, or is no longer needed.</summary>
public sealed class TutorialCondition
{
    public string key { get; set; } = "";
    public string conditionOperator { get; set; } = "";
    public string valueType { get; set; } = "";
    public string value { get; set; } = "";
    public ConditionKeyType keyType { get; set; }

    /// <summary>True if type, operator and value can be read.</summary>
    internal bool IsValid
    {
        get
        {
            try
            {
                // Throws if the operator or the value can't be read. Whether the condition is met doesn't matter.
                IsConditionMet((_, _) => null);
                return valueType is "string" or "int" or "float" or "bool";
            }
            catch (Exception error) when (error is ArgumentException or FormatException or OverflowException)
            {
                return false;
            }
        }
    }

    /// <summary>Whether the condition is met. Unknown values count as 0 or false.</summary>
    public bool IsConditionMet(Func<string, ConditionKeyType, object?> valueSource)
    {
        var current = valueSource(key, keyType);
        var culture = CultureInfo.InvariantCulture;
        string number = value == "" ? "0" : value;
        return valueType switch
        {
            // Texts are compared for equality, whatever the operator.
            "string" => current is string text && text == value,
            "int" => ConditionEvaluator.Compare(conditionOperator, Convert.ToInt32(current, culture), int.Parse(number, culture)),
            "float" => ConditionEvaluator.Compare(conditionOperator, Convert.ToDouble(current, culture), double.Parse(number, culture)),
            "bool" => ConditionEvaluator.Compare(conditionOperator, Convert.ToBoolean(current, culture), value != "" && bool.Parse(value)),
            _ => false,
        };
    }
}
