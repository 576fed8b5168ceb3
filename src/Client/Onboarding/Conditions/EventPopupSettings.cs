namespace Tarsel.Core;

/// <summary>The popups of all events.</summary>
public readonly record struct EventPopupSettings(Dictionary<string, EventPopupSetting>? eventDictionary)
{
    /// <summary>Returns the popup of an event, or null if there is none that may be shown now.</summary>
    public EventPopupSetting? GetEventPopupSetting(string eventId, EventPopupType eventPopupType)
    {
        if (eventDictionary?.GetValueOrDefault($"{eventId}_{(int)eventPopupType}") is not { } setting) return null;
        // In the configuration, only the key contains the event's id. The checklist that follows the popup needs the id for its link.
        setting.eventId = eventId;
        return setting.ShouldShow() ? setting : null;
    }
}
