using System.Text.Json.Serialization;
using Client;

namespace Tarsel.Core;

/// <summary>When one popup of an event shows, and with what.</summary>
public sealed class EventPopupSetting
{
    [JsonPropertyName("isv")] public bool isEnabled { get; set; }
    [JsonPropertyName("bg")] public string bg { get; set; } = "";
    [JsonPropertyName("main")] public PopupDisplaySetting? mainDisplaySetting { get; set; }

    /// <summary>The checklist that follows.</summary>
    [JsonPropertyName("sub")] public PopupDisplaySetting? subDisplaySetting { get; set; }
    [JsonPropertyName("shw")] public ConditionExpression? showCondition { get; set; }
    [JsonPropertyName("eval")] public ConditionExpression? completeCondition { get; set; }
    [JsonIgnore] public string eventId { get; set; } = "";

    /// <summary>Seconds since 1970 on the server's clock; 0 for no start.</summary>
    [JsonPropertyName("sts")] public long startTimeStamp { get; set; }
    [JsonPropertyName("ets")] public long endTimeStamp { get; set; }

    public bool ShouldShow()
    {
        if (showCondition == null) return isEnabled;
        long now = VLSDKManager.ServerTimestamp;
        return isEnabled && showCondition.HasMetConditions() && (startTimeStamp <= 0 || now >= startTimeStamp) && (endTimeStamp < 1 || now < endTimeStamp);
    }

    public bool HasCompletedConditions() => completeCondition?.HasMetConditions() ?? true;

    public Condition[]? GetConditionsToDisplay() => completeCondition?.GetConditionsToDisplay();
}
