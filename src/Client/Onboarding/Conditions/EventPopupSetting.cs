using System.Text.Json.Serialization;
using Client;

namespace Tarsel.Core;

/// <summary>When a popup of an event is shown, and with which content.</summary>
public sealed class EventPopupSetting
{
    [JsonPropertyName("isv")] public bool isEnabled { get; set; }
    [JsonPropertyName("bg")] public string bg { get; set; } = "";
    [JsonPropertyName("main")] public PopupDisplaySetting? mainDisplaySetting { get; set; }

    /// <summary>Content of the checklist that follows the popup.</summary>
    [JsonPropertyName("sub")] public PopupDisplaySetting? subDisplaySetting { get; set; }
    [JsonPropertyName("shw")] public ConditionExpression? showCondition { get; set; }
    [JsonPropertyName("eval")] public ConditionExpression? completeCondition { get; set; }
    [JsonIgnore] public string eventId { get; set; } = "";

    /// <summary>Start of the period in which the popup is shown, in Unix seconds; 0 if there is none. Ignored without <see cref="showCondition"/>.</summary>
    [JsonPropertyName("sts")] public long startTimeStamp { get; set; }
    [JsonPropertyName("ets")] public long endTimeStamp { get; set; }

    public bool ShouldShow()
    {
        if (!isEnabled) return false;
        if (showCondition == null) return true;
        long now = VLSDKManager.ServerTimestamp;
        bool hasStarted = startTimeStamp <= 0 || now >= startTimeStamp;
        bool hasEnded = endTimeStamp > 0 && now >= endTimeStamp;
        bool isInPeriod = hasStarted && !hasEnded;
        return showCondition.HasMetConditions() && isInPeriod;
    }

    public bool HasCompletedConditions() => completeCondition?.HasMetConditions() ?? true;

    public Condition[]? GetConditionsToDisplay() => completeCondition?.GetConditionsToDisplay();
}
