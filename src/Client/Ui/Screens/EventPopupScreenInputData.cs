namespace Client;

/// <summary>The event that a popup tells about.</summary>
public sealed class EventPopupScreenInputData : ScreenInputData
{
    public required GameEventEntryDetail EventEntry;
}
