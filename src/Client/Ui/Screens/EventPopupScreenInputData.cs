namespace Client;

/// <summary>The event that a popup is about.</summary>
public sealed class EventPopupScreenInputData : ScreenInputData
{
    public required GameEventEntryDetail EventEntry;
}
